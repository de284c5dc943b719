import { File } from 'node:buffer';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { blankAttachment } from '../../data/attachments';
import type { CapturedDocument } from '../../data/captured';
import { refuse } from '../pieces/answers';
import { label } from '../pieces/labels';
import { changing } from './document-access';
import { attachedFiles, filesOf } from './document-pieces';

function filesAnswer(call: Call, document: CapturedDocument): ClassicAnswer {
  const files = filesOf(call, document);
  return {
    html: html`${label(call, 'diff_joined').replace('%s', String(files.length))}`,
    YUIParam: {
      attachments: attachedFiles(call, document),
      has_main_doc: files.some(({ isMain }) => isMain),
      nb_joined_files: files.length,
    },
  };
}

const setMain = (isMain: boolean) =>
  changing((document, call) => {
    const files = filesOf(call, document);
    const chosen = files.find(({ id }) => id === call.asked.text('attach_id'));
    if (!chosen) return refuse(call, words('This file no longer exists.', 'Ce fichier n’existe plus.'));
    for (const file of isMain ? files : [chosen]) file.isMain = isMain && file === chosen;
    return filesAnswer(call, document);
  }, 'doc_id');

export default {
  setMainDocument: setMain(true),
  unsetMainDocument: setMain(false),

  /** A file that is sent, or with `f_html_dl` the document itself as a PDF. */
  join_file: changing(async (document, call) => {
    const { file } = call.body;
    const joined = { ...blankAttachment(), article: document.id };
    if (call.asked.number('f_html_dl')) {
      const pdf = { fileName: `document-${document.id}.pdf`, mimeType: 'application/pdf', size: 84_000 };
      call.table('attachments').add({ ...joined, ...pdf });
    } else if (file instanceof File && file.size) {
      const { name: fileName, type, size } = file;
      const mimeType = type || 'application/octet-stream';
      call
        .table('attachments')
        .add({ ...joined, fileName, mimeType, size, content: await file.arrayBuffer() });
    } else return refuse(call, words('This file is empty.', 'Ce fichier est vide.'));
    return filesAnswer(call, document);
  }),
} satisfies ClassicModule;
