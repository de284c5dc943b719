/*
 * Shows a section for each chosen custom field of a widget and stores what was changed there.
 * `reInitData` turns a selection into sections and may be called again whenever the choice
 * changes; sections made earlier are reused. On submit the sections are validated and read, the
 * widget is refreshed, `mayReplace` is consulted about changed figures, and contents and display
 * settings go to the store together. The first selection is kept as the base that tells which
 * fields were added or removed. A successful save ends in "dialog:close".
 */
import type Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { abandonFrom, sendFrom } from '@/ui/core/dialog-life';
import { noteInput } from '@/ui/core/input-guard';
import { mayReplace } from '@/ui/core/may-replace';
import { notePlace, TAKEN_BACK } from '@/ui/core/refusals';
import '@/ui/form/editors/list.editor';
import '@/ui/form/object.editor';
import '@/ui/form/editors/rich-text.editor';
import Form, { type Schema, type Values } from '@/ui/form/form.view';
import {
  FIELD_KINDS,
  freeText,
  isWrittenDate,
  MAGNITUDE_NAMES,
  shownFields,
  type ByField,
  type CustomFieldsAttributes,
  type FieldContent,
  type FieldDisplay,
  type FieldKind,
  type FieldValue,
} from './custom-fields';

/** The fields whose values the form shows, by kind. */
export type FieldSelection = Partial<Record<FieldKind, string[]>>;

/**
 * `kind` and `index` together identify a field. `content` and `display` are missing for a field
 * that has no value or display setting yet.
 */
interface SectionOptions {
  kind: FieldKind;
  index: string;
  label: string;
  content?: FieldContent;
  display?: FieldDisplay;
}

const text = (name: string) => `main:entity.customfields.form.${name}`;
/**
 * The keys are the formats as they are stored, the values the last part of their translation key:
 * 'MM/YYYY' is labelled by `formats.month`.
 */
const DATE_FORMATS = { 'DD/MM/YYYY': 'day', 'MM/YYYY': 'month', YYYY: 'year' };

/**
 * The second argument holds the values beside this one, so the date is checked against the format
 * chosen in the same row. Null means no error.
 */
const isDate = (val: unknown, { format = '' }: Values) =>
  isWrittenDate({ val: String(val), format: String(format) })
    ? null
    : { type: 'date', message: text('noDate') };

/** What can be said of one value, by the kind of its field. */
function valueSchema(kind: FieldKind): Schema {
  if (kind === 'date') {
    const options = Object.fromEntries(
      Object.entries(DATE_FORMATS).map(([format, name]) => [format, t(text(`formats.${name}`))]),
    );
    return {
      format: { type: 'Select', title: text('format'), options, defaultValue: 'DD/MM/YYYY' },
      val: { title: text('date'), validators: ['required', isDate] },
      desc: { title: text('caption') },
    };
  }
  // Pairs of stored name and translated label, which become the options after the empty one for no
  // magnitude.
  const names = MAGNITUDE_NAMES.map((name) => [name, t(`main:entity.customfields.multis.${name}`)]);
  return {
    val: { type: 'Number', title: text('value'), validators: ['required'] },
    multi: { type: 'Select', title: text('multi'), options: { '': '–', ...Object.fromEntries(names) } },
    desc: { title: text('caption') },
  };
}

/** The values of one field, and how they are shown. */
class FieldSection extends Form<SectionOptions> {
  tagName() {
    return 'div';
  }

  className() {
    return 'customfields-config__section';
  }

  /**
   * Free text has just its one editor. The other kinds have a list of rows, whose shape
   * `valueSchema` gives, with a caption and a display mode for the list as a whole.
   */
  schema(): Schema {
    const { kind } = this.options;
    if (kind === 'customText') return { data: { type: 'RichText', noLabel: true } };
    return {
      data: {
        type: 'List',
        noLabel: true,
        itemType: 'Object',
        emptyAddLabel: true,
        subSchema: valueSchema(kind),
      },
      desc: { title: text('description') },
      displayMode: {
        type: 'Select',
        title: text('displayMode'),
        options: { '': t(text('automatic')), bar: t(text('bar')), multichips: t(text('multichips')) },
      },
    };
  }

  data(): Values {
    const { kind, content, display } = this.options;
    // A field without content starts with one empty row to fill in. A stored empty list stays
    // empty, as `??` replaces only null and undefined.
    const data = kind === 'customText' ? freeText(content) : (content?.data ?? [{}]);
    return { desc: content?.desc, displayMode: display?.displayMode ?? '', data };
  }

  fieldsets() {
    return [{ legend: this.options.label, fields: Object.keys(this.fields) }];
  }

  onRender() {
    this.toggleOptions();
  }

  onChange() {
    this.toggleOptions();
  }

  /** One value alone says what it is by its caption. */
  private toggleOptions(): void {
    // Free text has neither of the two fields, and the length of its value would count characters
    // instead of rows.
    if (this.options.kind === 'customText') return;
    // With no row or one row both options are hidden; from the second row on they are shown. This
    // runs after rendering and after each change, so adding or removing a row updates them.
    const isSeveral = (this.getValue('data') as FieldValue[]).length > 1;
    for (const name of ['desc', 'displayMode']) this.toggleField(name, isSeveral);
  }
}

/** The form of the chosen fields, with its own buttons. Triggers "dialog:close" when it is done. */
export default class MainForm extends View<object, Widget<CustomFieldsAttributes>> {
  /**
   * The sections of the fields chosen now. Validation, change detection and saving look at these,
   * not at the hidden ones in `made`.
   */
  declare private sections: FieldSection[];
  /** Those of fields that are no longer chosen, too: whoever chooses one again finds what he typed. */
  declare private made: Set<FieldSection>;
  /** The fields that were shown when it opened. */
  declare private opening?: FieldSelection;

  preinitialize() {
    this.sections = [];
    this.made = new Set();
  }

  className() {
    return 'customfields-config__form';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`<div class="customfields-config__sections"></div>
      <div class="customfields-config__empty">
        <span class="icon icon-plus" aria-hidden="true"></span>
        <p>${t('main:entity.customfields.emptyForm')}</p>
      </div>
      <footer class="mdc-dialog__actions">
        <button zelk-btn flat label="${t('main:dialog.cancel')}" on-click="onCancel"></button>
        <button
          type="submit"
          zelk-btn
          color="primary"
          label="${t('main:widget-content.save')}"
          on-click="onSubmit"
        ></button>
      </footer>`;
  }

  /** Shows the sections of these fields. */
  reInitData(selection: FieldSelection): void {
    // This must stand before `opening` is set: the first call merely fills the form, while each
    // later one counts as input.
    if (this.opening) noteInput(this.el);
    // A deep copy, so that the caller may go on changing its selection without moving the base of
    // the comparison. Later calls leave it as it is.
    this.opening ??= structuredClone(selection);
    const { data = {}, metadata, show } = this.model.get('data') ?? {};
    // Flattens the selection in the order of FIELD_KINDS: `{ date: ['1', '4'] }` becomes the pairs
    // date/1 and date/4.
    const chosen = FIELD_KINDS.flatMap((kind) => (selection[kind] ?? []).map((index) => ({ kind, index })));
    this.sections = chosen.map(({ kind, index }) => {
      // Both parts are compared, since two kinds may use the same index. A reused section keeps
      // the options it was made with, so its `content` is still the value from that time.
      const known = [...this.made].find(({ options: field }) => field.kind === kind && field.index === index);
      const options = {
        kind,
        index,
        label: metadata?.[kind]?.[index]?.label ?? '',
        content: data[kind]?.[index],
        display: show?.show?.[kind]?.[index],
      };
      return known ?? new FieldSection(options);
    });
    const place = this.el.querySelector('.customfields-config__sections')!;
    // Sections no longer chosen are hidden, not destroyed, which keeps their input.
    for (const section of this.made) section.el.classList.toggle('hidden', !this.sections.includes(section));
    for (const section of this.sections) {
      if (this.made.has(section)) continue;
      this.made.add(section);
      const el = document.createElement('div');
      place.append(el);
      // The section's element takes the place of the new div. The `cid` serves as region name
      // because it is unique to each view.
      this.addRegion(section.cid, { el, replaceElement: true });
      this.showChildView(section.cid, section);
    }
    // Appending an element that is already in the document moves it, so this puts the shown
    // sections in the order of the choice without rendering them again.
    place.append(...this.sections.map(({ el }) => el));
    this.el.classList.toggle('customfields-config__form--empty', !this.hasFields());
  }

  focusField(kind: FieldKind, index: string): void {
    this.findSection(kind, index)?.focus();
  }

  hasFields(): boolean {
    return this.sections.length > 0;
  }

  onCancel(): void {
    abandonFrom(this.el, () => this.triggerMethod('dialog:close'));
  }

  /**
   * `filter` validates each shown section, where `some` would stop at the first wrong one and
   * leave the others unmarked. One error is enough to end here, before anything is read or sent.
   */
  onSubmit(): void {
    // The one that is asked last leads to its wrong field: that is to be the first one.
    if (this.sections.toReversed().filter((section) => section.validate()).length > 0) return;
    const { model } = this;
    const finish = (saved: unknown) => {
      ventChannel.trigger(Events.ENTITY_REFRESH_CUSTOMFIELDS, saved);
      this.triggerMethod('dialog:close');
    };
    // With nothing chosen and nothing shown so far there is nothing to send. The listeners still
    // get the refresh event, with the model as it is.
    const showsFields = shownFields(model.get('data') ?? {}).length > 0;
    if (!this.hasFields() && !showsFields) return finish(model);
    // Otherwise the entity would count as changed today.
    if (!this.isChanged()) {
      this.triggerMethod('dialog:close');
      return;
    }
    const tell = notePlace(this.el);
    const typed = this.readSections();
    // Joins two callback requests into one promise: refresh first, then confirm, then save. It is
    // rejected with the store's response, or with TAKEN_BACK if the figures may not be replaced.
    const saving = new Promise((resolve, reject) => {
      const id = model.id!;
      const save = async () => {
        if (!(await this.mayReplaceFigures(typed))) return reject(TAKEN_BACK);
        // The data is put together after the refresh, so that fields not touched here carry their
        // newest values.
        const data = this.getData(typed);
        const error = (_target: unknown, response: unknown) => reject(response);
        mainChannel.request('store:entity:updateCustomFields', { id, model, data, success: resolve, error });
      };
      // All figures are sent, and others may have changed some since the form opened.
      mainChannel.request('store:widget:refresh', {
        id,
        // `save` is asynchronous; without this `catch` an exception in it would leave the outer
        // promise pending for ever.
        success: () => void save().catch(reject),
        error(_widget, response, event) {
          event.preventDefault();
          reject(response);
        },
      });
    });
    // `finish` and the failure handler are two arguments of one `then`, so an error thrown in
    // `finish` is not reported as a failed save.
    void sendFrom(saving, this.el).then(finish, (response) =>
      tell(response, t('main:entity.admin.flash.save-error')),
    );
  }

  /**
   * A different count reveals an added or removed field. If date/1 was exchanged for date/2 the
   * count is equal, but the new field is missing from `opening`. A different order alone is no
   * change.
   */
  private isChanged(): boolean {
    const { opening = {}, sections } = this;
    const isNew = ({ options: { kind, index } }: FieldSection) => !opening[kind]?.includes(index);
    return (
      Object.values(opening).flat().length !== sections.length ||
      sections.some((section) => isNew(section) || Object.keys(section.getChanges()).length > 0)
    );
  }

  private findSection(kind: FieldKind, index: string): FieldSection | undefined {
    return this.sections.find(({ options }) => options.kind === kind && options.index === index);
  }

  /** The fields go with the dialog, which the user may leave before they are sent. */
  private readSections() {
    return this.sections.map((section) => ({
      ...section.options,
      values: section.getValue() as Partial<FieldContent & FieldDisplay>,
      changes: section.getChanges(),
    }));
  }

  /** Others may have changed the same figures since the form opened; the widget has been read anew. */
  private mayReplaceFigures(typed: ReturnType<MainForm['readSections']>): Promise<boolean> {
    const present = this.model.get('data')?.data ?? {};
    // Compares only sections whose values were edited; a new caption or display mode raises no
    // question.
    const changed = typed.filter(({ changes }) => 'data' in changes);
    const collect = (valueOf: (section: (typeof typed)[number]) => unknown) =>
      Object.fromEntries(changed.map((section) => [`${section.kind}/${section.index}`, valueOf(section)]));
    // The three sets share keys such as "date/4": the values the sections were made with, those
    // typed here, and those the refreshed widget holds now.
    return mayReplace(
      collect(({ content }) => content?.data),
      collect(({ values }) => values.data),
      async () => collect(({ kind, index }) => present[kind]?.[index]?.data),
    );
  }

  /**
   * All fields of the entity, with what was changed here. Those that aren't chosen any more keep their values, and are
   * no longer shown.
   */
  private getData(typed: ReturnType<MainForm['readSections']>) {
    const { data = {}, metadata, show = {} } = this.model.get('data') ?? {};
    // Both are copies, so the model's own attributes stay untouched while the save is still under
    // way.
    const contents: ByField<unknown> = structuredClone(data);
    const displays: ByField<FieldDisplay> = structuredClone(show.show ?? {});
    // Starts from the fields shown at the opening, so one that somebody else has made visible
    // since then stays visible.
    for (const kind of FIELD_KINDS)
      for (const index of this.opening?.[kind] ?? [])
        if (!this.findSection(kind, index)) delete displays[kind]?.[index];
    for (const { kind, index, values, changes } of typed) {
      // Somebody has deleted the field meanwhile.
      if (metadata && !metadata[kind]?.[index]) continue;
      const { desc, displayMode } = values;
      // Without a change here the refreshed content stays. An empty caption is left out rather
      // than stored as empty text.
      if ('data' in changes || 'desc' in changes)
        (contents[kind] ??= {})[index] = { data: values.data, ...(desc ? { desc } : {}) };
      // A newly chosen field needs an entry even if its mode was not touched: with the automatic
      // mode it becomes `{ display: true }`.
      if ('displayMode' in changes || !displays[kind]?.[index]?.display)
        (displays[kind] ??= {})[index] = { display: true, ...(displayMode ? { displayMode } : {}) };
    }
    return { data: contents, show: { ...show, show: displays } };
  }
}
