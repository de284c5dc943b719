/*
 * Saves or leaves the rich editor through its host, which holds the actual save methods. A save
 * locks both buttons until the host's promise settles.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import EditorControlView from '@/fenwold/korvane/components/editor-buttons/editor-control';

export default class SaveCancelView extends EditorControlView {
  /**
   * Undefined until the first save, which counts as not saving.
   */
  declare private isSaving: boolean;

  events() {
    return { 'click .saveButtonWrapper': 'onSave' };
  }

  template() {
    return html`<button mdc-button on-click="onCancel">${t('main:dialog.cancel')}</button>
      <span class="saveButtonWrapper">
        <button mdc-button class="mdc-button--raised" title="Ctrl+S">
          ${t('korvane:editor-buttons.save')}
        </button>
      </span>`;
  }

  async onSave() {
    const { type, editor } = this.options;
    // The flag also stops a second save that comes by a direct call, which disabled buttons
    // wouldn't.
    if (!type || !editor.instance || this.isSaving) return;
    editor.leaveFullScreen();
    // The pressed button is switched off meanwhile. Whoever writes on does so in the text, not by the page's commands.
    const { activeElement } = document;
    // Focus has to move before the buttons are disabled, since a disabled button can't keep it.
    if (activeElement === document.body || this.el.contains(activeElement)) editor.instance.jodit.focus();
    this.showSaving(true);
    try {
      await editor.host[type === 'summary' ? 'summaryEditorSave' : 'editorSave'](editor.instance);
    } finally {
      // This runs after a failure too, so the user can try again; the error still reaches the
      // caller.
      this.showSaving(false);
    }
  }

  onCancel() {
    const { editor } = this.options;
    editor.leaveFullScreen();
    editor.host.offRichEditor();
  }

  private showSaving(isSaving: boolean): void {
    this.isSaving = isSaving;
    this.$('button').prop('disabled', isSaving);
  }
}
