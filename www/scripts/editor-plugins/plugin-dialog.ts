/*
 * Puts a plug-in's markup into a modal form with a confirm and a cancel button, and binds its life
 * to the editor's: the editor's `beforeDestruct` event destroys the dialog.
 */
import { createQIVDialog, type DialogForm } from '@classic/dialogs/form-dialog';
import { html, type Html } from '@/lib/html';
import type { EditorInstance } from './editor-instance';

interface PluginDialogOptions {
  id: string;
  title: string;
  content: Html;
  confirmLabel?: string;
  /** True closes the dialog. */
  confirm(): boolean | Promise<boolean>;
}

/** A plug-in's form over its editor, which it doesn't outlive. */
export function showPluginDialog(editor: EditorInstance, options: PluginDialogOptions): DialogForm {
  const { texts, jodit } = editor;
  const dialog = createQIVDialog(false, () => options.confirm(), options.id, html`${options.title}`, {
    modal: true,
    content: { html: html`<form class="editor-dialog" novalidate>${options.content}</form>` },
    validateLabel: html`${options.confirmLabel ?? texts.insert}`,
    closeLabel: html`${texts.cancel}`,
  });
  const close = () => dialog.destroy();
  jodit.e.on('beforeDestruct', close);
  // The listener goes when the dialog ends, so that repeated openings don't pile up listeners on
  // one editor; with an editor already destroyed this is skipped.
  dialog.owner.onEnd(() => editor.isDestroyed || jodit.e.off('beforeDestruct', close));
  dialog.initAndShow();
  return dialog;
}
