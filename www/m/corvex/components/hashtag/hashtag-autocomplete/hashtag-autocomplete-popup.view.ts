/*
 * Runs the popup of a hashtag picker: the search field, the list of results and the buttons below.
 * Nearly everything passes through the controller: clicks and keys call it, and its events bring
 * back results, errors and the busy state. The focus and the marked hashtag are two separate
 * things, so that the user can write on while the arrows move the mark. The mark is kept only as a
 * class in the DOM, and Enter clicks the row that has it. Subclasses supply the head above the
 * search.
 */
import type { HashtagMatch } from '@/corvex/stores/hashtag.store';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Collection } from '@/lib/mvc';
import { div } from '@/ui/core/div';
import { holdFor } from '@/ui/core/hold';
import { offerPlace } from '@/ui/core/refusals';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import type { PickerPart } from './hashtag-autocomplete-field.view';
import GroupListView from './hashtag-autocomplete-group-list.view';
import PopupFilter from './popup-filter.view';

const MARKED = 'q-manual-focusable--focused';
const TABBABLE = 'button:not(:disabled), input, a[href], [tabindex="0"]';
const VERTICAL: Record<string, 1 | -1> = { ArrowUp: -1, ArrowDown: 1 };
const HORIZONTAL: Record<string, 1 | -1> = { ArrowLeft: -1, ArrowRight: 1 };

class MessageView extends View<{ message: string }> {
  className() {
    return 'hashtag-popup__message';
  }

  template() {
    return html`${this.options.message}`;
  }
}

/**
 * The base of a picker's popups: a search whose results the arrow keys go through while the user keeps writing. Enter
 * takes the marked hashtag, Ctrl and Enter validate everything.
 */
export default abstract class HashtagAutocompletePopup extends View<PickerPart> {
  declare private problem?: HTMLElement;

  initialize({ controller }: PickerPart) {
    this.listenTo(controller, 'fetch-data-success', this.onFetchDataSuccess);
    this.listenTo(controller, 'fetch-data-error', () => this.showMessage('search-error'));
    this.listenTo(controller, 'create-available', this.offerCreation);
    // The list shows the new hashtag.
    this.listenTo(controller, 'create-new-success', () => controller.fetchData());
    // An answer may come late: if creating 'abc' fails when the field already says 'abcd', the
    // button isn't offered for the old text.
    this.listenTo(controller, 'create-new-error', (value: string) => {
      if (value === controller.getFilterValue()) this.offerCreation({ query: value });
    });
    this.listenTo(controller, 'add-temp', this.onAddTemp);
    this.listenTo(controller, 'pre-fetch-data pre-create-new', () => this.withdrawCreation());
    this.listenTo(controller, 'pre-fetch-data pre-create-new pre-select-group validation-request', () =>
      this.setBusy(true),
    );
    // These events end what the ones above begin. A successful creation isn't among them, because
    // it starts a fetch, which ends the busy state itself.
    this.listenTo(
      controller,
      'fetch-data-success fetch-data-error create-new-error select-group-success select-group-error validation-error',
      () => this.setBusy(false),
    );
    this.listenTo(controller, 'saving', (saving: Promise<unknown>) => void this.hold(saving));
    // Whoever follows what he was told has read it.
    this.listenTo(controller, 'pre-create-new add-temp', () => this.refuse(''));
    this.own(offerPlace({ element: this.el, refuse: (reason) => this.refuse(reason) }));
  }

  className() {
    return `hashtag-popup hashtag-popup--${this.options.controller.getFrame()}`;
  }

  attributes() {
    // Lets the popup itself take the focus by script or click without being a stop for Tab; next()
    // has a case for this.
    return { tabindex: '-1' };
  }

  regions() {
    return { filter: { el: '.js-filter', replaceElement: true }, results: '.hashtag-popup__results' };
  }

  events() {
    const { controller } = this.options;
    return {
      keydown: 'onKeyDown',
      input: 'onInput',
      // The focus stays in the text.
      'mousedown .hashtag-popup__results': (event: Event) => event.preventDefault(),
      'click .js-create': 'createHashtag',
      'click .js-cancel': () => controller.hidePopup(),
      'click .js-validate': () => controller.validate({ hide: true }),
    };
  }

  template() {
    return html`${this.head()}
      <div class="js-filter"></div>
      ${waitingBar({ class: 'hashtag-popup__busy' })}
      <div class="hashtag-popup__results"></div>
      <div class="hashtag-popup__actions">
        <button type="button" class="btn btn-primary hashtag-popup__create js-create hidden"></button>
        ${
          this.options.controller.getFrame() !== 'inline' &&
          html`<span class="hashtag-popup__hint"
              >${t('main:hashtags.hashtag-autocomplete.text.key-shortcut-validate-message')}</span
            >
            <button type="button" class="btn btn-secondary js-cancel">
              ${t('main:hashtags.hashtag-autocomplete.action.cancel')}
            </button>
            <button type="button" class="btn btn-raised btn-primary js-validate">
              ${t('main:hashtags.hashtag-autocomplete.action.validate')}
            </button>`
        }
      </div>`;
  }

  onRender() {
    const { controller } = this.options;
    // The filter must be there before the fetch, as the handlers of its events look for the text
    // field.
    this.showChildView('filter', new PopupFilter({ controller }));
    controller.fetchData();
  }

  getDialogTitle(): string {
    const { dialogTitle, multiple } = this.options.controller.options;
    return (
      dialogTitle ||
      t(
        `main:hashtags.hashtag-autocomplete.text.${multiple ? 'popup-title' : 'popup-title-single-selection'}`,
      )
    );
  }

  onFetchDataSuccess(found: Collection<HashtagMatch>) {
    const { controller } = this.options;
    if (found.length) this.showChildView('results', new GroupListView({ collection: found, controller }));
    else this.showMessage('no-result');
    this.focusText();
    // The first result is marked at once, so Enter takes it without an arrow key. With no results
    // the item is undefined, which clears the old mark.
    this.manualFocusItem(this.getManualFocusableItems()[0]);
  }

  /** After a hashtag has been taken, the next one is written over the last search. */
  onAddTemp() {
    // Whoever has had one created may be writing it already.
    if (this.options.controller.isTyping()) return;
    const active = document.activeElement;
    const isElsewhere = !this.el.contains(active) && this.options.controller.getFrame() === 'inline';
    // The focus isn't taken from the page around an inline popup, nor from another text field the
    // user is in.
    if (isElsewhere || (active instanceof HTMLInputElement && active !== this.filter().getNativeInput()))
      return;
    this.filter().focusAndSelect();
  }

  /** What is written now has other results than those in the list. */
  onInput() {
    this.manualFocusItem();
    this.refuse('');
  }

  onKeyDown(event: JQuery.KeyDownEvent) {
    const target = event.target as HTMLElement;
    // While an input method composes a character, Enter and the arrows belong to it.
    if (event.altKey || event.metaKey || event.originalEvent?.isComposing) return;
    if (event.key === 'Enter') this.pressEnter(event, target);
    else if (!event.ctrlKey) this.move(event, target);
  }

  createHashtag(): void {
    const { controller } = this.options;
    // The outcome comes back as controller events, which initialize listens to, so the promise
    // isn't waited for.
    void controller.createAndAdd({
      value: controller.getFilterValue(),
      group: controller.getFilterGroupValue(),
    });
  }

  getManualFocusableItems(): HTMLElement[] {
    return [...this.el.querySelectorAll<HTMLElement>('.zelk-manual-focusable')];
  }

  getManualFocusedItem(): HTMLElement | null {
    return this.el.querySelector<HTMLElement>(`.${MARKED}`);
  }

  /** Marks a hashtag, or none; the focus stays where it is. */
  manualFocusItem(item?: HTMLElement): void {
    this.getManualFocusedItem()?.classList.remove(MARKED);
    item?.classList.add(MARKED);
    item?.scrollIntoView?.({ block: 'nearest' });
    // The focus stays in a text field, so a screen reader learns of the marked row only through
    // this attribute. An empty value means none.
    for (const input of this.el.querySelectorAll('input')) {
      input.setAttribute('aria-activedescendant', item?.id ?? '');
    }
  }

  /** What stands above the search. */
  protected abstract head(): Html;

  private filter(): PopupFilter {
    return this.getChildView('filter') as PopupFilter;
  }

  private pressEnter(event: JQuery.KeyDownEvent, target: HTMLElement): void {
    // Checked before the buttons, so Ctrl and Enter validate even when a button has the focus.
    if (event.ctrlKey) this.options.controller.validate({ hide: true });
    // A button that has the focus is what the user means.
    else if (target.closest('button, a, [role="button"]')) return;
    else this.getManualFocusedItem()?.click();
    event.preventDefault();
    event.stopPropagation();
  }

  private move(event: JQuery.KeyDownEvent, target: HTMLElement): void {
    const vertical = VERTICAL[event.key];
    if (vertical) {
      event.preventDefault();
      const items = this.getManualFocusableItems();
      // Without a marked row the index is -1: from the text, the down arrow then marks the first
      // row and the up arrow none.
      this.manualFocusItem(this.next(items, items.indexOf(this.getManualFocusedItem()!), vertical));
      return;
    }
    // In a text, these keys move the cursor.
    const horizontal = target instanceof HTMLInputElement ? undefined : HORIZONTAL[event.key];
    // Tab moves on from a text field too, while the left and right arrows do so only from
    // elsewhere.
    const step = event.key === 'Tab' ? (event.shiftKey ? -1 : 1) : horizontal;
    if (!step) return;
    const items = this.getTabbableItems();
    const item = this.next(items, items.indexOf(target), step);
    // With nowhere to go, the key keeps its usual effect in the browser.
    if (!item) return;
    event.preventDefault();
    event.stopPropagation();
    item.focus();
  }

  /** The item after another one, in a circle. */
  private next(items: readonly HTMLElement[], index: number, step: 1 | -1): HTMLElement | undefined {
    if (index < 0 && document.activeElement !== this.el) return step > 0 ? items[0] : undefined;
    // When the popup itself has the focus, index is -1. Forward gives item 0; backward starts from
    // 0 instead, so that with 5 items (0 - 1 + 5) % 5 is 4, the last. Without this it would be 3.
    // An empty list gives NaN as the index and so undefined.
    const from = index < 0 && step < 0 ? 0 : index;
    return items[(from + step + items.length) % items.length];
  }

  private getTabbableItems(): HTMLElement[] {
    const items = [...this.el.querySelectorAll<HTMLElement>(TABBABLE)];
    // An item that isn't displayed can't take the focus and would stop the circle. Where the
    // browser lacks checkVisibility, all are kept.
    return items.filter((item) => item.checkVisibility?.() ?? true);
  }

  private focusText(): void {
    const inputs = [...this.el.querySelectorAll('input')];
    const active = document.activeElement as HTMLInputElement;
    const isElsewhere = !this.el.contains(active) && this.options.controller.getFrame() === 'inline';
    // Someone already writing in one of the popup's fields stays there; from a button, the focus
    // goes back to the first field.
    if (!isElsewhere && !inputs.includes(active)) inputs[0]?.focus();
  }

  private showMessage(name: 'no-result' | 'search-error'): void {
    this.showChildView(
      'results',
      new MessageView({ message: t(`main:hashtags.hashtag-autocomplete.text.${name}`) }),
    );
  }

  private setBusy(busy: boolean): void {
    this.el.querySelector('.hashtag-popup__busy')?.classList.toggle('hashtag-popup__busy--on', busy);
  }

  /** What is being saved can't be changed or sent again, but left. */
  private async hold(saving: Promise<unknown>): Promise<void> {
    this.refuse('');
    this.setBusy(true);
    // The row of actions isn't held as a whole, only its validate button, so that Cancel still
    // works during the save.
    const parts = [
      ...this.el.querySelectorAll<HTMLElement>(':scope > :not(.hashtag-popup__actions), .js-validate'),
    ];
    // The failure is swallowed here so that the bar goes off either way.
    await holdFor(saving, parts).catch(() => {});
    this.setBusy(false);
  }

  private refuse(reason: string): true {
    // The old message goes first, so there is one at most; an empty reason just clears it.
    this.problem?.remove();
    this.problem = reason ? div('dialog-problem', reason) : undefined;
    if (this.problem) {
      this.problem.role = 'alert';
      this.el.querySelector('.hashtag-popup__actions')!.before(this.problem);
    }
    return true;
  }

  private offerCreation({ query }: { query: string }): void {
    // The button is in the template from the start and is only shown or hidden, so the click
    // handler and the place in the row stay the same.
    const button = this.el.querySelector('.js-create')!;
    button.textContent = t('main:hashtags.hashtag-autocomplete.action.create', { name: query });
    button.classList.remove('hidden');
  }

  private withdrawCreation(): void {
    const button = this.el.querySelector('.js-create');
    // With the button, the focus would go to the page, which takes letters for its commands.
    if (button?.contains(document.activeElement)) this.filter().focusAndSelect();
    button?.classList.add('hidden');
  }
}
