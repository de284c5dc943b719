/*
 * Edits an array by giving each item a row with a nested editor of its own. An incoming value
 * passes through `accept`, and `showValue` then builds the rows with `addItem`. Edits travel back
 * as the "change" of a nested editor, upon which the whole array is read again from the rows and
 * handed to `change`. The order of `rows` is the order of the values, and a row's `cid` names the
 * region that holds it, so rows, regions and list elements have to come and go together.
 */
import { Consts } from '@/consts';
import { html, htmlText } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, Model, View } from '@/lib/mvc';
import FlatButton from '@/ui/Button/FlatButton.view';
import IconButton from '@/ui/Button/IconButton.view';
import FontIcon from '@/ui/Icon/FontIcon.view';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';
import type Editor from '@/ui/form/editor';
import NestedEditor from '@/ui/form/nested-editor';
import { editorClass, registerEditor } from '@/ui/form/registry';
import type { EditorClass, EditorType, FieldError, Validator } from '@/ui/form/schema';
import { findError, isEmpty, isRequirement } from '@/ui/form/validators';

interface ListSchema {
  /** What edits each item. It gets the list's schema too. */
  itemType?: EditorType | EditorClass;
  /** The list may be empty: it starts with nothing but the button that adds an item. */
  emptyAddLabel?: boolean;
  /** What the button that adds an item says. */
  addLabel?: string;
  [option: string]: unknown;
}

interface ListRowOptions {
  editor: Editor;
  isRemovable: boolean;
  needsInfo: boolean;
}

/**
 * The check goes by the static `type` on the model's class, so that class needs no import here.
 */
const isCondition = (value: unknown) =>
  value instanceof Model && (value.constructor as { type?: string }).type === Consts.TYPE_RULE_CONDITION;

/** One item of the list. Triggers "remove". */
class ListRow extends View<ListRowOptions> {
  tagName() {
    return 'li';
  }

  className() {
    return 'clearfix formRowDeleteable_rowContainer form-groupField';
  }

  regions() {
    return { remove: '.js-elementButtonWrapper', editor: '[data-editor]', info: '.js-infoButtonWrapper' };
  }

  template() {
    return html`<span class="formRowDeleteable_removeButtonWrapper js-elementButtonWrapper"></span>
      <div class="formRowDeleteable_row ${this.options.needsInfo && 'withInfoButton'}" data-editor></div>
      <div class="help-inline" aria-live="polite"></div>`;
  }

  onRender() {
    const { editor, isRemovable, needsInfo } = this.options;
    this.showChildView('editor', editor);
    if (isRemovable) {
      const button = new FlatButton({
        icon: new FontIcon({ iconName: 'trash-empty' }),
        attr: { 'aria-label': t('main:common.delete') },
        // The row sends itself along, because `removeRow` looks it up in `rows`.
        onClick: () => this.trigger('remove', this),
      });
      this.showChildView('remove', button);
    }
    if (needsInfo && this.el.querySelector('.js-infoButtonWrapper')) {
      const tooltip = new RichTooltip({
        position: 'bottom',
        primaryHtml: htmlText('korvane:rules.conditions-parameter-help'),
      });
      tooltip.el.classList.add('dense');
      this.showChildView('info', new IconButton({ icon: new FontIcon({ iconName: 'info' }), tooltip }));
    }
  }

  /**
   * Any error marks the row, but its text is left out when `isShown` says that it can be read
   * elsewhere already. A call without an error clears both.
   */
  setError(error?: FieldError): void {
    this.el.classList.toggle('error', Boolean(error));
    // `:scope >` keeps to the row's own message; a nested editor may hold a `.help-inline` too.
    this.el.querySelector(':scope > .help-inline')!.textContent =
      error && !error.isShown ? t(error.message) : '';
  }
}

/** Several values, each with an editor of its own. */
export default class ListEditor extends NestedEditor<unknown[], ListSchema> {
  /**
   * `declare` emits no field, which could otherwise reset what `preinitialize` has set while the
   * base constructor was running.
   */
  declare private rows: ListRow[];

  preinitialize() {
    this.rows = [];
  }

  className() {
    return 'bbf-list';
  }

  regions() {
    return { add: '.addButtonWrapper' };
  }

  template() {
    return html`<ul class="list-unstyled clearfix" data-items></ul>
      <span class="addButtonWrapper"></span>`;
  }

  onRender() {
    const button = new FlatButton({
      label: t(this.schema.addLabel ?? 'main:form.add'),
      icon: new FontIcon({ iconName: 'plus' }),
      onClick: () => {
        // The filtered values are counted before and after. With ['a'] and a new text row, both
        // counts are 1 and nothing is told; an item editor that starts at 0 makes it 2, which is a
        // change.
        const before = this.getValue().length;
        this.addItem().focus();
        // An empty row is no input yet that could be lost.
        if (this.getValue().length > before) this.trigger('change', this);
      },
    });
    this.showChildView('add', button);
  }

  /** The values that say something. */
  getValue(): unknown[] {
    // Before rendering there are no rows to ask, so the accepted array answers. Only null,
    // undefined and '' drop out: ['a', '', 0] gives ['a', 0].
    const values = this.isRendered() ? this.values() : this.current!;
    return values.filter((value) => value != null && value !== '');
  }

  validate(): FieldError | undefined {
    // Requirements concern the list as a whole, so a blank row isn't refused by them here. The
    // remaining validators are tried on a row only if its own editor has no error and its value
    // isn't empty.
    const validators = (this.schema.validators ?? []).filter((validator) => !isRequirement(validator));
    let found: FieldError | undefined;
    for (const row of this.rows) {
      const { editor } = row.options;
      const value = editor.getValue();
      const error = editor.validate() ?? (isEmpty(value) ? undefined : findError(validators, value));
      row.setError(error);
      // The loop goes on after the first error so that each row's mark is set or cleared; `??=`
      // keeps the first one. The copy carries `isShown` because the message already stands at the
      // row or inside it.
      found ??= error && { ...error, isShown: true };
    }
    return found;
  }

  /** The others are asked of each item. */
  validators(): readonly Validator[] {
    return super.validators().filter(isRequirement);
  }

  /** The first thing in a row is the button that deletes it. */
  focus(): void {
    // A row with an error gets the focus even if the list has it already. Without one, a focused
    // list and a list without rows are left to the base class.
    const refused = this.rows.find(({ el }) => el.classList.contains('error'));
    const row = refused ?? (this.hasFocus() ? undefined : this.rows[0]);
    if (row) row.options.editor.focus();
    else super.focus();
  }

  setDisabled(disabled: boolean): void {
    for (const { options } of this.rows) options.editor.setDisabled(disabled);
    super.setDisabled(disabled);
  }

  protected accept(value: unknown): unknown[] {
    // The models are copied into a new array, apart from the collection's own. An array is taken
    // as it is, and any other value counts as an empty list.
    if (value instanceof Collection) return [...value.models];
    return Array.isArray(value) ? (value as unknown[]) : [];
  }

  protected showValue(): void {
    // The old regions go while their elements are still in place. `rows` has to be empty before
    // the loop, since `addItem` goes by its length to decide whether a row can be deleted.
    for (const name of this.rows.map(({ cid }) => cid)) this.removeRegion(name);
    this.rows = [];
    this.el.querySelector('[data-items]')!.replaceChildren();
    for (const value of this.current!) this.addItem(value);
    // An empty list still offers one blank row to type in, unless `emptyAddLabel` is set;
    // `getValue` leaves its blank value out.
    if (!this.rows.length && !this.schema.emptyAddLabel) this.addItem();
  }

  private values(): unknown[] {
    return this.rows.map(({ options }) => options.editor.getValue());
  }

  private addItem(value?: unknown): Editor {
    const { schema } = this;
    // The item's editor works with the list's schema, less two things: the validators, which
    // `validate` applies to each row itself, and the default, which is meant for the whole list
    // and not for each new row.
    const editor = new (editorClass(schema.itemType))({
      schema: { ...schema, validators: [], defaultValue: undefined },
      key: this.options.key,
      form: this.options.form,
      model: this.model,
      value,
    });
    editor.el.setAttribute('aria-label', t(schema.title ?? this.options.key ?? ''));
    // This has to be worked out before the row is pushed. Without `emptyAddLabel`, the first row
    // sees a length of 0 and gets no delete button, while the second sees 1 and gets one.
    const isRemovable = Boolean(schema.emptyAddLabel) || this.rows.length > 0;
    const needsInfo = isCondition(value) || schema.itemType === 'RuleConditionsSelect';
    const row = new ListRow({ editor, isRemovable, needsInfo });
    this.listenTo(editor, 'change', () => this.change(this.values()));
    this.listenTo(row, 'remove', this.removeRow);
    this.rows.push(row);
    // The row is an `li` itself, so it replaces this placeholder instead of being nested in it.
    const place = document.createElement('li');
    this.el.querySelector('[data-items]')!.append(place);
    this.addRegion(row.cid, { el: place, replaceElement: true });
    this.showChildView(row.cid, row);
    return editor;
  }

  private removeRow(row: ListRow): void {
    const index = this.rows.indexOf(row);
    this.rows.splice(index, 1);
    // The region is fetched before it is removed, because its element has to be taken out of the
    // list afterwards.
    const place = this.getRegion(row.cid);
    this.removeRegion(row.cid);
    place.el.remove();
    // The focus goes to the row that moved up, or to the new last one: of three rows, removing
    // index 1 focuses index 1 again, and removing index 2 gives min(2, 1) = 1. With no row left
    // the index is -1, which finds nothing, and the add button gets the focus.
    const neighbour = this.rows[Math.min(index, this.rows.length - 1)];
    if (neighbour) neighbour.options.editor.focus();
    else this.el.querySelector<HTMLElement>('.addButtonWrapper button')?.focus();
    this.change(this.values());
  }
}

registerEditor('List', ListEditor);
// Messages are translated everywhere, so both names mean the same.
registerEditor('i18nList', ListEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    List: ListSchema;
    i18nList: ListSchema;
  }
}
