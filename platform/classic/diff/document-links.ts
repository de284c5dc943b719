/*
 * Keeps the ties between a document and the syntheses that cite it, and lists who has read it. A
 * tie is stored on the synthesis, in its `cited` list, so adding or deleting one changes the
 * synthesis and not the document of the request, then answers with the titles that now cite that
 * document. The readers come as a table inside a form that carries the document's id.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { readingsOf } from '../../data/readings';
import { refuse } from '../pieces/answers';
import { hiddenFields } from '../pieces/form';
import { dateTime } from '../pieces/page';
import { status, table } from '../pieces/table';
import { about, changing, DOCUMENTS } from './document-access';

/* A document's ties to syntheses and to its readers. */

const link = (isLinked: boolean) =>
  changing(({ id }, call) => {
    const synthesis = call.table(DOCUMENTS).get(call.asked.text('syntId'));
    // An unknown `syntId` gives undefined here, which fails the same test as a document of another
    // type, so both get the refusal and nothing is changed.
    if (synthesis?.docType !== 'synthesis' || !call.may('editor'))
      return refuse(
        call,
        words('This synthesis can’t be changed.', 'Cette synthèse ne peut pas être modifiée.'),
      );
    // The id is taken out before it may be put back, so a second addition makes no duplicate but
    // moves it to the end: with ['a', 'b'] and id 'a', adding gives ['b', 'a'] and deleting gives
    // ['b'].
    synthesis.cited = [...synthesis.cited.filter((other) => other !== id), ...(isLinked ? [id] : [])];
    // Looked up after the assignment, because the answer is to show the ties as they stand after
    // the change. It takes in whatever document cites this one, without a test of its type.
    const holders = call.table(DOCUMENTS).filter(({ cited }) => cited.includes(id));
    return {
      html: html`<ul>
        ${holders.map(({ title }) => html`<li>${title}</li>`)}
      </ul>`,
    };
  }, 'artId');

function readers(document: CapturedDocument, call: Call) {
  if (!call.may('admin'))
    return refuse(
      call,
      words('Only administrators see the readers.', 'Seuls les administrateurs voient les lecteurs.'),
    );
  // Spreading makes an array of [user id, reading] pairs, which the cells below take apart. The
  // latest reading comes first.
  const readings = [...readingsOf(document, call.table('users').all())].toSorted(
    ([, one], [, other]) => other.date - one.date,
  );
  const list = table(
    readings,
    [
      { title: call.say(words('Reader', 'Lecteur')), cell: ([id]) => call.table('users').get(id)?.name },
      { title: call.say(words('Date', 'Date')), cell: ([, { date }]) => dateTime(call, date) },
      {
        title: call.say(words('Reading', 'Lecture')),
        cell: ([, { isLong }]) =>
          isLong
            ? status(call.say(words('Read', 'Lu')), 'good')
            : status(call.say(words('Skimmed', 'Parcouru'))),
      },
    ],
    call.say(words('Nobody has read it yet.', 'Personne ne l’a encore lu.')),
  );
  return {
    html: html`<form id="who_read_doc_form">${hiddenFields({ articleId: document.id })}${list}</form>`,
  };
}

export default {
  addSynthesis: link(true),
  deleteSynthesis: link(false),
  who_read: about(readers, 'articleId'),
  diff_who_read: about(readers, 'articleId'),
} satisfies ClassicModule;
