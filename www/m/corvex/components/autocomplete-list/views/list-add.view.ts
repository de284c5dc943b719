import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyCollection, type Id } from '@/lib/mvc';
import { foldText } from '@/lib/helpers/helpers-string';
import { offerTyped } from '@/ui/core/typed-parts';
import Suggestions from '@/ui/core/suggestions';

export interface ListAddOptions {
  /** What is chosen already isn't offered. */
  items: AnyCollection;
  displayError(message: string): void;
  /** A text or its key. */
  placeholder?: string;
}

/** One of the things that can be added. */
export interface Choice {
  /** Its id in the picker. */
  id: Id;
  label: string;
  /** The label may say more. */
  name?: string;
  add(): void;
}

const MOST_SHOWN = 50;

/** The base of the forms that find what a chip picker adds. They trigger "addForm:close" when it is done. */
export default abstract class ListAdd<O extends object = object> extends View<O & ListAddOptions> {
  declare private suggestions?: Suggestions<Choice>;
  /** What suits the text and is chosen already. */
  declare private taken?: Choice[];

  className() {
    return 'chip-picker__form';
  }

  events() {
    return { 'keydown input': 'onKeyDown', 'click .js-submit': () => this.submit() };
  }

  template() {
    const hint = t(this.options.placeholder ?? 'main:autocomplete-list.search');
    return html`<input class="form-control" aria-label="${hint}" placeholder="${hint}" /> ${
        this.canCreate() &&
        html`<button type="button" class="btn btn-primary js-submit">${t('main:form.add')}</button>`
      }`;
  }

  onAttach() {
    this.suggestions ??= new Suggestions<Choice>(this.input(), {
      search: async (text) => {
        if (!text.trim()) return undefined;
        const found = await this.find(text.trim());
        this.taken = found.filter((choice) => this.isTaken(choice));
        return found.slice(0, MOST_SHOWN + this.taken.length);
      },
      labelOf: ({ label }) => label,
      pick: (choice) => {
        this.options.displayError('');
        choice.add();
      },
      takesFirst: !this.canCreate() || ((text) => this.isName(text)),
      taken: { includes: (choice) => this.isTaken(choice), note: t('main:autocomplete-list.taken') },
      nothing: this.canCreate() ? undefined : t('main:autocomplete-list.nothing'),
      failed: t('main:entity.search-failed'),
      // Names with their addresses are long: they have the room of the button, too.
      anchor: this.el,
    });
  }

  initialize() {
    this.own(offerTyped({ element: this.el, take: () => this.takeNamed() }), 'typed');
  }

  onBeforeDestroy() {
    this.suggestions?.destroy();
  }

  onKeyDown(event: JQuery.KeyDownEvent) {
    if (event.key !== 'Enter' || event.originalEvent?.isComposing) return;
    // The form around the picker stays.
    event.preventDefault();
    event.stopPropagation();
    this.submit();
  }

  /** What was written and not added. */
  text(): string {
    return this.isRendered() ? this.input().value.trim() : '';
  }

  /** Asks quietly: the list tells of a failure, since a message over the page would take what is typed next. */
  protected abstract find(text: string): Promise<Choice[]>;

  /** Whether any text can be added. */
  protected canCreate(): boolean {
    return false;
  }

  /** Where texts can be added: whether this one can only stand for something to choose. */
  protected isName(_text: string): boolean {
    return false;
  }

  /** Adds a text that was written, not chosen. */
  protected create(_text: string): void {}

  protected close(): void {
    if (this.isDestroyed()) return;
    // Whoever hears of the change would take it for a text that is still to be added.
    this.input().value = '';
    this.triggerMethod('addForm:close');
  }

  /** A name that was written in full is as good as a choice, once the form around is saved. */
  private takeNamed(): Promise<unknown> | undefined {
    const text = this.text();
    if (!text || text.includes('@')) return undefined;
    this.options.displayError('');
    return this.find(text).then(
      (found) => {
        const named = found.filter((choice) => isNamed(choice, text));
        if (named.length === 1 && this.text() === text) named[0]!.add();
      },
      () => {
        this.options.displayError(t('main:entity.search-failed'));
        return false;
      },
    );
  }

  private submit(): void {
    const text = this.text();
    this.options.displayError('');
    const isTaken = this.taken?.some((choice) => isNamed(choice, text) && this.isTaken(choice));
    if (!text) this.input().focus();
    else if (isTaken) this.options.displayError(t('main:autocomplete-list.taken'));
    else if (this.canCreate()) this.create(text);
    else this.options.displayError(t('main:autocomplete-list.choose'));
  }

  /** For a text that can't be added as it is: the user may have been faster than the list. */
  protected offerChoice(): void {
    this.suggestions?.offerAgain();
  }

  private isTaken({ id }: Choice): boolean {
    return Boolean(this.options.items.get(id));
  }

  private input(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }
}

const isNamed = ({ label, name = label }: Choice, text: string) => foldText(name) === foldText(text);
