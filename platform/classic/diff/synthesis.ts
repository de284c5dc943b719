/*
 * Creates syntheses, which are documents that cite others, and adds or removes those citations.
 * The links are ids in the "cited" list of a document. Creating and extending both take the
 * document to attach from the query and answer with the address of the edit window.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { blankDocument, type CapturedDocument } from '../../data/captured';
import { DOCUMENT_STATUSES } from '../../data/types';
import { typed } from './document-access';
import { windowOf } from './document-window';
import { createFromSource } from './creation';

const name = 'capitalized-documents';
const attached = (call: Call) => call.query.text('f_attached_doc');

/** A synthesis is written in a window of its own. */
const showSynthesis = ({ id }: CapturedDocument): ClassicAnswer => ({ page: `${windowOf(id)}&view=edit` });

const diff: ClassicModule = {
  a_edit_new(call) {
    if (call.asked.text('type') === 'int') return createFromSource(call);
    call.need('editor');
    // An unknown or missing status becomes 'prepa'. Sections come joined by colons: '3:5' gives
    // ['3', '5'], and an empty text gives none, as the filter drops the empty piece.
    const synthesis = call.table(name).add({
      ...blankDocument(call.user),
      docType: 'synthesis',
      title: typed(call, 'title'),
      status: DOCUMENT_STATUSES.find((status) => status === call.query.text('status')) ?? 'prepa',
      rubriques: call.query.text('rubs').split(':').filter(Boolean),
      cited: [attached(call)],
    });
    return showSynthesis(synthesis);
  },

  a_edit_mod(call) {
    call.need('editor');
    const synthesis = call.find(name, call.query.text('id_art'));
    // The Set keeps a document that is attached twice from being cited twice.
    synthesis.cited = [...new Set([...synthesis.cited, attached(call)])];
    return showSynthesis(synthesis);
  },

  delete_synthesis_link(call) {
    call.need('editor');
    const [parent, child] = [call.asked.text('id_parent'), call.asked.text('id_child')];
    // Removes the link in both directions, so it doesn't matter which of the two cites the other.
    // Filtering out an id that isn't there changes nothing.
    for (const [holder, held] of [
      [parent, child],
      [child, parent],
    ] as const) {
      const document = call.find(name, holder);
      document.cited = document.cited.filter((id) => id !== held);
    }
    return {};
  },
};

export default diff;
