/*
 * Draws one document of a list with up to two decisions, each offered as a swipe and as a button.
 * Both ways lead to onAction, which may first wait for prepareDecision and then sends the
 * decision's event over ventChannel. The view hears that event itself, and only then marks the
 * side as acting and shows the spinner, so a decision sent by the viewer looks the same here.
 * While a side is acting, taps, swipes and buttons are ignored, until endAction frees the item or
 * the list removes it.
 */
import { Consts } from '@/consts';
import ArticleGeneric, {
  type ArticleConfig,
  type ArticleOptions,
} from '@/corvex/components/generic-list/document-list/article-generic.view';
import type { DisplayedFields } from '@/corvex/components/generic-list/document-list/article-markup';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { isScreenFromBreakpoint } from '@/lib/screen';
import { ventChannel } from '@/message-channels';
import routes from '@/fenwold/quillet/constants/routes';
import type { DisplayMode, Selection, TriageRequest } from '@/fenwold/quillet/notifications';
import {
  actionsOf,
  stateOf,
  type Action,
  type Actions,
  type DecisionAnswer,
  type Side,
} from '@/fenwold/quillet/triage';
import { Swipe } from './swipe';

export interface FeedArticleOptions extends ArticleOptions {
  docListDisplayMode: DisplayMode;
  /**
   * Without it a decision is sent at once.
   */
  prepareDecision?: PrepareDecision;
}

/** Nothing to wait for unless the document is open. */
export type PrepareDecision = (
  model: Document,
  decision: Action['evt'],
) => Promise<DecisionAnswer> | undefined;

/**
 * The order in which the panels and buttons are drawn.
 */
const SIDES = ['left', 'right'] as const;

/** A document of the feed's list, which is pushed aside or has one of its buttons pressed. */
export default class ArticleView extends ArticleGeneric<FeedArticleOptions> {
  /** Those of the state that it was listed in. */
  declare private actions: Actions;
  /** The side whose action is running. */
  declare private acting?: Side;
  declare private swipe: Swipe;

  initialize(options: FeedArticleOptions) {
    super.initialize(options);
    // Taken once: when the document's state changes later, the item keeps the sides it was listed
    // with.
    this.actions = actionsOf(this.model, options.docListDisplayMode);
    this.swipe = this.own(
      new Swipe({
        element: this.el,
        // Looked up at each call, because a render writes the container anew.
        moving: () => this.el.querySelector('.article-container')!,
        // From the "lg" breakpoint up nothing can be pushed aside, and the buttons are left to
        // decide with.
        allows: (side) => !this.acting && side in this.actions && !isScreenFromBreakpoint('lg'),
        onSwiped: (side) => this.onAction(side),
      }),
    );
    // What is decided in the viewer shows here as well, for whoever has come back to the list meanwhile.
    for (const side of SIDES) {
      // A side may have no action; then there is no event to listen for.
      const { evt } = this.actions[side] ?? {};
      if (evt) this.listenTo(ventChannel, evt, ({ model }: TriageRequest) => this.onDecision(side, model));
    }
    this.listenTo(ventChannel, Events.ARTICLE_SELECT, ({ article }: Selection) =>
      this.updateSelection(article),
    );
    // The error may come without a document, and then no item takes it as its own.
    this.listenTo(ventChannel, Events.DOCUMENT_PROCESS_ERROR, (failed?: { model: Document }) => {
      if (failed?.model === this.model) this.endAction();
    });
  }

  className() {
    return `${super.className()} feed-article`;
  }

  events() {
    return { ...super.events(), 'click .article-button': 'onButtonClick' };
  }

  template() {
    const { actions } = this;
    const sides = SIDES.flatMap((side) => (actions[side] ? [{ side, ...actions[side] }] : []));
    return html`${sides.map(
        ({ side, cls, icon, label }) =>
          html`<div class="swipe-info ${side}-action ${cls}" aria-hidden="true">
            <i class="icon ${icon}"></i> ${t(label)}
          </div>`,
      )}
      <div class="article-container">
        ${super.template()}
        <div class="lg-article-buttons">
          ${sides.map(
            ({ side, cls, mark, icon, label }) =>
              html`<button type="button" class="btn article-button ${mark} ${cls}" data-action-side="${side}">
                <i class="${icon}" aria-hidden="true"></i> ${t(label)}
              </button>`,
          )}
        </div>
      </div>
      ${this.drawAction()}`;
  }

  /** Opening a document changes it, and must not take the keyboard's place away. */
  render() {
    // Must be read before the render, and as a selector: the focused element itself is replaced,
    // and its successor is found by the same selector.
    const focused = this.getFocusedPart();
    super.render();
    if (focused) this.el.querySelector<HTMLElement>(focused)?.focus({ preventScroll: true });
    return this;
  }

  getArticleConfig(): ArticleConfig {
    return { ...super.getArticleConfig(), display_discussion: false };
  }

  /** A list that is skimmed keeps to what helps to decide. */
  getDisplayedFields(config: ArticleConfig): DisplayedFields {
    const hidden = { displayPermalink: false, displayPermalinkNoLink: false, displayStatus: false };
    // Spread last, so that these override what the generic view would show.
    return { ...super.getDisplayedFields(config), ...hidden };
  }

  handleTap(model: Document): void {
    // The class stays on until the item has slid back, so the click that ends a drag doesn't open
    // the document.
    if (this.acting || this.el.classList.contains('dragging')) return;
    const { contextIds, termsToHighLight } = this.options;
    ventChannel.trigger(Events.DOCUMENT_CLICKED, {
      model,
      contextIds,
      ...(termsToHighLight?.length && { termsToHighLight }),
    });
  }

  onButtonClick({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement>): void {
    this.onAction(currentTarget.dataset.actionSide === 'left' ? 'left' : 'right');
  }

  /** A swipe that ends after its list has gone still counts. */
  onAction(side: Side): void {
    const action = this.actions[side];
    if (!action || this.acting) return;
    const { collection, model } = this;
    const { contextIds, docListDisplayMode, prepareDecision } = this.options;
    const decide = () => {
      if (isScreenFromBreakpoint('lg')) ventChannel.trigger(Events.SHOW_LOADER, routes.DOC_LIST);
      // The state before the decision, read just before the event goes out. The list compares it
      // with the state afterwards: if they differ the document leaves, if they are equal the item
      // is freed by endAction.
      const referrer = { ...contextIds, state: stateOf(model, docListDisplayMode), view: routes.DOC_LIST };
      ventChannel.trigger(action.evt, { model, collection, referrer });
    };
    // No answer to wait for means that the decision is sent within the same call.
    const answer = prepareDecision?.(model, action.evt);
    if (!answer) return decide();
    // The third answer, "taken over", needs nothing here: the viewer sends the validation itself,
    // together with the cut text, and onDecision hears it. On "stay" an item that was swiped out
    // has to slide back in.
    void answer.then((next) => {
      if (next === 'go on') decide();
      else if (next === 'stay') this.endAction();
    });
  }

  private onDecision(side: Side, model: Document): void {
    // Every item hears the channel, so the document is compared; a side that is already acting
    // keeps its one spinner.
    if (model !== this.model || this.acting) return;
    this.acting = side;
    // Added to what stands instead of rendering, which would bring back the container that a swipe
    // has pushed out. The action exists, since only sides that have one are listened for.
    this.el.insertAdjacentHTML('beforeend', this.drawAction()!.text);
  }

  /** The document stays in its list. */
  endAction(): void {
    // Can be called when nothing is running: there is no spinner to remove then, and sliding back
    // only clears the swipe's traces.
    this.acting = undefined;
    this.el.querySelector('.feed-article__action')?.remove();
    void this.swipe.slideBack();
  }

  /** Keeps the place of a reader who works by keyboard. */
  takeFocusFrom(other: ArticleView): void {
    // Undefined when the focus is outside the other item; then it isn't moved, and nobody's place
    // is taken.
    const focused = other.getFocusedPart();
    if (focused) this.el.querySelector<HTMLElement>(focused)?.focus();
  }

  updateSelection(article: Document): void {
    const selected = article === this.model && this.getContextId();
    // In a list of widget 12, choosing this document sets 12, and choosing another one sets false.
    // A document that wasn't selected and isn't chosen is left alone, so it reports no change.
    if (selected || this.model.get('selected')) this.model.set({ selected });
  }

  /** A document that stands in two lists is marked in the one where it was chosen. */
  changeSelected(): void {
    this.el.classList.toggle('selected', this.model.get('selected') === this.getContextId());
  }

  /** A selector for what has the focus in it. */
  private getFocusedPart(): string | undefined {
    const focused = document.activeElement;
    if (!(focused instanceof HTMLElement) || !this.el.contains(focused)) return undefined;
    const { actionSide } = focused.dataset;
    // A button is found again by its side; for anything else in the item the title stands in.
    return actionSide ? `[data-action-side="${actionSide}"]` : '.js-article-title';
  }

  private getContextId() {
    const { contextIds = {} } = this.options;
    // The widget's id goes before the basket's. A list with neither uses true, which
    // updateSelection and changeSelected then compare alike.
    return contextIds[Consts.TYPE_WIDGET] ?? contextIds[Consts.TYPE_BASKET] ?? true;
  }

  private drawAction(): Html | undefined {
    // Undefined while no side is acting. As the template calls this too, a render in the middle of
    // an action keeps the spinner.
    const action = this.acting && this.actions[this.acting];
    return (
      action &&
      html`<div class="feed-article__action ${this.acting}-action ${action.cls}" role="status">
        <span class="feed-article__spinner"></span> ${t(action.msg)}
      </div>`
    );
  }
}
