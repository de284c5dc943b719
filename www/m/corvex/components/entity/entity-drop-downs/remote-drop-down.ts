import type { Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import Suggestions from '@/ui/core/suggestions';
import type Form from '@/ui/form/form.view';
import { UNCHOSEN } from '@/ui/form/validators';

/** Where a drop-down takes the place of a text field: the field keeps the key of what is chosen. */
export interface DropDownPlace {
  form: Pick<Form, 'el' | 'fields' | 'trigger'> & { on(event: 'destroy', handler: () => void): unknown };
  /** The name of the field. */
  elementEditor: string;
  /** Finds the field's input in the form. */
  elementSelector: string;
  placeholder?: string;
}

interface DropDownOptions<Item> extends DropDownPlace {
  /** Answers what suits a text or, without one, the item with a key. */
  find(query: { text?: string; key?: string }): PromiseLike<readonly Item[]>;
  textOf(item: Item): string;
  rowOf(item: Item): Html;
  nothing: string;
  opensOnFocus?: boolean;
  footer?(text: string, found: readonly Item[]): HTMLElement | undefined;
  point?(row: HTMLElement): void;
  /** The user has chosen, or has emptied the field. */
  change(): void;
}

/** A field of a form in which one item of the platform's is found by typing. */
export default class RemoteDropDown<Item extends { _key: string }> {
  readonly input = document.createElement('input');
  /** What the user is creating, to choose it. */
  creating?: PromiseLike<unknown>;
  private current?: Item;
  private readonly suggestions: Suggestions<Item>;

  constructor(private readonly options: DropDownOptions<Item>) {
    const { form, elementEditor, elementSelector, placeholder = '', nothing, opensOnFocus } = options;
    const { find, footer, point, rowOf, textOf } = options;
    const { input } = this;
    const field = form.el.querySelector<HTMLInputElement>(elementSelector)!;
    Object.assign(input, { id: field.id, className: 'form-control', placeholder });
    field.removeAttribute('id');
    field.hidden = true;
    field.after(input);
    this.suggestions = new Suggestions<Item>(input, {
      search: async (text) => (text || opensOnFocus ? find({ text: text.trim() }) : undefined),
      labelOf: textOf,
      takesLabels: true,
      creating: () => this.creating,
      rowOf,
      nothing,
      failed: t('main:entity.search-failed'),
      opensOnFocus,
      footer,
      point,
      pick: (item) => {
        this.select(item);
        options.change();
      },
    });
    // The hidden field has its own value.
    input.addEventListener('input', (event) => {
      event.stopPropagation();
      if (input.value || !this.current) return;
      this.select(undefined);
      options.change();
    });
    const { editor } = form.fields[elementEditor]!;
    editor.validate = () => (input.value.trim() === this.text().trim() ? undefined : UNCHOSEN);
    form.on('destroy', () => this.suggestions.destroy());
  }

  /** What is chosen. */
  dataItem(): Item | undefined {
    return this.current;
  }

  value(): string {
    return this.current?._key ?? '';
  }

  text(): string {
    return this.current ? this.options.textOf(this.current) : '';
  }

  select(item: Item | undefined): void {
    this.current = item;
    const field = this.options.form.fields[this.options.elementEditor]!;
    field.setValue(item?._key ?? '');
    // What was said of the last choice.
    if (item) field.setError();
    this.showText();
  }

  /** Chooses what has a key; nothing without one. */
  async setValue(key: string): Promise<void> {
    this.select(undefined);
    if (!key) return;
    const [item] = await this.options.find({ key });
    if (item) this.select(item);
  }

  enable(isEnabled: boolean): void {
    this.input.disabled = !isEnabled;
  }

  close(): void {
    this.suggestions.close();
  }

  private showText(): void {
    this.input.value = this.text();
  }
}
