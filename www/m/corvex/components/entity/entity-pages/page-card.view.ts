/*
 * Draws the card of one entity page: a thumbnail built from the names of its widgets, a delete
 * button, and a name that can be edited in place when `canEditTitle` is set. The name button and a
 * hidden input take turns. A press fills and shows the input, leaving it writes to the model, and
 * the model's change event brings the new name back to the button. Deleting is left to whoever
 * listens for "delete".
 */
import type Widget from '@/corvex/models/widget/widget.model';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Collection, type Model } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import DialogLife from '@/ui/core/dialog-life';
import { offerTyped } from '@/ui/core/typed-parts';

export type EntityPage = Model<{
  id: string | number;
  name: string;
  /** The kind of template that it was made from. */
  entityType?: string;
  widgets?: Collection<Widget>;
}>;

/** The names of the widgets in their columns: what tells one page from another of its kind. */
function miniature(widgets: readonly Widget[]): Html[] {
  const placeOf = (widget: Widget) => widget.get('configurationAttributes') ?? { col: 0, vord: 0 };
  // Numbers need this comparator, as the default sort compares text and would put 10 before 2.
  // Widgets in columns 2, 0 and 2 give [0, 2], so two divs are drawn and the empty column 1 leaves
  // no gap.
  const columns = [...new Set(widgets.map((widget) => placeOf(widget).col))].toSorted(
    (one, other) => one - other,
  );
  return columns.map((column) => {
    const own = widgets.filter((widget) => placeOf(widget).col === column);
    const sorted = own.toSorted((one, other) => placeOf(one).vord - placeOf(other).vord);
    return html`<div>${sorted.map((widget) => html`<span>${widget.get('name')}</span>`)}</div>`;
  });
}

/** A page of an entity. Triggers "delete" with it. */
export default class PageCardView extends View<{ canEditTitle?: boolean }, EntityPage> {
  className() {
    return 'page-card';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return {
      'click .js-delete': 'onClickDelete',
      'click .js-name': 'onClickName',
      'blur .js-input': 'onLeaveInput',
      'keydown .js-input': 'onKeydown',
    };
  }

  modelEvents() {
    return { 'change:name': 'showName' };
  }

  initialize() {
    // Comes before the first rendering, since the type goes into the thumbnail's class and picks
    // the description of a page without widgets.
    if (!this.model.get('entityType')) this.model.set({ entityType: 'custom' });
    this.own(offerTyped({ element: this.el, take: () => this.checkInput() }));
  }

  template() {
    const { name, entityType, widgets } = this.model.attributes;
    const text = (key: string) => t(`main:entity.pages.menus.desc.${key}`);
    const tag = this.options.canEditTitle ? 'page-card__name--editable' : '';
    return html`<div class="page-card__thumbnail page-thumbnail-${entityType}" aria-hidden="true">
        ${miniature(widgets?.models ?? [])}
      </div>
      <button
        zelk-btn
        round
        flat
        dense
        icon="trash"
        class="page-card__delete js-delete"
        title="${t('main:button.delete')}"
      ></button>
      <button
        type="button"
        class="page-card__name js-name ${tag}"
        title="${name}"
        ${!this.options.canEditTitle && disabled}
      >
        ${name}
      </button>
      <input class="page-card__input js-input" aria-label="${t('main:entity.pages.name')}" hidden />
      <div class="text-caption">
        ${widgets?.length ? html`<b>${widgets.length}</b> ${text('widgetsAlreadyCreated')}` : text(entityType!)}
      </div>`;
  }

  onRender() {
    const { id, entityType, name } = this.model.attributes;
    Object.assign(this.el.dataset, { id, type: entityType, name });
  }

  onClickDelete() {
    this.triggerMethod('delete', this.model);
  }

  onClickName() {
    if (!this.options.canEditTitle) return;
    const input = this.input();
    // The template leaves the input empty, so each opening fills it from the model.
    input.value = this.model.get('name');
    this.toggleInput(true);
    input.focus();
    input.select();
  }

  onLeaveInput() {
    const input = this.input();
    // Who goes to another window for a moment isn't done yet.
    if (document.activeElement === input) return;
    const { value } = input;
    // An emptied name leaves nothing to press.
    this.toggleInput(!value.trim());
    // The value goes in as typed, blanks included; `checkInput` is what refuses a blank name.
    // Through `modelEvents` the change reaches `showName`.
    this.model.set({ name: value });
  }

  /** No page loses its name unsaid. */
  private checkInput(): Promise<boolean> | undefined {
    // A hidden input means that no name is being edited, and a filled one has nothing to refuse:
    // both give undefined. A visible input holding "  " shows the error and resolves to false.
    const input = this.input();
    if (input.hidden || input.value.trim()) return undefined;
    DialogLife.around(this.el)?.refuse(t('main:formErrorGeneric.error-required'), input);
    return Promise.resolve(false);
  }

  onKeydown(event: KeyboardEvent) {
    if (event.key !== 'Enter') return;
    // It ends the name, not the dialog.
    event.preventDefault();
    event.stopPropagation();
    // `blur` runs `onLeaveInput` before it returns, so the name button is visible again by the
    // time it gets the focus. After a blank name it stays hidden and can't take it.
    this.input().blur();
    this.el.querySelector<HTMLElement>('.js-name')!.focus();
  }

  /**
   * Changes the label in place, so that an input left open isn't drawn anew, and keeps `data-name`
   * in step with what `onRender` wrote.
   */
  showName(): void {
    const name = this.model.get('name');
    const label = this.el.querySelector<HTMLElement>('.js-name')!;
    label.textContent = name;
    label.title = name;
    this.el.dataset.name = name;
  }

  private input(): HTMLInputElement {
    return this.el.querySelector('.js-input')!;
  }

  private toggleInput(isEditing: boolean): void {
    this.input().hidden = !isEditing;
    this.el.querySelector<HTMLElement>('.js-name')!.hidden = isEditing;
  }
}

const disabled = html`disabled`;
