import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import CropEditorDialog, { type CropEditorOptions } from './crop-editor-dialog.view';

/** Lets the user crop a stored picture; `onCropped` runs once the server has its new form. */
export default function openCropEditor(options: CropEditorOptions, onCropped: () => void): void {
  const dialog = new CropEditorDialog(options);
  dialog.on('success', () => {
    dialog.close();
    onCropped();
  });
  DialogManager().addDialog(dialog);
  dialog.open();
}
