/*
 * Shows an empty widget's picture and texts by the widget's category, and offers its configuration
 * to users who hold the edit right. The parent class does the drawing: its template calls the
 * methods overridden here for the picture, the text keys and the choice between button and
 * caption. The widget model supplies the category and takes the click. Once attached, the view
 * also dispatches a DOM event from its own element with its view id.
 */
import App from '@/app';
import { Consts } from '@/consts';
import type Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { createCustomEvent } from '@/lib/helpers/helpers';
import { checkWidgetRight } from '@/lib/helpers/helpers-rights';
import { getVelquorUrl } from '@/lib/helpers-urls';
import EmptyStateView, { type EmptyStateOptions, type EmptyStatePart } from './empty-view.view';

const KNOWN_CATEGORIES = new Set<unknown>([
  Consts.WIDGET_CATEGORY_ACTIVITY,
  Consts.WIDGET_CATEGORY_DOCS,
  Consts.WIDGET_CATEGORY_ENTITIES,
  Consts.WIDGET_CATEGORY_MEDIA,
  Consts.WIDGET_CATEGORY_SOCIAL,
  Consts.WIDGET_CATEGORY_STATS,
  Consts.WIDGET_CATEGORY_RUBS,
]);

/** The empty state of a dashboard's widget, which leads to its configuration. */
export default class EmptyWidgetView extends EmptyStateView<EmptyStateOptions, Widget> {
  /** Whoever waits for the widget to be drawn hears it from the view itself. */
  static sayIsReady = true;

  className() {
    return 'empty-view empty-widget';
  }

  onAttach() {
    this.el.dispatchEvent(createCustomEvent(Events.VIEW_RENDERED, { viewId: this.cid }, true));
  }

  onClickButton(): void {
    this.model.onClickEdit();
  }

  /**
   * A category outside the list gives 'default', so picture paths and text keys are built from
   * listed names only.
   */
  protected getKey(): string {
    const category = this.model.get('category');
    return KNOWN_CATEGORIES.has(category) ? String(category) : 'default';
  }

  protected getPicture(): string {
    return getVelquorUrl(`corvex/assets/img/empty-views/widgets/${this.getKey()}.svg`);
  }

  protected getTextKey(part: EmptyStatePart): string {
    if (part === 'button') {
      return this.isButtonHidden()
        ? 'harrowby:empty-widgets.default.mobileNoButton'
        : 'main:widget.configure';
    }
    // Without the edit right, title and label fall back to the general texts, such as
    // main:emptyViews.title.default, whatever the category is.
    return this.hasButton()
      ? `harrowby:empty-widgets.${this.getKey()}.${part}`
      : `main:emptyViews.${part}.default`;
  }

  /**
   * The click goes to the model, so no buttonCallback is needed here and the right alone decides.
   */
  protected hasButton(): boolean {
    return checkWidgetRight(Consts.RIGHT_EDIT);
  }

  protected isButtonHidden(): boolean {
    return App.isMobileSize();
  }
}
