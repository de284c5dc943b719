/*
 * Lays a code editor over a textarea and ties it to a form field: typed text goes out through
 * change, and the field's value comes in through showValue.
 */
import createCodeEditor, { type CodeEditor } from '@/corvex/components/code-editor/code-editor';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import NestedEditor from '@/ui/form/nested-editor';

/** The source of a template, as the editor of a field. */
export default class SourceEditor extends NestedEditor<string> {
  declare private code?: CodeEditor;

  template() {
    return html`<textarea aria-label="${t('korvane:newsletter-wizard.template-source')}"></textarea>`;
  }

  onRender() {
    this.code = this.own(
      createCodeEditor(this.el.querySelector('textarea')!, (text) => this.change(text)),
      'code',
    );
  }

  /**
   * Does nothing as long as onRender hasn't made the code editor. A missing value shows as empty
   * text.
   */
  protected showValue(): void {
    this.code?.setText(this.current ?? '');
  }
}
