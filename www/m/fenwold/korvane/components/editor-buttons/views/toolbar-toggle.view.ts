/*
 * Two buttons share one handler, and the one that fits the editor's state is shown. The editor
 * holds that state: this view sets it when drawn, flips it on a click, and reads it back to
 * refresh the buttons and to store the preference.
 */
import App from '@/app';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { ask } from '@/lib/server';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import { iconButton } from '@/ui/core/icon-button';
import EditorControlView from '@/fenwold/korvane/components/editor-buttons/editor-control';

const PREFERENCE = 'showEditorOptions';

function remember(isShown: boolean): void {
  const { documentViewer } = App.qivConfig;
  // The copy keeps the other viewer settings; spreading undefined adds nothing, so missing
  // settings do no harm. The page's configuration changes at once, without waiting for the server.
  App.qivConfig.documentViewer = { ...(documentViewer as object | undefined), [PREFERENCE]: isShown };
  const data = { mod: 'users', action: 'setPreference', prefName: PREFERENCE, prefValue: String(isShown) };
  // Nothing is lost if it fails but a habit.
  ask(getDynamicQivUrl('ajax.php'), { method: 'POST', data, isUnread: true }).catch(console.warn);
}

/** Shows and hides the editor's second row of tools. A summary's editor always has it. */
export default class ToolbarToggleView extends EditorControlView {
  className() {
    const classes = 'editor_buttons editor_toolbar_buttons editor_toolbar_toggle_button';
    return this.options.type === 'summary' ? `${classes} hide` : classes;
  }

  events() {
    // Whoever presses it by mouse or finger writes on in the text.
    return { mousedown: (event: Event) => event.preventDefault() };
  }

  template() {
    const button = (name: string, icon: string, label: string) =>
      iconButton(icon, label, { 'mdc-icon-button': true, 'data-ui-name': name, 'on-click': 'onToggle' });
    return html`${button('on', 'icon-chevron-down', t('korvane:editor-buttons.more-tools'))}
    ${button('off', 'icon-chevron-up', t('korvane:editor-buttons.fewer-tools'))}`;
  }

  onRender() {
    const { editor } = this.options;
    // An editor of another type than "text" starts with the tools shown, whatever was stored. For
    // a text, a missing preference means hidden.
    editor.toggleAdvancedMode(
      editor.type !== 'text' || Boolean(getQivConfigValue('documentViewer', PREFERENCE)),
    );
    this.refresh();
  }

  onToggle() {
    const { editor } = this.options;
    // Read before the refresh, because hiding the focused button would lose the focus that is to
    // pass to its counterpart.
    const isFocused = this.el.contains(document.activeElement);
    editor.toggleAdvancedMode();
    this.refresh();
    if (isFocused) this.$('button:not([hidden])').trigger('focus');
    // Asked after the toggle, so the new state is stored: opening the row stores true.
    remember(editor.advancedToolbarIsDisplayed());
  }

  private refresh(): void {
    const isShown = this.options.editor.advancedToolbarIsDisplayed();
    this.$('[data-ui-name="on"]').prop('hidden', isShown);
    this.$('[data-ui-name="off"]').prop('hidden', !isShown);
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'documentViewer.showEditorOptions': boolean;
  }
}
