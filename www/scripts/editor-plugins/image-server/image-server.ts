import { toolLook, type EditorPlugin } from '@classic/editor-plugins/plugin';
import { ImageDialog } from './image-dialog';

const NAME = 'imageqivserver';

/** Inserts and edits pictures, which the platform stores first. */
export const imageServerPlugin: EditorPlugin = {
  name: NAME,

  controls: (editor) => ({
    [NAME]: {
      ...toolLook('icon-photo', editor.texts.desc),
      exec: () => void new ImageDialog(editor).open(),
    },
  }),

  init(editor) {
    if (!editor.settings.rows.some((row) => row.includes(NAME))) return;
    const edit = (picture: HTMLImageElement) => {
      // Its small menu would lie over the dialog's buttons.
      editor.jodit.e.fire('hidePopup');
      void new ImageDialog(editor, picture).open();
    };
    editor.jodit.e.on('openImageProperties', edit);
    editor.getDoc().addEventListener('dblclick', ({ target }) => {
      const picture = (target as Element).closest('img');
      if (picture) edit(picture);
    });
  },
};
