/*
 * Shows one search result as a clickable card and opens it. The markup comes from drawCard, whose
 * placeholders become the regions for the buttons that onRender adds: a toggle for newsletters and
 * a comparison for some topics. A click on the row ends in goToResult, while clicks on those
 * buttons are stopped before they reach the row.
 */
import App from '@/app';
import { Consts } from '@/consts';
import ButtonToggleView from '@/corvex/components/button-toggle/button-toggle.view';
import { buildStateIconAction } from '@/corvex/helpers/actions/state-actions';
import Dashboard from '@/corvex/models/dashboard.model';
import Newsletter from '@/corvex/models/newsletter.model';
import Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { getConfig } from '@/lib/helpers/helpers';
import { highlightText } from '@/lib/helpers/helpers-text';
import { t } from '@/lib/i18n';
import type { AnyModel } from '@/lib/mvc';
import { opensElsewhere, selectsText } from '@/lib/navigation/links';
import { mainChannel, ventChannel } from '@/message-channels';
import ListItem, { type ListItemOptions } from '@/ui/List/ListItem.view';
import { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';
import { drawCard } from './result-card';
import { dashboardOf, openResult } from './result-links';

export interface ResultItemOptions extends ListItemOptions {
  model: AnyModel;
  /** The filters of the search, which the opened result gets. */
  filters?: object;
  highlights?: readonly string[];
  componentContext?: boolean;
}

/** One result of a search, other than a document. */
export default class ResultByTypeItemView extends ListItem<ResultItemOptions> {
  className() {
    return 'listItem result-item';
  }

  regions() {
    return { toggleButtonXs: '.js-toggle', compare: '.js-compare' };
  }

  /**
   * A render draws the whole card anew, so onRender has to put back the buttons and the highlights
   * each time.
   */
  modelEvents() {
    return { 'change:name change:imageCropPath': 'render' };
  }

  template() {
    return drawCard(this.model);
  }

  onRender() {
    // The base class runs first, so that a role or tab stop it sets is removed by the lines below.
    super.onRender();
    // The row holds other buttons, so it is none itself: the keyboard opens the result by the link of its name.
    this.el.removeAttribute('role');
    this.el.removeAttribute('tabindex');
    this.displayCompareButton();
    this.displayToggleButton();
    highlightText(this.options.highlights, [this]);
  }

  onClick(event: MouseEvent): void {
    // Marking text must not open the result, and a click meant for another tab is left to the
    // browser, which follows the link of the name.
    if (selectsText(event, this.el) || opensElsewhere(event, this.el.querySelector('a'))) return;
    // Keeps the browser from following the name's link itself, as goToResult navigates within the
    // application.
    event.preventDefault();
    this.goToResult();
  }

  goToResult(): void {
    const { model } = this;
    // A topic can be the area of an entity: `onClickOpen` knows which page shows it.
    const dashboard = model instanceof Widget ? dashboardOf(model) : model;
    // A widget with a dashboard opens that dashboard, without the filters. Companies, entities,
    // newsletters and widgets without a dashboard go through openResult, which passes the filters
    // on.
    if (dashboard instanceof Dashboard) dashboard.onClickOpen();
    else openResult(model, { filters: this.options.filters });
  }

  displayToggleButton(): void {
    const { model } = this;
    if (!(model instanceof Newsletter)) return;
    // On a small screen the state icon is preferred; when there is none, or the screen is larger,
    // the toggle button is used.
    const icon = App.isMobileSize() && buildStateIconAction(Consts.TYPE_NEWSLETTER, model);
    const button = icon || new ButtonToggleView({ model, noShadow: true });
    // A click that reached the row would open the newsletter.
    button.el.addEventListener('click', (event) => event.stopPropagation());
    this.showChildView('toggleButtonXs', button);
  }

  /**
   * Offers a comparison for topics that aren't entity areas, provided the feature is on and the
   * routing graph has a state for it; without that state the navigation would have no target.
   */
  private displayCompareButton(): void {
    const { model } = this;
    const type = Consts.TYPE_BATTLECARDS_DASH;
    const canCompare =
      model instanceof Dashboard &&
      !model.isEntityArea() &&
      getConfig('GLOBAL.QIV_FEATURE_BATTLECARDS') &&
      type in mainChannel.request('states:getRoutingDefinitionGraph');
    if (!canCompare) return;
    const button = new ZELKBtn({ icon: 'select-compare', round: true, dense: true, flat: true });
    button.el.title = button.el.ariaLabel = t('harrowby:meta-search.compare');
    button.el.addEventListener('click', (event) => {
      event.stopPropagation();
      // The topic's id is filed under the comparison's type, as that is the only step of the
      // route.
      ventChannel.trigger(Events.STATES_NAVIGATE, { route: [type], ids: { [type]: model.id } });
    });
    this.showChildView('compare', button);
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'GLOBAL.QIV_FEATURE_BATTLECARDS': boolean;
  }
}
