/*
 * Serves the captured documents: searching, reading, writing, translating and throwing them away.
 * The resource holds the general rules for rights, fields and saving; the endpoint spreads its
 * routes and then sets its own, which win where both have the same key. Writes that go through
 * call.create or call.change meet the write rule, and the saved step then dates the status,
 * records what happened and applies the rules. Contributors without the editor's right can propose
 * documents and correct a few members of them.
 */
import { analyse } from '../domain/analytics';
import { writtenBy } from '../domain/authors';
import { contribute, isContribution, mayEdit } from '../domain/contributions';
import type { Call } from '../core/call';
import { formContext } from '../core/context';
import { choice, json, many, number, text } from '../core/fields';
import { asText, isRecord } from '../core/form';
import { badRequest } from '../core/refusal';
import { resource, type Endpoint } from '../core/resource';
import { webAddress } from '../core/web-address';
import { blankDocument, createCapturedDocuments, type CapturedDocument } from '../data/captured';
import { words } from '../core/words';
import { blankAttachment } from '../data/attachments';
import { DOCUMENT_STATUSES } from '../data/types';
import {
  correctTranslation,
  keepTranslations,
  documentSearch,
  IN_TRASH,
  fromForm,
  record,
  relevanceOf,
  searchDocuments,
  shownMembers,
  textIn,
  throwAway,
} from '../domain/documents';
import { applyRules } from '../rules/runs';
import { duplicateScoreOf, pairsOf } from '../domain/duplicates';

declare module '../core/resource' {
  interface Resources {
    'capitalized-documents': CapturedDocument;
  }
}

const name = 'capitalized-documents';

/** What contributors correct in what they have proposed. Where it belongs and what becomes of it isn't theirs to say. */
const PROPOSED = ['title', 'summary', 'body', 'authorComment'];

/**
 * A single member outside the list refuses the whole correction: a title alone passes, a title
 * with a status doesn't. A body without members passes too.
 */
const isCorrection = (call: Call, document: CapturedDocument, values: unknown) =>
  mayEdit(call, document) &&
  isRecord(values) &&
  Object.keys(values).every((member) => PROPOSED.includes(member));

/**
 * Tells the client which controls to offer. It uses the same tests as the write rule, call.may and
 * mayEdit, so the two should change together.
 */
function permissionsOf(document: CapturedDocument, call: Call) {
  const isEditor = call.may('editor');
  return {
    view: true,
    edit: isEditor,
    correct: mayEdit(call, document),
    editduplicateslave: isEditor,
    comments: { view: true, add: true },
    tags: { view: true, assign: isEditor },
  };
}

/** The syntheses that hold the document; of a synthesis, the documents that it holds. */
const annexesOf = ({ id, docType, cited }: CapturedDocument, { table }: Call) =>
  table(name)
    .filter((other) => (docType === 'synthesis' ? cited.includes(other.id) : other.cited.includes(id)))
    .filter(({ status }) => status !== 'trash')
    .map((annex) => ({ id: annex.id, title: annex.title, summary: annex.summary }));

/** A translated body comes once it has been asked for. */
const translationsOf = (document: CapturedDocument, call: Call) =>
  Object.fromEntries(
    Object.entries(document.translations).map(([language, known]) => [
      language,
      { ...textIn(document, language, call), body: known?.body ?? '' },
    ]),
  );

/**
 * Ids for which call.nested gives nothing are left out of the list.
 */
const hashtagsOf = ({ hashtags }: CapturedDocument, call: Call) =>
  hashtags.map((id) => call.nested('hashtags', id)).filter(Boolean);

/**
 * Annexes are worked out once, for the list and for its count. Members that depend on a query flag
 * are undefined unless the flag is set, which also spares the work of finding them.
 */
function show(document: CapturedDocument, call: Call) {
  const { query, table } = call;
  const annexes = annexesOf(document, call);
  return {
    ...shownMembers(document, call),
    // With a "?", so that what is asked of the page can follow.
    permalink: `${call.request.protocol}://${call.request.host}/m/#${name}/${document.id}?permalink=1`,
    permissions: permissionsOf(document, call),
    translations: translationsOf(document, call),
    relevance: relevanceOf(document),
    hasVotedForRelevance: call.user.id in document.votes,
    annexes,
    nbAnnexes: annexes.length,
    state: query.flag('with_state') ? document.state : undefined,
    hashtags: query.flag('with_tags') ? hashtagsOf(document, call) : undefined,
    tags: query.flag('with_tags') ? document.tags.map((id) => call.nested('tags', id)) : undefined,
    // Not every list can ask for it.
    nbComments: table('comments').filter(({ subject }) => subject === `${name}/${document.id}`).length,
    duplicateScore: query.flag('with_duplicateScore') ? duplicateScoreOf(document.id, call) : undefined,
  };
}

/** Keeps the files that a contribution brings. */
function saveFiles(document: CapturedDocument, { body, table }: Call): void {
  // Attachments that aren't a list count as none, and entries that aren't records are skipped
  // without refusing the rest.
  for (const file of Array.isArray(body.attachments) ? body.attachments : []) {
    if (!isRecord(file)) continue;
    const uploaded = table('attachments').find(({ fileName }) => fileName === asText(file.fileName));
    // An uploaded file that belongs to no document yet is claimed in place, so no second row
    // arises for it.
    if (uploaded && !uploaded.article) {
      Object.assign(uploaded, { article: document.id, isMain: file.isMain === true });
      continue;
    }
    // Whoever lost the answer sends his file once more, with a text that he has corrected.
    const isOwn = uploaded && table(name).get(uploaded.article)?.user === document.user;
    // Reached if the file name is unknown or its row already belongs to a document. The stored row
    // is copied only if the same user wrote that document; for others a blank attachment is filled
    // with just what the request says, so a file name alone doesn't bring in somebody else's file.
    table('attachments').add({
      ...(isOwn ? uploaded : blankAttachment()),
      article: document.id,
      fileName: asText(file.fileName),
      mimeType: asText(file.mimeType),
      isMain: file.isMain === true,
    });
  }
}

function dateStatus(document: CapturedDocument): void {
  // Dates are kept in whole seconds, while Date.now counts milliseconds.
  const now = Math.floor(Date.now() / 1000);
  if (document.status === 'publie') document.datetimePublish = now;
  // The first validation date stays, while the publishing date is set anew each time. Validated at
  // 1000 and published at 2000, a document has 1000 and 2000; published at once at 2000, it has
  // 2000 for both.
  if (document.status === 'publie' || document.status === 'validated') document.datetimeValidation ||= now;
}

const documents = resource(name, {
  type: 'CapitalizedDocument',
  rows: createCapturedDocuments,
  relations: {
    // Files that have a master are left out; only those attached in their own right are listed.
    attachments: ({ id }, call) =>
      call
        .table('attachments')
        .filter(({ article, master }) => article === id && !master)
        .map((file) => call.item('attachments', file)),
    // Only what marks them in the text: whoever wants more reads the entity.
    entities: ({ entities }, { table }) =>
      entities
        .flatMap((id) => table('entities').get(id) ?? [])
        .map(({ id, title, entityType, alias }) => ({
          '@id': `/rest/entities/${id}`,
          '@type': 'Entity',
          title,
          entityType,
          alias,
        })),
  },
  includes: {
    rubriques: 'rubriques',
    // A pair names the document on either side, so the side that isn't this document is the one to
    // show.
    duplicates: (document, call) =>
      pairsOf(document.id, call).map(({ article_master: one, article_duplicate: other }) =>
        call.nested(name, one === document.id ? other : one),
      ),
  },
  show,
  ...documentSearch,
  pageSize: 25,
  // Without the editor's right, an existing document is judged by the members that are to change,
  // and a new one by whether the request is a contribution.
  write: (call, document, values) =>
    call.may('editor') || (document ? isCorrection(call, document, values) : isContribution(call)),
  accepts: {
    title: text({ required: true, max: 1000 }),
    summary: text({ max: 50_000 }),
    body: text({ max: 5_000_000 }),
    url: webAddress(),
    lang: text({ max: 5 }),
    author: text(),
    authorName: text(),
    authorComment: text({ max: 5000 }),
    status: choice(...DOCUMENT_STATUSES),
    state: choice('unprocessed', 'validated', 'discarded'),
    truth: number({ min: -1, max: 4 }),
    timestamp: number(),
    rubriques: many('rubriques'),
    hashtags: many('hashtags'),
    tags: many('tags'),
    metadata: json(),
  },
  blank: ({ user }) => blankDocument(user),
  // "before" is missing for a new document. That is how the files and the "contribute" entry come
  // only once, while later saves are looked at for a change of status.
  saved(document, call, before) {
    // Only the first body is kept: after A was changed to B and then to C, originalBody is still
    // A.
    if (before && before.body !== document.body) document.originalBody ||= before.body;
    if (!before) {
      saveFiles(document, call);
      record(call, `${name}/${document.id}`, { action: 'contribute' });
    } else if (before.status !== document.status) {
      dateStatus(document);
      record(call, `${name}/${document.id}`, { action: 'status', status: document.status });
    }
    // Comes last, so the rules find the document with its files attached and its dates set.
    applyRules(document, call, before);
  },
  actions: {
    'PATCH /:id/hashtags'(call) {
      // Only the hashtags are handed on, so other members of the body change nothing here.
      const document = call.change(name, call.find(name), { hashtags: call.body.hashtags });
      record(call, `${name}/${document.id}`, { action: 'hashtags' });
      return { ...call.item(name, document), hashtags: hashtagsOf(document, call) };
    },
    'PATCH /:id/trash'(call) {
      call.need('editor');
      const document = call.find(name);
      throwAway(document);
      record(call, `${name}/${document.id}`, { action: 'trash' });
      return call.item(name, document);
    },
    'GET /:id/read'(call) {
      const document = call.find(name);
      // Each call counts, also a repeated one by the same reader, and the answer holds the number
      // with this reading included.
      document.reads += 1;
      // The reader may have before him what a newsletter sent: the rest of the answer would replace it.
      return {
        '@id': `/rest/${name}/${document.id}`,
        '@type': 'CapitalizedDocument',
        nbReaders: document.reads,
      };
    },
    'POST /:id/authors'(call) {
      // Users by their ids, others by their names
      const authors = [call.body.authors]
        .flat()
        .map(asText)
        .map(
          (author) =>
            call
              .table('users')
              .all()
              .find(({ id }) => id === author)?.name ?? author,
        );
      // The names end up in one text: an id of a user named X and the unknown word Y give "X, Y".
      // What writtenBy makes of it then passes through call.change like an edit.
      const document = call.find(name);
      return call.item(name, call.change(name, document, writtenBy(document, authors.join(', '))));
    },
    'PATCH /:id/fake-level': (call) =>
      call.item(name, call.change(name, call.find(name), { truth: call.body['fake-level'] })),
  },
});

/**
 * The form variants turn the posted form into a call with fromForm first, so both ways share one
 * search.
 */
const search = (call: Call) => searchDocuments(name, call);
const searchByForm = (call: Call) => search(fromForm(call));

const endpoint: Endpoint = {
  ...documents,
  routes: {
    ...documents.routes,
    'GET /capitalized-documents': search,
    'POST /capitalized-documents': (call) =>
      call.item(name, isContribution(call) ? contribute(call) : call.create(name)),
    'GET /capitalized-documents-analyse': analyse,
    'POST /get-capitalized-documents': searchByForm,
    'POST /get-capitalized-documents-analyse': searchByForm,
    'GET /contexts/CapitalizedDocument': formContext('CapitalizedDocument', {
      title: { type: 'Text', title: words('Title', 'Titre'), required: true },
      summary: { type: 'TextArea', title: words('Summary', 'Résumé') },
      authorComment: { type: 'TextArea', title: words('Your comment', 'Votre commentaire') },
      url: { type: 'Text', title: words('Address', 'Adresse') },
    }),
    /** Whoever comes from a newsletter reads what was sent in it. */
    'GET /capitalized-documents/:id'(call) {
      const document = call.find(name);
      // Without a known sending, or without a text for this document in it, the spread below adds
      // nothing and the document is shown as it is today.
      const sending = call.table('newsletter-histories').get(call.query.text('newsletter_history'));
      // The sent text comes last in the spread and so covers today's members. The spread makes a
      // new object, which leaves the stored document unchanged.
      return call.item(name, { ...document, ...sending?.texts?.[document.id] });
    },
    /** A reader of a translation changes that one. */
    'PATCH /capitalized-documents/:id'(call) {
      const document = call.find(name);
      // A decision about it would end in no list, and a status bring back what a colleague has deleted.
      const { state, status = 'trash' } = call.body;
      if (document.status === 'trash' && (state || status !== 'trash')) throw badRequest(IN_TRASH);
      // The body is taken out of the values because here it may be the translated one, which must
      // not overwrite the original text.
      const { translationLang, body, ...values } = call.body;
      const language = asText(translationLang);
      // No language, or the document's own, means that the original is edited. Its translations
      // are dealt with before the change here too.
      if (!language || language === document.lang) {
        keepTranslations(document, call);
        return call.item(name, call.change(name, document));
      }
      // An empty body is passed on as no body at all, so it isn't taken for a correction to an
      // empty text.
      const written = asText(body);
      // Before the document changes: its title and summary are translated as they were read.
      correctTranslation(document, language, written ? { body: written } : {}, call);
      call.change(name, document, values);
      return call.item(name, document);
    },
  },
};

export default endpoint;
