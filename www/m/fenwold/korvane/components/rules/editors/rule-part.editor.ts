import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { RuleConfigItem } from '@/corvex/models/rule-config.model';
import type Editor from '@/ui/form/editor';
import SelectEditor from '@/ui/form/editors/select.editor';
import TextEditor from '@/ui/form/editors/text.editor';
import NestedEditor from '@/ui/form/nested-editor';
import type { FieldError } from '@/ui/form/schema';
import { scaleOf, type Vocabulary } from '@/fenwold/korvane/components/rules/rule-texts';
import SharepointFolders from './sharepoint-folders.editor';

type Labels = Record<string, string>;

/** By their labels, whatever the case; a record would put keys that are numbers first. */
export function sortOptions(labels: Labels): { value: string; label: string }[] {
  return Object.entries(labels)
    .map(([value, label]) => ({ value, label }))
    .toSorted((one, other) => one.label.localeCompare(other.label, undefined, { sensitivity: 'accent' }));
}

export const namesOf = (vocabulary: Vocabulary): Labels =>
  Object.fromEntries(Object.entries(vocabulary).map(([key, { name }]) => [key, name]));

/** The fields of a row have no labels in sight. */
export const named = (key: string) => ({ editorAttrs: { 'aria-label': t(key) } });

export const choiceField = (key: string, options: Labels | ReturnType<typeof sortOptions>, value: unknown) =>
  new SelectEditor({ schema: { ...named(key), options }, value });

/** Nothing where a text is entered. */
export const choicesOf = ({ type, options = {} }: RuleConfigItem['parameters']) =>
  type === 'select' || Object.keys(options).length > 0 ? sortOptions(options) : scaleOf(type);

/** A choice where the vocabulary or a scale offers one, else a text. */
export function valueField(parameters: RuleConfigItem['parameters'], value: unknown): Editor {
  const key = 'korvane:rules.field-value';
  const choices = choicesOf(parameters);
  if (choices) return choiceField(key, choices, value);
  return parameters.type === 'sharepoint_export'
    ? new SharepointFolders({ value })
    : new TextEditor({ schema: named(key), value });
}

/** The base of the editors of one condition or action: a row of fields, where a choice decides which ones follow it. */
export default abstract class RulePartEditor<V, S extends object> extends NestedEditor<V, S> {
  declare subFields: Editor[];

  preinitialize() {
    this.subFields = [];
  }

  className() {
    return 'row rule-part';
  }

  attributes() {
    return { role: 'group' };
  }

  template() {
    return html`<div class="rule-part__fields"></div>
      <span class="rule-part__info js-infoButtonWrapper"></span>`;
  }

  validate(): FieldError | undefined {
    return this.subFields.map((field) => field.validate()).find(Boolean);
  }

  /** The field at a place of the row, for the present value; none after the last. */
  protected abstract createField(index: number): Editor | undefined;

  /** Takes the user's change of the field at a place. */
  protected abstract updateValue(index: number): void;

  protected showValue(): void {
    this.updateRender();
  }

  /** Builds the fields from a place on. Those before it stay, and so does the focus. */
  protected updateRender(from = 0): void {
    for (const { cid } of this.subFields.splice(from)) {
      const { el } = this.getRegion(cid);
      this.removeRegion(cid);
      el.remove();
    }
    for (let field; (field = this.createField(this.subFields.length));) {
      const index = this.subFields.push(field) - 1;
      const el = this.el.querySelector('.rule-part__fields')!.appendChild(document.createElement('div'));
      this.addRegion(field.cid, { el });
      this.showChildView(field.cid, field);
      this.listenTo(field, 'change', () => this.updateValue(index));
    }
  }
}
