import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { boxed, paragraphsOf, writtenLength } from '../../core/outside-markup';
import { pictureAddress } from '../../core/picture';
import { isWebAddress, NO_ADDRESS } from '../../core/web-address';
import { words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import type { DocumentText } from '../../data/types';
import { correctTranslation, keepTranslations, sourceNameOf, textIn } from '../../domain/documents';
import { refuse } from '../pieces/answers';
import { label } from '../pieces/labels';
import { about, changing, DOCUMENTS, typed, viewerChoices } from './document-access';
import {
  dateDisplay,
  dateField,
  DATES,
  sourceLink,
  statusField,
  thumbnail,
  type DateKind,
} from './document-pieces';

/* What the classic viewer changes of a document, field by field. */

const LONGEST = { title: 1000, summary: 50_000, body: 5_000_000 };
const TOO_LONG = words('This text is too long.', 'Ce texte est trop long.');

const shownText = (document: CapturedDocument, call: Call) =>
  textIn(document, call.asked.text('lang') || document.lang, call);

/** Changes the document's own text, or the translation that the request names. */
function saveText(
  document: CapturedDocument,
  call: Call,
  member: keyof DocumentText,
  value: string,
): ClassicAnswer {
  const lang = call.asked.text('lang');
  if (writtenLength(value) > LONGEST[member]) return refuse(call, TOO_LONG);
  if (!lang || lang === document.lang) {
    keepTranslations(document, call);
    if (member === 'body') document.originalBody ||= document.body;
    document[member] = value;
  } else if (Object.hasOwn(document.translations, lang))
    correctTranslation(document, lang, { [member]: value }, call);
  else
    return refuse(
      call,
      words('The document has no such translation.', 'Le document n’a pas cette traduction.'),
    );
  // The list shows a document under its own title.
  return { html: member === 'title' ? html`${document.title}` : value };
}

/** What a date that was taken away is sent as. */
const NO_DATE = '00/00/0000';

const saveDate = (kind: DateKind) =>
  changing((document, call) => {
    const { member } = DATES[kind];
    if (kind !== 'creationdate' && call.asked.text('value') === NO_DATE) {
      document[member] = 0;
      return { html: dateDisplay(call, 0) };
    }
    const [day = 0, month = 0, year = 0] = call.asked.text('value').split('/').map(Number);
    // It keeps its time of day.
    const date = document[member] ? new Date(document[member] * 1000) : new Date(0, 0, 1, 12);
    date.setFullYear(year, month - 1, day);
    if (year < 1970 || date.getMonth() !== month - 1)
      return refuse(call, words('This is no date.', 'Ce n’est pas une date.'));
    document[member] = date.getTime() / 1000;
    return { html: dateDisplay(call, document[member]) };
  });

const saveRating = (
  highest: number,
  keep: (document: CapturedDocument, value: number, call: Call) => unknown,
) =>
  changing((document, call) => {
    const value = call.asked.number('value') ?? NaN;
    if (!Number.isInteger(value) || value < -1 || value > highest)
      return refuse(call, words('There is no such rating.', 'Cette note n’existe pas.'));
    keep(document, value, call);
    return {};
  });

/** Its own pictures, and some that the platform has for any document. */
function picturesFor({ id, picture }: CapturedDocument, { table, world }: Call): string[] {
  const joined = table('attachments').filter(({ article }) => article === id);
  return [
    ...new Set([
      // The one that it came with can be chosen again.
      world.documents.find((document) => document.id === id)?.picture ?? '',
      picture,
      ...joined.map((file) => file.picture),
      ...[1, 2, 3].map((n) => `article-${id}-${n}`),
    ]),
  ].filter(Boolean);
}

const PREFERENCES = ['summaryOpened', 'detailsOpened', 'i18n', 'viewer_selected', 'viewer_selected_tab'];

function savePreference(call: Call, name: string, value: string | boolean): ClassicAnswer {
  if (PREFERENCES.includes(name)) Object.assign(viewerChoices(call), { [name]: value });
  return {};
}

export default {
  editTitle: changing((document, call) => {
    const title = typed(call, 'myparam').replace(/\s+/g, ' ').trim();
    return title
      ? saveText(document, call, 'title', title)
      : refuse(call, words('The document needs a title.', 'Le document doit avoir un titre.'));
  }),

  edit_text: changing((document, call) => saveText(document, call, 'body', boxed(typed(call, 'value')).text)),

  editSummary: changing((document, call) => {
    const summary = typed(call, 'myparam');
    // Lists and mails show a summary without formatting as the plain text that it is.
    const [, plain] = /^\s*<p>([^<&]*)<\/p>\s*$/.exec(summary) ?? [];
    return saveText(
      document,
      call,
      'summary',
      paragraphsOf(summary).length > 0 ? (plain ?? boxed(summary).text) : '',
    );
  }),

  recalc_summary: changing((document, call) => {
    const openings = paragraphsOf(shownText(document, call).body).map(
      (text) => text.split(/(?<=[.!?])\s/)[0],
    );
    return saveText(document, call, 'summary', openings.slice(0, 3).join(' '));
  }, 'art_id'),

  /** Proposes a text; nothing is saved. */
  cleanArticle: about((document, call) => {
    if (call.asked.number('revertToPlainText')) {
      // Neither what was written into the text since it came, nor into its translations.
      const original = { ...document, body: document.originalBody || document.body, translations: {} };
      const plain = paragraphsOf(shownText(original, call).body).map((text) => `<p>${text}</p>`);
      return { html: plain.join('\n') };
    }
    const cleaned = boxed(shownText(document, call).body).text.replace(
      / (style|class|align)="[^"]*"|<\/?span[^>]*>|<p>(\s|<br>|&nbsp;)*<\/p>/g,
      '',
    );
    return { html: cleaned };
  }),

  editComment: changing((document, call) => {
    const comment = typed(call, 'myparam');
    if (comment.length > 5000) return refuse(call, TOO_LONG);
    document.authorComment = comment;
    return {};
  }),

  editExternUrl: changing((document, call) => {
    const url = typed(call, 'myparam').trim();
    if (url && !isWebAddress(url)) return refuse(call, NO_ADDRESS);
    document.url = url;
    return { html: sourceLink(call, document) };
  }),

  editBookmark: changing((document, call) => {
    document.sourceName = typed(call, 'myparam').slice(0, 200);
    return {};
  }),
  getBookmark: about((document, call) => ({ html: html`${sourceNameOf(document, call)}` })),

  saveCreationDate: saveDate('creationdate'),
  savePublishDate: saveDate('publishdate'),
  saveLimitValDate: saveDate('limitvaldate'),
  saveExpireDate: saveDate('expiredate'),

  slider_truth: saveRating(4, (document, value) => (document.truth = value)),
  slider_mood: saveRating(3, (document, value) => (document.mood = Math.max(value, 0))),
  slider_relevance: saveRating(3, ({ votes }, value, { user }) =>
    value > 0 ? (votes[user.id] = value) : delete votes[user.id],
  ),

  saveSections: changing((document, call) => {
    call.change(DOCUMENTS, document, { rubriques: call.asked.list('values') });
    return {};
  }),

  updateDocumentAttributes: about((document, call) => {
    const dates = Object.entries(DATES).map(([kind, { attribute }]) => [
      attribute,
      dateField(call, document, kind as DateKind),
    ]);
    const others = { statut: statusField(call, document), id_rubrique: document.rubriques.join(',') };
    return { YUIParam: { ...Object.fromEntries(dates), ...others } };
  }, 'docId'),

  updateAuthorAndDate: about(({ id, datetimePublish }, call) => ({
    YUIParam: { art_id: id, publish_date: dateDisplay(call, datetimePublish) },
  })),

  thumbnail_selector: changing((document, call) => {
    const choice = (picture: string, index: number) =>
      html`<label>
        <input
          type="radio"
          name="picture"
          value="${picture}"
          ${picture === document.picture && html`checked`}
        />
        <img src="${pictureAddress(picture)}" alt="${call.say(words('Picture', 'Image'))} ${index + 1}" />
      </label>`;
    return {
      html: html`<form
        id="save_thumbnail_images${document.id}"
        class="thumbnail-choice"
        role="radiogroup"
        aria-label="${label(call, 'dialog_selector_thumbnail')}"
      >
        ${picturesFor(document, call).map(choice)}
        <label class="thumbnail-choice__none">
          <input type="radio" name="picture" value="" ${!document.picture && html`checked`} />
          ${label(call, 'qivserver_no_img')}
        </label>
      </form>`,
    };
  }),

  save_thumbnail_images: changing((document, call) => {
    const chosen = call.asked.text('picture');
    if (!chosen || picturesFor(document, call).includes(chosen)) document.picture = chosen;
    return { html: thumbnail(call, document) };
  }, 'art_id'),

  save_preferences: (call) =>
    savePreference(call, call.asked.text('preference'), call.asked.text('value') === '1'),
  save_preference_value: (call) => savePreference(call, call.asked.text('what'), call.asked.text('value')),
} satisfies ClassicModule;
