/* What the dissemination's widgets ask for. */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { notFound } from '../../core/refusal';
import { words } from '../../core/words';
import { version, watchedPages } from '../../data/watched-pages';
import { isFiledIn } from '../pieces/live-widgets';
import { refuse } from '../pieces/answers';
import { fieldGroup } from '../pieces/form';

export default {
  // Moves a document into one section, which replaces all those it was filed in. A document in
  // sections 4 and 9 that is moved to 9 first gets a warning and stays unchanged; the same request
  // with `force` leaves it in 9 only.
  moveDocument(call) {
    const { asked } = call;
    if (!call.may('editor'))
      return refuse(call, words('You may not file documents.', 'Vous ne pouvez pas classer de documents.'));
    const document = call.find('capitalized-documents', asked.text('document_id'));
    const { id } = call.find('rubriques', asked.text('section_id'));
    // Refused only if this is its sole section. With others besides, the move still has an effect,
    // as it takes the document out of them.
    if (document.rubriques.length === 1 && document.rubriques[0] === id)
      return refuse(
        call,
        words('The document is in this section already.', 'Le document est déjà dans cette rubrique.'),
      );
    if (document.rubriques.length > 1 && !asked.flag('force')) {
      const warning = words(
        'This document is filed in several sections. It will leave all the others.',
        'Ce document est classé dans plusieurs rubriques. Il quittera toutes les autres.',
      );
      return { respType: 'warning', YUIParam: { warning: call.say(warning) } };
    }
    call.change('capitalized-documents', document, { rubriques: [id] });
    // Asked after the change, because the list should drop the document only if its new section
    // lies outside what the list shows.
    const stays = isFiledIn(call, document, asked.list('selected_sections'), asked.flag('subsections'));
    return { YUIParam: { remove: !stays } };
  },

  // Offers the shown documents or all that were found, each as one value of ids with commas
  // between them. The comparison with `shown` is by identity, so the shown ones are ticked at
  // first.
  ag_export_myspace(call) {
    const [shown, all] = [call.asked.list('f_doc'), call.asked.list('listDocId')];
    if (shown.length === 0)
      return refuse(call, words('There is no document to export.', 'Il n’y a aucun document à exporter.'));
    const choice = (ids: string[], text: string) =>
      html`<label class="radio"
        ><input type="radio" name="f_doc" value="${ids.join(',')}" ${ids === shown && html`checked`} />${text}
        (${ids.length})</label
      >`;
    return {
      html: html`<form name="global" class="tabViewInDialog" method="GET" action="/mod/diff/xml/xexport.php">
        ${fieldGroup(call.say(words('Into a Word file', 'Dans un fichier Word')), [
          choice(shown, call.say(words('The documents shown', 'Les documents affichés'))),
          choice(all, call.say(words('All the documents found', 'Tous les documents trouvés'))),
        ])}
      </form>`,
    };
  },

  getPageDiff({ asked, world }) {
    const page = watchedPages(world).find(({ id }) => id === asked.text('source_id'));
    if (!page) throw notFound();
    // The number of a capture follows the first dash of its key. A key with no dash gives NaN,
    // which isn't above 0, so it yields `false` like a capture 0. The answer keeps one entry for
    // each key, in the same order: captures 3 and 0 give a version and `false`.
    const captures = asked.list('history_keys').map((key) => Number(key.split('-')[1]));
    return {
      YUIParam: {
        'QIV:X_XHTML': version(page),
        HISTORY_CONTENT: captures.map((capture) => capture > 0 && version(page, capture)),
      },
    };
  },
} satisfies ClassicModule;
