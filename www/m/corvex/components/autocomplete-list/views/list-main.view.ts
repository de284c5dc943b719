import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel, type AnyView, type Collection } from '@/lib/mvc';
import Chip from '@/ui/Chip/Chip.view';
import ChipList from '@/ui/Chip/ChipList.view';

export interface ListMainOptions<M extends AnyModel = AnyModel> {
  /** The key of the button's text. */
  buttonLabel?: string;
  /** Shows what is chosen, and no more. */
  readonly?: boolean;
  autocompleteOptions?: {
    /** Without a button that asks for it. */
    showAddFormDirectly?: boolean;
    /** A text or its key. */
    placeholder?: string;
  };
  /** Hears each change. */
  success?(value: unknown[], items: Collection<M>): void;
}

/**
 * The base of chip pickers: what is chosen as chips, and a form that finds more. The form triggers "addForm:close"
 * when it has added something.
 */
export default abstract class ListMainView<
  M extends AnyModel,
  O extends ListMainOptions<M> = ListMainOptions<M>,
> extends View<O> {
  /** One record for each id. */
  declare protected items: Collection<M>;

  className() {
    return 'chip-picker';
  }

  regions() {
    return {
      chips: '.chip-picker__chips',
      add: '.chip-picker__add',
      options: '.chip-picker__options',
    };
  }

  childViewEvents() {
    return { 'addForm:close': 'onAddFormClose' };
  }

  events() {
    return { 'click .js-add': () => this.displayAddForm() };
  }

  template() {
    return html`<div class="chip-picker__chosen">
        ${this.hasIcon() && html`<i class="icon icon-tag" aria-hidden="true"></i>`}
        <div class="chip-picker__chips"></div>
      </div>
      <div class="chip-picker__row">
        <div class="chip-picker__add"></div>
        <div class="chip-picker__options"></div>
      </div>
      <div class="help-inline" role="alert"></div>
      <div class="help-block chip-picker__label"></div>`;
  }

  onRender() {
    this.fill();
  }

  onAddFormClose() {
    this.reportChange();
    this.displayAddForm();
  }

  getItems(): Collection<M> {
    return this.items;
  }

  /** The value for requests. */
  export(): unknown[] {
    return [];
  }

  displayError(message: string): void {
    this.el.querySelector('.help-inline')!.textContent = message;
  }

  protected abstract getLabel(item: M): string;
  protected abstract getListAdd(): AnyView;

  protected hasIcon(): boolean {
    return true;
  }

  protected buttonLabel(): string {
    return this.options.buttonLabel ?? 'main:form.add';
  }

  /** Shows everything, once the items are known. */
  protected fill(): void {
    this.listenTo(this.items, 'update reset', this.displayList);
    this.displayList();
    if (this.options.readonly) return;
    if (this.options.autocompleteOptions?.showAddFormDirectly) this.displayAddForm(false);
    else this.displaySmallAddButton();
  }

  protected reportChange(): void {
    this.options.success?.(this.export(), this.items);
  }

  private displayList(): void {
    const chips = this.items.map(
      (item) =>
        new Chip({
          label: this.getLabel(item),
          onRequestDelete: this.options.readonly ? null : () => this.removeItem(item),
        }),
    );
    this.showChildView('chips', new ChipList({ children: chips }));
  }

  private removeItem(item: M): void {
    this.displayError('');
    this.items.remove(item);
    // What is half typed beside it stays.
    const input = this.getChildView('add')?.el.querySelector('input');
    if (!input?.value) return this.onAddFormClose();
    this.reportChange();
    input.focus();
  }

  private displayAddForm(withFocus = true): void {
    const form = this.getListAdd();
    this.showChildView('add', form);
    if (withFocus) form.el.querySelector<HTMLElement>('input, select')?.focus();
  }

  private displaySmallAddButton(): void {
    this.el.querySelector('.chip-picker__add')!.innerHTML = html`<button
      type="button"
      class="btn btn-primary js-add"
    >
      <i class="icon icon-plus" aria-hidden="true"></i> ${t(this.buttonLabel())}
    </button>`.text;
  }
}
