import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import EditorControlView from '../editor-control';

/** The text cleaner's two commands, for those who keep the second row of tools shut. */
export default class CleanResetView extends EditorControlView {
  className() {
    return 'editor_buttons editor_toolbar_buttons editor_clean_reset_button';
  }

  template() {
    return html`<button mdc-button on-click="onClean">${t('korvane:editor-buttons.clean')}</button>
      <button mdc-button on-click="onReset">${t('korvane:editor-buttons.reset')}</button>`;
  }

  onAttach() {
    this.options.editor.toggleCleanButtons();
  }

  onClean() {
    this.options.editor.instance?.execCommand('mceTextCleaner');
  }

  onReset() {
    this.options.editor.instance?.execCommand('mcePlainTextRevert');
  }
}
