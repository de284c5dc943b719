/*
 * Draws captured documents as table lines, and answers the requests that refresh or open one of
 * them. One table of columns drives the header, the lines and the refresh of a single line, so all
 * three keep the same order. The handlers find their document by the id in the request, then reuse
 * the same drawing functions as the full list. Which documents a person has opened is kept in
 * memory and shared by the function that marks and the one that tests.
 */
import type { Call } from '../../core/call';
import { localeOf } from '../../core/dates';
import { html, type HtmlValue } from '../../core/html';
import { labelled, words, type Words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import type { User } from '../../data/types';
import { writerOf } from '../../domain/authors';
import { relevanceOf, sourceNameOf } from '../../domain/documents';
import type { ClassicModule } from '../../core/classic-module';
import { refuse } from '../pieces/answers';
import { iconButton } from '../pieces/page';
import { js, script } from '../pieces/script';
import { setStatus, statusDisplay } from '../pieces/status';
import { duplicateScoreOf } from '../../domain/duplicates';

/**
 * Names the table and also begins the subject of a comment, as in "capitalized-documents/12"; the
 * comments column counts by that text.
 */
const name = 'capitalized-documents';
/** What came longer ago than this counts as read by everybody. */
const NEW_FOR = 4 * 86_400;

/**
 * Lives in the memory of the process, so a restart forgets it. The key is the user object itself,
 * not its id: a copy of the same user would have nothing opened.
 */
const opened = new WeakMap<User, Set<string>>();

/**
 * `add` returns the set, so a first set is made, filled and stored in one step; marking the same
 * document again changes nothing.
 */
export function markRead({ user }: Call, id: string): void {
  opened.set(user, (opened.get(user) ?? new Set<string>()).add(id));
}

/**
 * Times are in seconds. A document added five days ago is read without having been opened; one
 * added exactly four days ago isn't yet, because the comparison is strict.
 */
const isRead = ({ id, datetimeCapitalize }: CapturedDocument, { user, world }: Call) =>
  opened.get(user)?.has(id) || datetimeCapitalize < world.now - NEW_FOR;

/**
 * Tags become spaces rather than nothing, or the words of neighbouring paragraphs would run
 * together: "<p>One</p><p>Two</p>" gives "One Two".
 */
const plain = (markup: string) =>
  markup
    .replace(/<[^>]*>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();

/**
 * Takes seconds, while Date wants milliseconds. Zero stands for no date and gives an empty text.
 * The year appears only when it isn't the current one, so in January a document from December
 * shows it though it is just weeks old.
 */
function shortDate(seconds: number, { language, world }: Call): string {
  if (!seconds) return '';
  const isOld = new Date(seconds * 1000).getFullYear() !== new Date(world.now * 1000).getFullYear();
  const form = { day: 'numeric', month: 'short', year: isOld ? 'numeric' : undefined } as const;
  return new Date(seconds * 1000).toLocaleDateString(localeOf(language), form);
}

const icon = (glyph: string, title: string) =>
  html`<i class="icon-${glyph}" role="img" aria-label="${title}" title="${title}"></i>`;

/** A line's number of files or comments, which opens its document at them in a tab. */
const counter = (anchor: string, count: number, id: string, place: string, content: HtmlValue) =>
  html`<button
    type="button"
    id="${anchor}"
    ${count === 0 && html`hidden`}
    onclick="${js`tab_manager.displayArticleInNewTab(${id}, ${{ [place]: true }})`}"
  >
    ${content}
  </button>`;

/**
 * `cell` gets the column's title already in the reader's language, to use as a label. It may give
 * false when there is nothing to show; the cell itself is still drawn, so the columns stay
 * aligned.
 */
interface Column {
  title: Words;
  cell(document: CapturedDocument, call: Call, title: string): HtmlValue;
}

/** In their order, by the names under which the client refreshes them. */
const COLUMNS: Record<string, Column> = {
  select: {
    title: words('Select', 'Sélectionner'),
    // Here `title` is the document's own, so the column's title goes by the name `select`.
    cell: ({ id, title }, call, select) =>
      html`<label
        ><input
          type="checkbox"
          name="f_doc[]"
          id="${id}"
          value="${id}"
          aria-label="${labelled(call, select, title)}"
      /></label>`,
  },
  title: {
    title: words('Title', 'Titre'),
    // Tags are taken out before the cut to 400 characters, so the cut can't fall inside one.
    cell: ({ title, summary }) =>
      html`<button type="button" data-summary title="${plain(summary).slice(0, 400)}">${title}</button>`,
  },
  tab: {
    title: words('Open in a tab', 'Ouvrir dans un onglet'),
    cell: ({ id }, _call, title) =>
      iconButton('icon-launch', title, { onclick: js`mailerView.onDblClick(${id})` }),
  },
  read: {
    title: words('Unread', 'Non lu'),
    cell: (document, call, title) =>
      !isRead(document, call) && html`<span role="img" aria-label="${title}" title="${title}"></span>`,
  },
  source: {
    title: words('Source', 'Source'),
    // An empty source name also falls through to the writer, which `??` wouldn't allow.
    cell: (document, call) => sourceNameOf(document, call) || writerOf(document),
  },
  collect: { title: words('Date', 'Date'), cell: ({ timestamp }, call) => shortDate(timestamp, call) },
  publish: {
    title: words('Published', 'Publié le'),
    // Both conditions count: a publishing date alone isn't shown while the status is another one.
    cell: ({ status, datetimePublish: date }, call, title) =>
      status === 'publie' && date > 0 && `${title} ${shortDate(date, call)}`,
  },
  nread: {
    title: words('Reads', 'Lectures'),
    cell: ({ reads }, _call, title) => reads > 0 && html`${icon('eye', title)}${reads}`,
  },
  status: { title: words('Status', 'Statut'), cell: ({ status }, call) => statusDisplay(call, status) },
  id_rub: {
    title: words('Sections', 'Rubriques'),
    // Ids that are no longer in the table drop out, instead of leaving an empty name between two
    // commas.
    cell: ({ rubriques }, { table }) =>
      rubriques.flatMap((id) => table('rubriques').get(id)?.name ?? []).join(', '),
  },
  hashtags: {
    title: words('Hashtags', 'Hashtags'),
    cell: ({ hashtags }, { table }) =>
      hashtags
        .flatMap((id) => table('hashtags').get(id) ?? [])
        .map(({ value }) => `#${value}`)
        .join(' '),
  },
  files: {
    title: words('Attached files', 'Fichiers joints'),
    // Attachments that have a master aren't counted. With a count of 0 the button is hidden but
    // still present, so its id can be found in the page.
    cell({ id }, { table }, title) {
      const count = table('attachments').filter(({ article, master }) => article === id && !master).length;
      const content = html`${icon('attach', title)}<span class="join_file_number">${count}</span>`;
      return counter(`nb_contrib_list_${id}`, count, id, 'showAttached', content);
    },
  },
  comments: {
    title: words('Comments', 'Commentaires'),
    cell({ id }, { table }, title) {
      const count = table('comments').filter(({ subject }) => subject === `${name}/${id}`).length;
      const content = html`${icon('chat', title)}<span class="mat-body-2">${count}</span>`;
      return counter(`nb_comment_${id}`, count, id, 'showDiscussion', content);
    },
  },
  duplicates: {
    title: words('Duplicates', 'Doublons'),
    // The element stands before the script that names it, so that it exists when the script runs.
    // Without a score neither is drawn.
    cell({ id }, call) {
      const [score, anchor] = [duplicateScoreOf(id, call), `list_duplicates_${id}`];
      return (
        score > 0 &&
        html`<div id="${anchor}"></div>
          ${script(js`mountDuplicateSummary(${id}, ${anchor}, ${score});`)}`
      );
    },
  },
  relevance: {
    title: words('Relevance', 'Pertinence'),
    // The last value tells whether this person has a vote on the document, whatever the vote is:
    // `in` looks at the key alone.
    cell(document, { user }) {
      const { id, votes } = document;
      const anchor = `list_relevance_${id}`;
      return html`<div id="${anchor}"></div>
        ${script(js`setRelevanceVoteItem(${anchor}, ${`list-${id}`}, ${id}, ${relevanceOf(document)}, ${user.id in votes});`)}`;
    },
  },
};

/**
 * Pairs each value with its field, which `line` needs for the class of the cell and
 * updateMailerViewLine leaves out.
 */
const cellsOf = (document: CapturedDocument, call: Call) =>
  Object.entries(COLUMNS).map(
    ([field, { title, cell }]) => [field, cell(document, call, call.say(title))] as const,
  );

/**
 * A double click opens the document, except on a label or a bridged place: ticking a box twice
 * quickly must not open a tab.
 */
function line(document: CapturedDocument, call: Call) {
  const { id } = document;
  return html`<tr
    id="tr${id}"
    class="${isRead(document, call) ? 'read' : 'unread'}"
    draggable="true"
    ondragstart="onDocDragStart(event)"
    onclick="${js`mailerView.onClickLine(event, ${id})`}"
    ondblclick="${js`if (!event.target.closest('label, .bridged-place')) mailerView.onDblClick(${id})`}"
  >
    ${cellsOf(document, call).map(([field, value]) => html`<td class="desk-line__${field}">${value}</td>`)}
  </tr>`;
}

/**
 * The header goes through COLUMNS just as the cells do, so a new column needs no change here.
 */
export const linesOf = (documents: CapturedDocument[], call: Call) =>
  html`<table class="desk-lines">
    <thead>
      <tr>
        ${Object.entries(COLUMNS).map(([field, { title }]) => html`<th scope="col" data-field="${field}">${call.say(title)}</th>`)}
      </tr>
    </thead>
    <tbody id="list_article">
      ${documents.map((document) => line(document, call))}
    </tbody>
  </table>`;

/** The header of a tab; one that shows a document of its own can be closed. */
export function tabHeader(call: Call, tabId: string, title: string, canClose = true) {
  const close = call.say(words('Close the tab', 'Fermer l’onglet'));
  return html`<li id="${tabId}" class="desk-tab">
    <button
      type="button"
      id="tab_title_${tabId}"
      title="${title}"
      onclick="${js`tab_manager.showTab(${tabId})`}"
    >
      ${title}
    </button>
    ${canClose && iconButton('icon-close', close, { id: `${tabId}_delete`, onclick: js`tab_manager.closeTab(${tabId})` })}
  </li>`;
}

const asked = (call: Call) => call.find(name, call.asked.text('id_art'));

/** The documents of a list, to jump to from one of them. */
export function jumpList(call: Call) {
  // Keeps the order of the ids in the request, and skips those that the table no longer has.
  const current = call.asked.text('current_id');
  const documents = call.asked.list('list').flatMap((id) => call.table(name).get(id) ?? []);
  return html`<div class="desk-jump">
    ${documents.map(
      ({ id, title }) =>
        html`<button
          type="button"
          aria-current="${String(id === current)}"
          onclick="${js`mailerView.selectAll(false); article_list.displayArticle(${id}); mailerView.scrollToLine(${id})`}"
        >
          ${title}
        </button>`,
    )}
  </div>`;
}

export default {
  updateMailerViewLine(call) {
    // Sends the cells without their names, so the client can tell them apart by position only.
    // They are wrapped in div because a parser drops a td that stands outside a table.
    const cells = cellsOf(asked(call), call).map(([, value]) => html`<div>${value}</div>`);
    return { fragment: html`${cells}` };
  },

  // Shows the status of what setStatus returns, not the value that was asked for.
  saveStatus: (call) => ({
    html: statusDisplay(call, setStatus(call, asked(call), call.asked.text('value')).status),
  }),

  addTab(call) {
    const { id, title, status } = asked(call);
    // A list drawn earlier may still show a document that has been deleted since, so this is
    // tested again before a tab opens.
    if (status === 'trash')
      return refuse(call, words('This document has been deleted.', 'Ce document a été supprimé.'));
    return { html: tabHeader(call, call.asked.text('id_tab') || `tab_${id}`, title) };
  },

  getArticleTitle: (call) => ({ html: html`${asked(call).title}` }),
} satisfies ClassicModule;
