/*
 * Handles what people do with indexed documents: list the commented ones, capture, refuse, mark as
 * read and choose the section to capture into. A docid leads through `entryOf` to an index entry,
 * and `keptOf` tells whether its document is kept. Capturing takes a new document or brings back
 * one that was taken before. The read marks and the chosen section live in `readingOf`, which the
 * reader's widgets draw from.
 */
import type { Call } from '../../core/call';
import { isoDate } from '../../core/dates';
import { html } from '../../core/html';
import { pictureAddress } from '../../core/picture';
import { textQuery } from '../../core/text-query';
import { words } from '../../core/words';
import { writerOf } from '../../domain/authors';
import { domainOf, record, searchedText } from '../../domain/documents';
import type { ClassicModule } from '../../core/classic-module';
import { commentsOf, entryOf, indexOf, keptOf, readingOf, type IndexEntry } from '../../sources/source-index';
import { take } from '../../sources/take';
import { refuse } from '../pieces/answers';
import { label } from '../pieces/labels';
import { inPeriod } from '../pieces/live-widgets';
import { relevanceShown } from './reader-widgets';

/**
 * Caps the list before paging, so the reported total stops here too: 130 threads count as 100.
 */
const MOST_HITS = 100;

const NO_RIGHT = words(
  'You may not capture documents.',
  'Vous n’avez pas le droit de capitaliser des documents.',
);

function masterDocument(call: Call, entry: IndexEntry, nbcomments: number) {
  const { docid, document } = entry;
  const kept = keptOf(entry);
  // `normalizedRelevance` is what this person sees, `originalRelevance` the weight of the document
  // itself. `rubrique` is the one from the request, not the document's.
  return {
    docid,
    masterid: '0',
    date_article: isoDate(document.timestamp),
    author: writerOf(document),
    server: domainOf(document),
    title: document.title,
    xurl: document.url,
    nbcomments,
    thumbnail: pictureAddress(document.picture) || false,
    text: html`${document.summary}`,
    normalizedRelevance: relevanceShown(call, entry),
    originalRelevance: document.weight,
    rubrique: call.asked.text('rubrique'),
    sourcekey: document.source,
    collected: Boolean(kept),
    id_article: kept?.id,
  };
}

/** What follows a document's text when its comments are captured with it. */
function discussionOf(call: Call, entry: IndexEntry): string {
  const quotes = commentsOf(call, entry).map(
    ({ author, text }) => `<blockquote><b>${html`${author}`.text}</b><br>${text}</blockquote>`,
  );
  const heading = entry.document.lang === 'fr' ? 'Commentaires' : 'Comments';
  // Without comments there is no heading either, and the body stays as it is.
  return quotes.length > 0 ? `<h2>${heading}</h2>${quotes.join('')}` : '';
}

export default {
  /** The documents of some sources that people have commented on. */
  get_talk_message(call) {
    const { asked } = call;
    const ofBouquet = call.table('bouquets').get(asked.text('bouquet'))?.sources ?? [];
    const matches = textQuery(asked.texts('query')[0] ?? '');
    const isInPeriod = inPeriod(call, asked.texts('age_restrict')[0] ?? '');
    const byNumber = asked.text('mode') === 'artsSortByNbComments';
    // Comments are fetched once and carried along for the sort and the count. The empty lists go
    // before the sort, as it reads the last comment of each.
    const threads = indexOf(call, [...asked.list('sources'), ...ofBouquet])
      .filter(({ document }) => isInPeriod(document) && matches(searchedText(document, call)))
      .map((entry) => ({ entry, comments: commentsOf(call, entry) }))
      .filter(({ comments }) => comments.length > 0)
      .toSorted(({ comments: one }, { comments: other }) =>
        byNumber ? other.length - one.length : other.at(-1)!.date - one.at(-1)!.date,
      )
      .slice(0, MOST_HITS);
    const offset = asked.number('offset') ?? 0;
    // With an offset of 5 and the default of 5 results, the sixth to the tenth thread are sent.
    const result = threads
      .slice(offset, offset + (asked.number('nbresults') ?? 5))
      .map(({ entry, comments }) => masterDocument(call, entry, comments.length));
    return { YUIParam: { result, totalhits: threads.length, nbMaxResults: MOST_HITS, error: '' } };
  },

  /** A document that is kept already only gets the new relevance. */
  update_url_stick(call) {
    if (!call.may('editor')) return refuse(call, NO_RIGHT);
    const { asked } = call;
    const section = call.table('rubriques').get(asked.text('id_rubrique'));
    if (!section) return { respType: 'error', YUIParam: { error: label(call, 'id_rubrique_missing') } };
    const entry = entryOf(call, asked.text('docid'));
    const values = { rubriques: [section.id] };
    const isNew = !entry.taken;
    const document = entry.taken ?? take(call, entry.document.id, values);
    // Taken earlier but not kept now: it gets the asked section and a new status. One that is kept
    // stays in its section.
    if (!isNew && !keptOf(entry)) {
      Object.assign(document, values, { status: 'prop' });
      record(call, `capitalized-documents/${document.id}`, { action: 'capitalize' });
    }
    const relevance = asked.number('relevance') ?? 0;
    // Other values, and the 0 for a missing one, leave an earlier vote in place.
    if (relevance >= 1 && relevance <= 3) document.votes = { ...document.votes, [call.user.id]: relevance };
    // Only on the first capture, so that a second one doesn't append the comments again.
    if (isNew && asked.flag('get_comments')) document.body += discussionOf(call, entry);
    // A blog's comments can't be told from its other text without help.
    const source = call.table('sources').get(document.source);
    const needsHelp =
      isNew && asked.flag('get_comments') && source?.mode === 'blog' && !source.x_options.Descriptor;
    // Even with `missing_info` the document is captured, and its id goes along. Once
    // `create_talk_source` has set the descriptor, the source no longer needs help.
    return { respType: needsHelp ? 'missing_info' : 'OK', YUIParam: { id_art: document.id } };
  },

  delete_url_stick(call) {
    if (!call.may('editor')) return refuse(call, NO_RIGHT);
    const kept = keptOf(entryOf(call, call.asked.text('docid')));
    if (kept?.status === 'publie')
      return refuse(
        call,
        words(
          'A published document can’t be refused here.',
          'Un document publié ne peut pas être refusé ici.',
        ),
      );
    // The document stays and just changes status. One that isn't kept passes without an error.
    if (kept) kept.status = 'refuse';
    return {};
  },

  create_talk_source(call) {
    if (!call.may('editor')) return refuse(call, NO_RIGHT);
    const descriptor = call.asked.texts('descriptor')[0]?.trim();
    if (!descriptor)
      return refuse(
        call,
        words('Say where the comments are.', 'Indiquez où sont les commentaires.'),
        'descriptor',
      );
    call.find('sources', call.asked.text('sourcekey')).x_options.Descriptor = descriptor;
    return {};
  },

  update_url_read(call) {
    // The widget looks a docid up in this set to mark it read; adding it twice changes nothing.
    readingOf(call).read.add(call.asked.text('crc32_url'));
    return {};
  },

  set_reader_section(call) {
    // `sectionOf` tries this one before the sections of the source's documents.
    readingOf(call).section = call.find('rubriques', call.asked.text('id_rubrique')).id;
    return {};
  },
} satisfies ClassicModule;
