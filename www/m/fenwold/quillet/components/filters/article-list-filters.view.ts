/*
 * Shows one button for each state of the list's display mode and asks over `ventChannel` for the
 * list of the state that is pressed. The group and its buttons share one place model, which they
 * only read: whoever opens the list sets the new state there, and the pressed mark follows. A
 * change of display mode redraws the whole group, since the states differ by mode.
 */
import { Consts } from '@/consts';
import { Events } from '@/events';
import { getStateIcon, getStateLabel } from '@/lib/helpers/helpers-templates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Model } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type { ListPlace, Processed } from '@/fenwold/quillet/notifications';
import { stateOf, STATES } from '@/fenwold/quillet/triage';

const HIGHLIGHT = 1000;
/**
 * One slot per state, by position. A mode may have three states at most: a fourth would find no
 * region name here.
 */
const SLOTS = ['left', 'center', 'right'];

/** Opens the list of one state, and lights up when a document has just gone there. */
class FilterBtn extends View<{ state: string }, Model<ListPlace>> {
  tagName() {
    return 'button';
  }

  className() {
    return 'filter-button';
  }

  attributes() {
    return { type: 'button' };
  }

  events() {
    return { click: 'filterList' };
  }

  modelEvents() {
    // Calls `onRender` rather than `render`, so only the mark changes and the button's content
    // stays as it is.
    return { 'change:state': 'onRender' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.ARTICLE_PROCESSED, this.onArticleProcessed);
  }

  template() {
    const { state } = this.options;
    return html`<i class="icon ${getStateIcon(state)}" aria-hidden="true"></i> ${getStateLabel(state)}`;
  }

  onRender() {
    const isSelected = this.model.get('state') === this.options.state;
    this.el.classList.toggle('selected', isSelected);
    this.el.setAttribute('aria-pressed', String(isSelected));
  }

  filterList(): void {
    const ids = this.model.get('contextIds');
    // In the inbox the basket's id is set and wins; for a dashboard list it is missing and the
    // dashboard's id is used.
    const id = ids[Consts.TYPE_BASKET] ?? ids[Consts.TYPE_DASHBOARD];
    ventChannel.trigger(Events.ARTICLE_LIST_OPEN, {
      id,
      widget: ids[Consts.TYPE_WIDGET],
      state: this.options.state,
    });
  }

  onArticleProcessed({ article }: Processed): void {
    // Compares with the state that the document has now, so the button that lights up is the one
    // it went to, not the one it left.
    if (stateOf(article, this.model.get('displayMode')) !== this.options.state) return;
    this.el.classList.add('highlight');
    this.runLater(() => this.el.classList.remove('highlight'), HIGHLIGHT, 'highlight');
  }
}

/** The buttons that switch a list between its states. */
export default class ArticleListFilters extends View<object, Model<ListPlace>> {
  className() {
    return 'article-list-filters';
  }

  attributes() {
    return { role: 'group', 'aria-label': t('main:articleReader.state') };
  }

  regions() {
    return Object.fromEntries(SLOTS.map((slot) => [slot, { el: `.js-${slot}`, replaceElement: true }]));
  }

  modelEvents() {
    return { 'change:displayMode': 'render' };
  }

  template() {
    // The placeholders are hidden because a slot without a state keeps its own: with two states,
    // the right one stays empty.
    return html`${SLOTS.map((slot) => html`<span class="js-${slot}" hidden></span>`)}`;
  }

  onRender() {
    const { model } = this;
    for (const [index, state] of STATES[model.get('displayMode')].entries()) {
      this.showChildView(SLOTS[index]!, new FilterBtn({ model, state }));
    }
  }
}
