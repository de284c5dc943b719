/*
 * Draws two buttons that pass commands to the rich editor given in the options. The editor's
 * instance is looked up at each click, and without one the click does nothing.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import EditorControlView from '@/fenwold/korvane/components/editor-buttons/editor-control';

/** The text cleaner's two commands, for those who keep the second row of tools shut. */
export default class CleanResetView extends EditorControlView {
  className() {
    return 'editor_buttons editor_toolbar_buttons editor_clean_reset_button';
  }

  template() {
    const button = (action: string, icon: string, label: string) =>
      html`<button mdc-button on-click="${action}" title="${label}" aria-label="${label}">
        <i class="${icon}" aria-hidden="true"></i><span class="editor_buttons__label">${label}</span>
      </button>`;
    return html`${button('onClean', 'icon-wand', t('korvane:editor-buttons.clean'))}
    ${button('onReset', 'icon-restore', t('korvane:editor-buttons.reset'))}`;
  }

  /**
   * This waits until the buttons are attached to the page; the editor, not this view, decides on
   * their state.
   */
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
