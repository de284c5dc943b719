import type { ClassicAnswer, ClassicModule } from '../../classic-pages';
import type { Call } from '../../core/call';
import { escapeHtml } from '../../core/web';
import { words } from '../../core/words';
import { blankDocument, type CapturedDocument } from '../../data/captured';

const name = 'capitalized-documents';
const attached = (call: Call) => call.query.text('f_attached_doc[0]');

/** Stands for the page on which a synthesis is written. */
function showSynthesis({ id, title }: CapturedDocument, call: Call): ClassicAnswer {
  const saved = call.say(words('The document has been added to', 'Le document a été ajouté à'));
  return {
    html: `<title>${escapeHtml(title)}</title>
      <body style="font: 1rem/1.5 sans-serif; margin: 2rem">
      <p>${saved}</p><h1 style="font-size: 1.3rem"><a href="/m/#${name}/${id}">${escapeHtml(title)}</a></h1>`,
  };
}

const diff: ClassicModule = {
  a_edit_new(call) {
    call.need('editor');
    const synthesis = call.table(name).add({
      ...blankDocument(call.user),
      docType: 'synthesis',
      title: call.query.text('title'),
      rubriques: call.query.text('rubs').split(':').filter(Boolean),
      cited: [attached(call)],
    });
    return showSynthesis(synthesis, call);
  },

  a_edit_mod(call) {
    call.need('editor');
    const synthesis = call.find(name, call.query.text('id_art'));
    synthesis.cited = [...new Set([...synthesis.cited, attached(call)])];
    return showSynthesis(synthesis, call);
  },

  delete_synthesis_link(call) {
    call.need('editor');
    const [parent, child] = [call.asked.text('id_parent'), call.asked.text('id_child')];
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
