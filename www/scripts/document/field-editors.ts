/*
 * Puts in-place editing on the fields of a document: its titles, comment, external address,
 * source, dates and status. The text fields all go through addEditor, which claims the element,
 * sends the new text to the server, then updates the page and runs the field's own follow-up.
 * Dates use a calendar and keep a record of what the server last accepted, while the status opens
 * a menu through a click listener on the document's root. Elements pass a shared first-time test
 * before anything is attached, so initInPlaceEditors can be run again for a document.
 */
import { tellFailure } from '@classic/dialogs/tell-failure';
import { ask, change, fetchAnswer, type Answer } from '@classic/shell/io/ask';
import { sendInTurn } from '@classic/shell/io/in-turn';
import type { Fields } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { Menu } from '@classic/shell/menus/menu';
import { byId } from '@classic/shell/nodes';
import { Calendar } from '@classic/widget/calendar/calendar';
import { EditInPlace, type InPlaceOptions } from '@classic/widget/edit-in-place';
import { addHttpIfneeded } from '@/lib/helpers-urls';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { noteTitle } from './embedded-views';
import { firstTimeTest, i18nElements, langField, rootOf, setShown } from './elements';
import { refreshHighlights } from './highlights';
import { toggleActiveI18nButtons } from './languages';
import { refusalTeller } from './lines/refusal';
import { refreshLine, saveStatus, showTitleInList } from './list-link';
import { viewerLabel } from './preferences';
import { mayReplaceText, readPresent } from './present';

/* Each editor is bound to its document when it is made: the viewer may show another one by the time it saves. */

export interface EditorParameters {
  options?: InPlaceOptions;
  /** Those of the action that saves. */
  ajaxFields?: Fields;
  /** What is saved of what was typed. */
  toValue?(text: string): string;
  /** The value as the server has it now. */
  readPresent?(): PromiseLike<string | undefined>;
  onComplete?(answer: Answer): unknown;
}

/**
 * The keys begin the ids of a date's elements and the values name the server's action, so with id
 * 12 the first entry joins creationdate_hidden_12 and creationdate_12 to diff.saveCreationDate.
 */
const DATES = {
  creationdate: 'saveCreationDate',
  publishdate: 'savePublishDate',
  limitvaldate: 'saveLimitValDate',
  expiredate: 'saveExpireDate',
} as const;

export type DateAction = (typeof DATES)[keyof typeof DATES];

/** The server's empty date. */
const NO_DATE = '00/00/0000';

const COLUMNS: Partial<Record<DateAction, string>> = {
  saveCreationDate: 'collect',
  savePublishDate: 'publish',
};

const lacksEditor = firstTimeTest();

/** The server marks what the user may change. */
export const testEditable = (elementId: string) => byId(elementId)?.matches('.editable .inplace') ?? false;

/**
 * Permission is checked before lacksEditor, so an element that can't be edited yet isn't put to
 * the first-time test and can still be claimed on a later call.
 */
function claim(elementId: string): HTMLElement | undefined {
  const element = byId(elementId);
  return element && testEditable(elementId) && lacksEditor(element) ? element : undefined;
}

export function addEditor(
  id: Id,
  kind: string,
  { options, ajaxFields, toValue = (text) => text, readPresent: read, onComplete }: EditorParameters,
): void {
  const element = claim(`${kind}_${id}`);
  if (!element) return;
  const onChange = async ({ newValue }: { newValue: string }) => {
    if (!ajaxFields) return;
    const fields = { ...ajaxFields, mod: 'diff', id_art: id, myparam: toValue(newValue) };
    // Nothing below runs when the request fails: the element keeps its former text and onComplete
    // isn't called.
    const answer = await fetchAnswer('ajax.php', fields, { changes: true });
    // Written before onComplete, since the title's follow-up reads the new text back from the
    // element.
    if (options?.autoSetValue !== false) element.textContent = newValue;
    await onComplete?.(answer);
  };
  // The check gets the text as it would be saved, so newValue passes through toValue first. A
  // field without a reader is replaced unchecked.
  const mayReplace = async (former: string, newValue: string) =>
    !read || mayReplaceText(id, former, toValue(newValue), read);
  // autoSetValue comes after the spread, so that the widget is told not to write the text itself;
  // the caller's own setting is read in onChange, once the server has answered.
  new EditInPlace(element, { ...options, autoSetValue: false, mayReplace, onChange });
}

export function addTitleEditor(id: Id): void {
  for (const element of i18nElements(id, 'title')) {
    const { dataset } = element;
    const translation = langField(dataset.i18n);
    // The kind has to match the element's id: with id 12, a translation in en is looked up as
    // title_en_12 and a title without a language as title_12.
    addEditor(id, translation.lang ? `title_${translation.lang}` : 'title', {
      options: {
        label: T('viewer_title'),
        useTextarea: true,
        emptyText: T('viewer_no_title'),
        onStart(field, parent) {
          for (const element of [field, parent]) element.classList.add('surtitre');
          field.setSelectionRange(0, 0);
          toggleActiveI18nButtons(id, false);
        },
        onEnd: () => toggleActiveI18nButtons(id, true),
      },
      ajaxFields: { action: 'editTitle', ...translation },
      readPresent: async () => (await readPresent(id, dataset.i18n)).title,
      onComplete(answer) {
        showTitleInList(id, answer.html ?? '');
        noteTitle(id, element.textContent, translation.lang);
        refreshHighlights(id);
      },
    });
  }
}

export function addCommentEditor(id: Id): void {
  addEditor(id, 'comment', {
    options: {
      label: T('viewer_comment'),
      allowEmpty: true,
      useTextarea: true,
      rows: 5,
      emptyText: viewerLabel('diff_no_comment'),
    },
    ajaxFields: { action: 'editComment' },
    readPresent: async () => (await readPresent(id)).authorComment,
    onComplete: () => refreshHighlights(id),
  });
}

export function addExternUrlEditor(id: Id): void {
  const holder = byId(`extern_url_edit_${id}`);
  addEditor(id, 'extern_url', {
    options: {
      label: T('viewer_address'),
      allowEmpty: true,
      autoSetValue: false,
      // Takes the address from the link's href attribute, as written there, and starts empty when
      // there is no link. The holder stays hidden until onEnd.
      onStart(field) {
        // What is shown may be shortened.
        field.value = holder?.querySelector('.extern_url')?.getAttribute('href') ?? '';
        field.classList.add('full-width');
        setShown(holder, false);
      },
      onEnd: () => setShown(holder, true),
    },
    ajaxFields: { action: 'editExternUrl' },
    readPresent: async () => (await readPresent(id)).url,
    toValue: (text) => text.trim() && addHttpIfneeded(text.trim()),
    onComplete: (answer) => holder && showFragment(holder, asHtml(answer.html)),
  });
}

export function addBookmarkEditor(id: Id): void {
  const display = byId(`bookmark_${id}`);
  const show = (answer: Answer) => display && showFragment(display, asHtml(answer.html));
  addEditor(id, 'bookmark', {
    options: { label: T('viewer_source'), allowEmpty: true, emptyText: viewerLabel('click_to_edit') },
    ajaxFields: { action: 'editBookmark' },
    readPresent: async () => (await ask('diff.getBookmark', { id_art: id })).html,
    // The answer to the save isn't shown; the bookmark is asked for again. If that second request
    // fails, the failure is told but the save stands.
    onComplete() {
      refreshLine(id, 'source');
      return ask('diff.getBookmark', { id_art: id }).then(show, tellFailure);
    },
  });
}

export function setupInPlaceCalendar(id: Id, hiddenId: string, displayId: string, action: DateAction): void {
  const field = byId<HTMLInputElement>(hiddenId);
  const display = field && claim(displayId);
  if (!field || !display) return;
  // saved and shown are the value and nodes to go back to after a refusal: those before the first
  // pick, then those the server last accepted. underWay counts the picks whose save hasn't
  // finished.
  let saved = field.value;
  let shown: Node[] = [];
  let underWay = 0;

  const save = async (value: string) => {
    const tell = refusalTeller(id);
    try {
      const answer = await change(`diff.${action}`, { id_art: id, value });
      showFragment(display, asHtml(answer.html));
      [saved, shown] = [value, [...display.childNodes]];
      if (COLUMNS[action]) refreshLine(id, COLUMNS[action]);
    } catch (error) {
      display.replaceChildren(...shown);
      tell(error);
    }
    // The hidden field is settled only when no save is left. Pick A, then B: A is accepted and
    // underWay falls from 2 to 1; B is refused, A's nodes come back, underWay reaches 0 and the
    // field gets A.
    if (--underWay === 0) field.value = saved;
  };
  const onSelect = (value: string) => {
    // Only the first pick of a run takes the snapshot, before the waiting message goes in; a
    // second pick would otherwise keep that message as the state to restore.
    if (underWay++ === 0) shown = [...display.childNodes];
    showFragment(display, waitingMessage(html`${viewerLabel('loading')}`, true, true));
    // One at a time, so that the date that was picked last is the one that stays.
    void sendInTurn(`${action} ${id}`, () => save(value));
  };
  const calendar = new Calendar(hiddenId, displayId, onSelect);
  // Every document has its own date; the others may be missing.
  if (action !== 'saveCreationDate') calendar.emptyValue = NO_DATE;
  calendar.build(true);
}

function showStatusMenu(id: Id, opener: HTMLElement): void {
  const statuses = window.viewerVariables?.get('statuses') ?? [];
  const current = byId<HTMLInputElement>(`status_hidden_${id}`)?.value;
  const menu = new Menu(`status_select_menu${id}`, opener, {
    clickedIsChecked: true,
    // A method and not an arrow function, since it reads the active index from this. That index is
    // used on statuses directly, so the items have to be added in the same order.
    mouseClick() {
      saveStatus(id, statuses[this.getActiveIndex()]![0]);
    },
  });
  menu.addItems(
    statuses.map(([code, text]) => ({ text, classname: `optionstat_${code}`, checked: code === current })),
  );
  menu.show();
}

/** The document itself listens, since its status may be drawn anew. */
function addStatusMenu(id: Id): void {
  // The first-time test on the root keeps a second call from adding a second listener, which would
  // open two menus on one click.
  const root = rootOf(id);
  if (!root || !lacksEditor(root)) return;
  root.addEventListener('click', ({ target }) => {
    const opener = target instanceof Element && target.closest<HTMLElement>(`[id="status_${id}"]`);
    if (opener && testEditable(opener.id)) showStatusMenu(id, opener);
  });
}

/** Gives each field that has none its editor. */
export function initInPlaceEditors(id: Id): void {
  addTitleEditor(id);
  addCommentEditor(id);
  addExternUrlEditor(id);
  addBookmarkEditor(id);
  for (const [kind, action] of Object.entries(DATES))
    setupInPlaceCalendar(id, `${kind}_hidden_${id}`, `${kind}_${id}`, action);
  addStatusMenu(id);
}
