/*
 * Draws one newsletter as a pressable row and keeps its highlight in step with the model's
 * selection under a label. A click selects nothing by itself: it triggers `item:add` or
 * `item:delete` for the parent, and the highlight follows when the model tells of its selection.
 */
import type Newsletter from '@/corvex/models/newsletter.model';
import { formatUnixTimestamp } from '@/lib/helpers/helpers-dates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { makePressable } from '@/ui/core/press';

export interface NewsletterItemOptions {
  /** The label of the selection by which the list's collection marks what was picked. */
  collectionSelectId?: string;
}

/** A newsletter in a list: when it was last sent, and whether the user gets it. */
export default class NewsletterListItemView extends View<NewsletterItemOptions, Newsletter> {
  className() {
    return 'o-item zelk-item zelk-item--clickable newsletter-item relative-position';
  }

  events() {
    return { click: 'onClickItem' };
  }

  initialize({ collectionSelectId: label }: NewsletterItemOptions) {
    // Without a label nothing is listened to, and `isPicked` stays false, so a click then asks to
    // add.
    if (!label) return;
    this.listenTo(this.model, `selected:${label}`, () => this.setActive(true));
    this.listenTo(this.model, `deselected:${label}`, () => this.setActive(false));
  }

  template() {
    const { model } = this;
    const lastSend = model.get('latestHistorySent');
    return html`<i class="icon icon-newspaper" aria-hidden="true"></i>
      <span class="o-item__section o-item__section--main">
        <span md-line>${model.get('name')}</span>
        <span md-line>${lastSend && formatUnixTimestamp(lastSend, 'D MMMM YYYY, HH:mm')}</span>
      </span>
      ${
        model.get('isSubscribed') &&
        html`<span class="o-item__section o-item__section--side"
          >${t('harrowby:newsletter-viewer.subscribed')}</span
        >`
      }`;
  }

  onRender() {
    makePressable(this.el);
    // A row can be drawn after its newsletter was picked, when the event has already passed, so
    // the state is read from the model here.
    this.setActive(this.isPicked());
  }

  onClickItem() {
    // The state before the click decides: a picked newsletter is to be put back, another one to be
    // added.
    this.triggerMethod(this.isPicked() ? 'item:delete' : 'item:add', this);
    this.triggerMethod('click', this);
  }

  private isPicked(): boolean {
    const { collectionSelectId: label } = this.options;
    return Boolean(label && this.model.isSelected(label));
  }

  private setActive(isActive: boolean): void {
    this.el.classList.toggle('zelk-item--active', isActive);
  }
}
