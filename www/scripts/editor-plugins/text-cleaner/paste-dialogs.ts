/*
 * Asks for text to paste, either plain or from a word processor, and passes it to an editor
 * command. Both dialogs go through one helper, which notes the selection, opens the form, and on
 * confirmation reads, closes, restores and runs the command, in that order. What was pasted leaves
 * here as it came; the command does the cleaning.
 */
import { html, type Html } from '@/lib/html';
import type { EditorInstance } from '@classic/editor-plugins/editor-instance';
import { showPluginDialog } from '@classic/editor-plugins/plugin-dialog';

/** `read` answers what to give to the command, or nothing when nothing was pasted. */
function showPasteDialog(
  editor: EditorInstance,
  command: string,
  title: string,
  content: Html,
  read: (form: HTMLFormElement) => unknown,
): void {
  const restoreSelection = editor.keepSelection();
  function saveContent() {
    // Has to come before `destroy`, which takes the form away.
    const pasted = read(dialog.getForm()!);
    // The dialog holds the focus for as long as it is open.
    dialog.destroy();
    restoreSelection();
    if (pasted) editor.execCommand(command, pasted);
    return true;
  }
  // `saveContent` uses `dialog` above its declaration, which works because it runs on
  // confirmation, after this assignment.
  const dialog = showPluginDialog(editor, { id: command, title, content, confirm: saveContent });
  dialog.getBody().querySelector<HTMLElement>('textarea, [contenteditable]')?.focus();
}

export function showPasteTextDialog(editor: EditorInstance): void {
  const { texts } = editor;
  const content = html`<div class="classic-field">
      <label for="htmlSource">${texts.paste_here}</label>
      <textarea class="form-control" id="htmlSource" name="htmlSource"></textarea>
    </div>
    <label class="checkbox"><input type="checkbox" name="linebreaks" checked />${texts.linebreaks}</label>`;
  showPasteDialog(editor, 'mcePasteText', texts.paste_text_desc, content, (form) => {
    const { value } = form.querySelector('textarea')!;
    // An empty field gives '', so the dialog closes and no command runs.
    return value && { html: value, linebreaks: form.querySelector('input')!.checked };
  });
}

export function showPasteWordDialog(editor: EditorInstance): void {
  const { texts } = editor;
  const content = html`<div class="classic-field" id="iframecontainer">
    <label id="frmData_label">${texts.paste_here}</label>
    <div
      id="frmData"
      class="form-control sourceIframe"
      contenteditable="true"
      role="textbox"
      aria-multiline="true"
      aria-labelledby="frmData_label"
    ></div>
  </div>`;
  showPasteDialog(
    editor,
    'mcePasteWord',
    texts.paste_word_desc,
    content,
    (form) => form.querySelector('#frmData')!.innerHTML,
  );
}
