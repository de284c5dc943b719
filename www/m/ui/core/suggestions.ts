import { cancelableDebounce } from '@/lib/helpers/helpers';
import { foldText } from '@/lib/helpers/helpers-string';
import { html, type Html } from '@/lib/html';
import { offerTyped } from './typed-parts';
import { openLayer } from './layers';
import { place } from './place';
import { isFocusReturning } from './returning-focus';

interface SuggestionsOptions<T> {
  /** What suits the text; without an answer, nothing is offered. */
  search(text: string): PromiseLike<readonly T[] | undefined>;
  labelOf(item: T): string;
  /** More than the label in the list. */
  rowOf?(item: T): Html;
  pick(item: T): void;
  /** Makes it a list of several choices, which stays open: picking an item chooses it or takes it back. */
  isChosen?(item: T): boolean;
  /** A text that is the whole label of one item picks it when the user leaves the input or presses Enter. */
  takesLabels?: boolean;
  /** The form around is about to be sent with a text that is no label, or that couldn't be looked up: says so. */
  refuse?(text: string, isUnknown: boolean): void;
  /** What the user is creating, to choose it. */
  creating?(): PromiseLike<unknown> | undefined;
  /**
   * Enter and Tab take the first one, always or where the text can't be entered as it is; else Enter takes one that the arrow
   * keys have reached.
   */
  takesFirst?: boolean | ((text: string) => boolean);
  /** What the list says when nothing suits. */
  nothing?: string;
  /** What is chosen already isn't offered again; the note says so where nothing else suits. */
  taken?: { includes(item: T): boolean; note: string };
  /** Said when the search fails and nobody else tells of it. */
  failed?: string;
  /** What the list stands below, when that isn't the input. */
  anchor?: HTMLElement;
  /** In pixels, when the list isn't as wide as what it stands below. */
  width?: number;
  /** Offers what there is before anything is typed. */
  opensOnFocus?: boolean;
  /** What else the text leads to, below the list. */
  footer?(text: string, found: readonly T[]): HTMLElement | undefined;
  /** The pointer is over an item. */
  point?(row: HTMLElement): void;
}

const TYPING_PAUSE = 200;
const STEPS: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 };
let count = 0;

/** Offers what suits the text of an input, in a list below it. */
export default class Suggestions<T> {
  private readonly list = document.createElement('ul');
  private found: readonly T[] = [];
  /** What suits, too, and is chosen already. */
  private taken: readonly T[] = [];
  private active = -1;
  /** The search that counts: what is closed or entered meanwhile gets no late answer. */
  private asked?: symbol;
  /** The user has gone on to another place. */
  private hasLeft = false;
  /** Something was typed since the last choice. */
  private hasTyped = false;
  /** The server knows nothing of that name. */
  private unknown?: string;
  private release?: (() => void)[];
  /** The input may outlive its suggestions. */
  private readonly life = new AbortController();
  private readonly searchSoon = cancelableDebounce(() => {
    this.search().catch(() => this.showFailure());
  }, TYPING_PAUSE);

  constructor(
    private readonly input: HTMLInputElement | HTMLTextAreaElement,
    private readonly options: SuggestionsOptions<T>,
  ) {
    const { list } = this;
    Object.assign(list, { id: `suggestions-${++count}`, className: 'form-pane suggestions' });
    list.popover = 'manual';
    list.role = 'listbox';
    if (options.isChosen) list.ariaMultiSelectable = 'true';
    const anchor = options.anchor ?? input;
    anchor.after(list);
    const attributes = { role: 'combobox', autocomplete: 'off', 'aria-autocomplete': 'list' };
    for (const [name, value] of Object.entries(attributes)) input.setAttribute(name, value);
    input.setAttribute('aria-controls', list.id);
    input.ariaExpanded = 'false';
    const { signal } = this.life;
    if (options.takesLabels) {
      const withdraw = offerTyped({ element: input, take: () => this.takeTyped() });
      signal.addEventListener('abort', withdraw);
    }
    const onInput = () => {
      this.hasTyped = true;
      this.unknown = undefined;
      if (this.release) this.setActive(this.takesFirst() ? this.firstOf(input.value) : -1);
      this.offer();
    };
    input.addEventListener('input', onInput, { signal });
    const field: HTMLElement = input;
    field.addEventListener('keydown', (event) => this.onKey(event), { signal });
    // A dialog has opened, for example. Without another place the focus has only left with the phone's keyboard.
    const onBlur = ({ relatedTarget: next }: FocusEvent) => {
      this.hasLeft = next instanceof Node && !list.contains(next);
      if (this.hasLeft) this.hide();
      this.takeLabel().catch(() => {});
    };
    field.addEventListener('blur', onBlur, { signal });
    // A dialog that has just opened takes the focus and gives it back: what is being looked for still counts.
    field.addEventListener('focus', () => (this.hasLeft = isFocusReturning()), { signal });
    // An open list hears it as a layer.
    const onPress = ({ target }: Event) => {
      if (!this.release && !anchor.contains(target as Node)) this.close();
    };
    document.addEventListener('pointerdown', onPress, { signal, capture: true });
    if (options.opensOnFocus) {
      for (const type of ['focus', 'click'])
        input.addEventListener(type, () => isFocusReturning() || this.offer(), { signal });
    } else input.addEventListener('click', () => this.offerAgain(), { signal });
    list.addEventListener('mouseover', ({ target }) => {
      const row = (target as Element).closest<HTMLElement>('[role="option"]');
      if (row) options.point?.(row);
    });
    // The input keeps the focus.
    list.addEventListener('mousedown', (event) => event.preventDefault());
    list.addEventListener('click', ({ target }) => {
      const option = (target as Element).closest('[role="option"]');
      if (option) this.pick([...list.children].indexOf(option));
    });
  }

  /** Until the next answer, the list is that of an earlier text: Enter takes only what suits this one, too. */
  private firstOf(text: string): number {
    const typed = foldText(text.trim());
    return this.found.findIndex((item) => typed && foldText(this.options.labelOf(item)).includes(typed));
  }

  /** A refusal may have led back to the input, without its list. */
  private offer(): void {
    this.hasLeft = false;
    this.searchSoon();
  }

  /** Shows the list again when the user comes back to a text that he hasn't chosen from it. */
  offerAgain(): void {
    if (!this.release && this.hasTyped && this.input.value.trim()) this.offer();
  }

  close(): void {
    this.searchSoon.cancel();
    this.asked = undefined;
    this.hide();
  }

  private hide(): void {
    for (const release of this.release ?? []) release();
    this.release = undefined;
    this.input.ariaExpanded = 'false';
    this.input.removeAttribute('aria-activedescendant');
  }

  destroy(): void {
    this.life.abort();
    this.close();
    this.list.remove();
  }

  private onKey(event: KeyboardEvent): void {
    const { active } = this;
    if (event.key === 'Enter' && active < 0) this.pickLabelled();
    // The list is that of an earlier text, and has nothing for this one: Enter counts as before there is a list.
    if (event.key === 'Enter' && active < 0 && this.options.takesFirst === true) this.hide();
    if (!this.release) {
      // What is entered or given up needs no suggestions any more. Where it only counts once it is chosen, they still come.
      const { takesFirst, takesLabels } = this.options;
      if (event.key === 'Escape' || (event.key === 'Enter' && takesFirst !== true && !takesLabels))
        this.close();
      // A name that was typed in full is still recognised.
      if (event.key === 'Enter') void this.settle();
      if (event.key === 'ArrowDown' && this.input.matches('input')) this.offerAgain();
      return;
    }
    const step = STEPS[event.key];
    const count = this.found.length;
    if (step && count) this.setActive(active < 0 && step < 0 ? count - 1 : (active + step + count) % count);
    else if (this.isTaking(event) && active >= 0) this.pick(active);
    else {
      if (event.key === 'Enter' || event.key === 'Tab') this.close();
      return;
    }
    // Enter would also send the text, and Tab lead away from the place where the user goes on typing.
    event.preventDefault();
    event.stopImmediatePropagation();
  }

  private takesFirst(): boolean {
    const { takesFirst = false } = this.options;
    return typeof takesFirst === 'boolean'
      ? takesFirst
      : this.found.length > 0 && takesFirst(this.input.value);
  }

  private isTaking({ key, shiftKey }: KeyboardEvent): boolean {
    const takesTab = this.takesFirst() && this.found.length > 0;
    return key === 'Enter' || (key === 'Tab' && !shiftKey && takesTab);
  }

  /**
   * What is typed is about to be used: picks the item whose whole label it is, though the list hasn't come yet. Without an
   * answer there is nothing to wait for.
   */
  settle(): Promise<void> | undefined {
    const creating = this.options.creating?.();
    return creating || this.holdsLabel() ? this.takeLast(creating) : undefined;
  }

  private takeTyped(): PromiseLike<unknown> | undefined {
    const { input, options } = this;
    const settling = this.settle();
    const isLeft = () => this.hasTyped && Boolean(input.value.trim());
    if (!options.refuse || !isLeft()) return settling;
    return Promise.resolve(settling).then(() => {
      if (isLeft()) options.refuse!(input.value.trim(), input.value === this.unknown);
      return !isLeft();
    });
  }

  private async takeLast(creating?: PromiseLike<unknown>): Promise<void> {
    // What creates it tells of its failure.
    await Promise.resolve(creating).catch(() => {});
    await this.takeLabel(true).catch(() => {});
  }

  /** The text may be the label of an item that the user hasn't picked. */
  private holdsLabel(): boolean {
    const { value } = this.input;
    return Boolean(this.options.takesLabels && this.hasTyped && value.trim()) && value !== this.unknown;
  }

  /** The user may be faster than the list. */
  private async takeLabel(isFinal = false): Promise<void> {
    const { input, options } = this;
    const { value } = input;
    if (this.pickLabelled() || !this.holdsLabel()) return;
    const found = await options.search(value);
    if (this.life.signal.aborted || input.value !== value) return;
    if (document.activeElement === input && !isFinal) return;
    this.sort(found);
    if (!this.pickLabelled()) this.unknown = value;
  }

  /** Answers whether the text was the label of one item. */
  private pickLabelled(): boolean {
    const { found, input, options } = this;
    const label = foldText(input.value.trim());
    if (!options.takesLabels || !this.hasTyped || !label) return false;
    const isNamed = (item: T) => foldText(options.labelOf(item)) === label;
    const named = [...found.keys()].filter((index) => isNamed(found[index]!));
    const [only] = named.length === 1 ? [found[named[0]!]!] : this.taken.filter(isNamed);
    // It is chosen already, and a second pick would take it back.
    if (only !== undefined && (named.length === 0 || options.isChosen?.(only))) {
      this.hasTyped = false;
      input.value = '';
      this.close();
      return true;
    }
    if (named.length === 1) this.pick(named[0]!);
    return named.length === 1;
  }

  private async search(): Promise<void> {
    const { input, options } = this;
    const { value } = input;
    const asked = (this.asked = Symbol(value));
    const found = await options.search(value);
    if (!this.list.isConnected || this.hasLeft || this.asked !== asked || input.value !== value) return;
    this.sort(found);
    if (this.found.length === 0 && this.taken.length > 0) this.open({ nothing: options.taken!.note });
    else if (found && (found.length > 0 || options.nothing)) this.open();
    else this.close();
  }

  private sort(found: readonly T[] = []): void {
    const isTaken = (item: T) => this.options.taken?.includes(item) === true;
    this.found = found.filter((item) => !isTaken(item));
    this.taken = found.filter(isTaken);
  }

  private showFailure(): void {
    const { failed } = this.options;
    this.sort();
    if (failed && this.list.isConnected && !this.hasLeft && this.asked)
      this.open({ nothing: failed, footer: undefined });
    else this.close();
  }

  private open(instead: Partial<SuggestionsOptions<T>> = {}): void {
    const { found, input, list } = this;
    const { anchor = input, footer, labelOf, nothing, rowOf } = { ...this.options, ...instead };
    const rows = found.map(
      (item, index) =>
        html`<li class="listItem" role="option" id="${list.id}-${index}">
          ${rowOf?.(item) ?? labelOf(item)}
        </li>`,
    );
    list.innerHTML =
      html`${rows.length > 0 ? rows : html`<li class="suggestions__nothing">${nothing}</li>`}`.text;
    const more = footer?.(input.value, found);
    if (more) list.append(more);
    input.ariaExpanded = 'true';
    this.setActive(this.takesFirst() ? 0 : -1);
    list.style.width = `${this.options.width ?? anchor.offsetWidth}px`;
    // The browser has closed a list that was moved within the page.
    list.togglePopover?.(true);
    if (this.release) return;
    const close = () => this.close();
    this.release = [
      openLayer({
        element: anchor,
        isPopover: true,
        onEscape: close,
        onPressOutside: ({ target }) => {
          if (!list.contains(target as Node)) close();
        },
      }),
      place(list, anchor, { placement: 'bottom-start' }),
      // It may have left the page with what surrounds it.
      () => list.isConnected && list.togglePopover?.(false),
    ];
  }

  private setActive(index: number): void {
    this.active = index;
    const options = this.list.querySelectorAll<HTMLElement>('[role="option"]');
    for (const [position, option] of options.entries()) {
      option.classList.toggle('selected', position === index);
      option.ariaSelected = String(this.options.isChosen?.(this.found[position]!) ?? position === index);
    }
    options[index]?.scrollIntoView?.({ block: 'nearest' });
    this.input.setAttribute('aria-activedescendant', options[index]?.id ?? '');
  }

  private pick(index: number): void {
    const item = this.found[index];
    this.hasTyped = false;
    if (!this.options.isChosen) this.close();
    if (item !== undefined) this.options.pick(item);
    if (this.options.isChosen) this.setActive(index);
  }
}
