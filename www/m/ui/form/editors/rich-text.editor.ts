/*
 * Edits markup in a rich-text area whose code is loaded on demand. Until it is there, the text
 * stands in a waiting element, while `current`, `isDisabled` and `wantsFocus` keep what was asked
 * of the field; `createArea` then hands this over. From then on `area` holds the live text, so
 * `getValue` asks it first.
 */
import { cleanHtml, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { showMarkup } from '@/ui/core/markup';
import type RichText from '@/ui/rich-text/rich-text';
import NestedEditor from '@/ui/form/nested-editor';
import { registerEditor } from '@/ui/form/registry';

const loadRichText = lazy(() => import('@/ui/rich-text/rich-text'));

const TOOLS = [
  ['format'],
  ['bold', 'italic', 'underline', 'eraser'],
  ['ul', 'ol', 'align'],
  ['link', 'image', 'media'],
  ['undo', 'redo'],
] as const;

interface RichTextSchema {
  /** Offers links, too. */
  addLinkButtons?: boolean;
  /** The tools that are left out. */
  filteredButtons?: readonly (typeof TOOLS)[number][number][];
}

/** A formatted text; its value is markup. Of `editorAttrs` it knows `placeholder`, `rows` and `disabled`. */
export default class RichTextEditor extends NestedEditor<string, RichTextSchema> {
  declare private area?: RichText;
  declare private isDisabled: boolean;
  /** It was asked to take the focus before the editor had come. */
  declare private wantsFocus?: boolean;

  initialize() {
    super.initialize();
    this.isDisabled = Boolean(this.schema.editorAttrs?.disabled);
    // The text has to be saved before the area is destroyed, as `getValue` falls back on `current`
    // afterwards. Clearing `area` also matters: `createArea` gives up while one is set.
    this.on('before:render before:destroy', () => {
      this.current = this.getValue();
      this.area?.destroy();
      this.area = undefined;
    });
  }

  template() {
    // Until the editor has come, the text keeps its place.
    return html`<div class="rich-text-waiting" style="--rows: ${this.rows()}" aria-busy="true"></div>`;
  }

  onRender() {
    this.createArea().catch(console.error);
  }

  getValue(): string {
    return this.area?.getValue() ?? this.current ?? '';
  }

  focus(): void {
    // The wish is kept only while there is no area. `createArea` calls this again once there is
    // one, which clears it.
    this.wantsFocus = !this.area;
    this.area?.focus();
  }

  setDisabled(disabled: boolean): void {
    this.isDisabled = disabled;
    this.area?.setDisabled(disabled);
  }

  protected accept(value: unknown): string {
    return typeof value === 'string' ? value : '';
  }

  protected controls(): HTMLElement[] {
    return [];
  }

  protected showValue(): void {
    // Before the area exists, the first child is the waiting element of the template.
    if (this.area) this.area.setValue(this.current);
    else showMarkup(this.el.firstElementChild!, cleanHtml(this.current));
  }

  private rows(): number {
    // A missing, zero or unreadable number of rows becomes 5.
    return Number(this.schema.editorAttrs?.rows) || 5;
  }

  private async createArea(): Promise<void> {
    const Area = await loadRichText();
    // During loading the field may have been destroyed, or an earlier render may have created the
    // area already; in both cases nothing is left to do.
    if (this.isDestroyed() || this.area) return;
    const { title, addLinkButtons, filteredButtons = [], editorAttrs } = this.schema;
    // A tool is offered unless it is filtered out, and 'link' has to be asked for as well. Groups
    // left empty are dropped: without `addLinkButtons`, filtering 'image' and 'media' removes the
    // whole fourth group.
    const isOffered = (tool: (typeof filteredButtons)[number]) =>
      !filteredButtons.includes(tool) && (tool !== 'link' || Boolean(addLinkButtons));
    const place = document.createElement('div');
    this.el.replaceChildren(place);
    this.area = new Area(place, {
      value: this.current,
      tools: TOOLS.map((group) => group.filter(isOffered)).filter(({ length }) => length > 0),
      label: t(title || 'main:rich-text.text'),
      placeholder: t(String(editorAttrs?.placeholder ?? '')),
      rows: this.rows(),
      disabled: this.isDisabled,
      onChange: (value) => {
        // A report of the text that `current` already holds is not passed on as a change.
        if (value !== this.current) this.change(value);
      },
    });
    if (this.wantsFocus) this.focus();
  }
}

registerEditor('RichText', RichTextEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    RichText: RichTextSchema;
  }
}
