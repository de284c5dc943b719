/*
 * Provides four tools and the four commands behind them. The cleaning tools run their commands
 * directly, while the paste tools open a dialog that later runs `mcePasteText` or `mcePasteWord`
 * with its input. Those two turn the input into markup and insert it; the other two leave the work
 * to a callback of the host.
 */
import type { EditorInstance } from '@classic/editor-plugins/editor-instance';
import { toolLook, type EditorPlugin } from '@classic/editor-plugins/plugin';
import { showPasteTextDialog, showPasteWordDialog } from './paste-dialogs';
import { plainTextAsMarkup, withoutOfficeMarkup } from './pasted';

/**
 * What the dialog hands to `mcePasteText`. In spite of its name, `html` is plain text, which
 * `plainTextAsMarkup` escapes.
 */
export interface PastedText {
  html: string;
  linebreaks: boolean;
}

function runCleaner(editor: EditorInstance, revertToPlainText: boolean): void {
  editor.setContent(editor.getContent());
  // The flag tells the host which way to go. Any answer but exactly `true` leaves the toolbar as
  // it is.
  if (editor.execCallback('text_cleaner_function', editor, revertToPlainText) === true)
    editor.jodit.e.fire('updateToolbar');
}

/** Has the host clean the text or bring the original back, and pastes without the formatting of elsewhere. */
export const TextCleanerPlugin = {
  name: 'textcleaner',
  getInfo: () => ({ longname: 'Text cleaner button', version: '0.0.2' }),

  controls(editor) {
    const tool = (icon: string, tooltip: string, run: () => void) => ({
      ...toolLook(icon, tooltip),
      exec: () => run(),
    });
    const { texts } = editor;
    return {
      textcleaner: tool('icon-wand', texts.clean_text_desc, () => editor.execCommand('mceTextCleaner')),
      plaintextrevert: tool('icon-restore', texts.plain_text_revert_desc, () =>
        editor.execCommand('mcePlainTextRevert'),
      ),
      pastetext: tool('icon-clipboard-text', texts.paste_text_desc, () => showPasteTextDialog(editor)),
      pasteword: tool('icon-file-text', texts.paste_word_desc, () => showPasteWordDialog(editor)),
    };
  },

  init(editor) {
    const add = <Value>(command: string, run: (value: Value) => void) =>
      editor.jodit.registerCommand(command, (_command: string, _showUi: unknown, value: unknown) => {
        // This cast checks nothing: whoever runs the command must pass the type that its `run`
        // declares.
        run(value as Value);
        // The browser knows no such command.
        return false;
      });
    add('mceTextCleaner', () => runCleaner(editor, false));
    add('mcePlainTextRevert', () => runCleaner(editor, true));
    add('mcePasteText', ({ html, linebreaks }: PastedText) =>
      editor.insertContent(plainTextAsMarkup(html, linebreaks)),
    );
    add('mcePasteWord', (markup: string) => editor.insertContent(withoutOfficeMarkup(markup)));
  },
} satisfies EditorPlugin & { getInfo(): object };
