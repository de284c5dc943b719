/*
 * Builds the single fields of a document as pieces of HTML, together with the list of its attached
 * files for the viewer's script. A field that can be changed is a button, and plain content for a
 * person without the right to change it. Both forms carry the same element id, made of the field's
 * name and the document's id, and hidden inputs hold the raw values beside the displayed ones. The
 * date fields all go through one function, which the `DATES` table steers.
 */
import type { Call } from '../../core/call';
import { html, Html, type HtmlValue } from '../../core/html';
import { pictureAddress } from '../../core/picture';
import { isWebAddress, outsideLink } from '../../core/web-address';
import { words, type Words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { dayOf } from '../../data/widget-contents';
import { mayEdit } from '../../domain/contributions';
import { domainOf } from '../../domain/documents';
import { label } from '../pieces/labels';
import { js } from '../pieces/script';
import { statusDisplay } from '../pieces/status';

/* The fields of a document, as its fragment shows them and as the actions that change them answer. */

export const DATES = {
  creationdate: { member: 'timestamp', attribute: 'date_article', name: words('Date', 'Date') },
  publishdate: {
    member: 'datetimePublish',
    attribute: 'date_publish',
    name: words('Published', 'Publié le'),
  },
  limitvaldate: {
    member: 'datetimeValidation',
    attribute: 'date_limitval',
    name: words('Validation', 'Validation'),
  },
  expiredate: { member: 'datetimeExpire', attribute: 'date_expire', name: words('Expires', 'Expire le') },
} as const;

/**
 * Follows the keys of `DATES`, so an entry added there is accepted by `dateField` at once. Its
 * `member` must name a field that holds seconds, with 0 for no date.
 */
export type DateKind = keyof typeof DATES;

/**
 * Hidden from screen readers, so a button that holds nothing but an icon needs a label of its own.
 */
export const icon = (name: string) => html`<i class="icon-${name}" aria-hidden="true"></i>`;

/** An element with nothing around its content: blanks would show, and an empty one wouldn't be empty. */
export const tight = (name: string, attributes: Html, content: HtmlValue) =>
  new Html(`<${name} ${attributes.text}>${html`${content}`.text}</${name}>`);

export const fact = (call: Call, name: Words, value: HtmlValue, className = '') =>
  html`<div class="classic-document__fact ${className}">
    <span class="metadatum-label">${call.say(name)}</span>
    <div class="classic-document__value">${value}</div>
  </div>`;

export function dateDisplay(call: Call, seconds: number): Html {
  if (!seconds) return html`<span class="text-muted">${call.say(words('No date', 'Pas de date'))}</span>`;
  return html`${dayOf(seconds, call.language)}`;
}

/**
 * A person who may not edit gets the date alone; the hidden input comes only with the button.
 */
export function dateField(call: Call, document: CapturedDocument, kind: DateKind): Html {
  const seconds = document[DATES[kind].member];
  const [id, shown] = [`${kind}_${document.id}`, dateDisplay(call, seconds)];
  if (!mayEdit(call, document)) return html`<span id="${id}">${shown}</span>`;
  // The stored seconds become milliseconds, and the British format gives day, month and year
  // whatever the language of the page: 1700000000 becomes 14/11/2023 on a server that runs in UTC.
  // The day depends on the server's time zone. Zeros stand for a date that isn't set.
  const value = seconds ? new Date(seconds * 1000).toLocaleDateString('en-GB') : '00/00/0000';
  return html`<button type="button" id="${id}" class="inplace" title="${label(call, 'click_to_edit')}">
      ${shown}
    </button>
    <input type="hidden" id="${kind}_hidden_${document.id}" value="${value}" />`;
}

/**
 * Unlike a date, the status keeps its hidden input even where it can't be changed. A document in
 * the trash shows its status as plain text to editors too.
 */
export function statusField(call: Call, { id, status }: CapturedDocument): Html {
  const shown = statusDisplay(call, status);
  const title = call.say(words('Change the status', 'Changer le statut'));
  return html`${
      call.may('editor') && status !== 'trash'
        ? html`<button
            type="button"
            id="status_${id}"
            class="inplace classic-document__status"
            aria-haspopup="menu"
            title="${title}"
          >
            ${shown}
          </button>`
        : html`<span id="status_${id}">${shown}</span>`
    }<input type="hidden" id="status_hidden_${id}" value="${status}" />`;
}

/**
 * The address becomes a link only if it passes as a web address; otherwise a muted note takes its
 * place and the stored text isn't shown.
 */
export const sourceLink = (call: Call, document: CapturedDocument) =>
  isWebAddress(document.url)
    ? outsideLink(document.url, domainOf(document), html`class="extern_url"`)
    : html`<span class="text-muted">${call.say(words('No address', 'Pas d’adresse'))}</span>`;

export function thumbnail(call: Call, document: CapturedDocument): Html {
  const { id, picture } = document;
  const shown = picture
    ? html`<img class="noexif" src="${pictureAddress(picture)}" alt="" />`
    : icon('file-image');
  // The file icon is only there to give the button something to show. Without the right to edit, a
  // document that has no picture shows no icon either.
  if (!mayEdit(call, document)) return html`${Boolean(picture) && shown}`;
  const title = label(call, 'dialog_selector_thumbnail');
  const address = `ajax.php?mod=diff&action=thumbnail_selector&id_art=${id}`;
  // No quotes stand around the values, because the `js` tag writes them as literals itself.
  const choose = js`documentViewer.showThumbnailSelector(this, ${address}, ${id})`;
  return html`<button type="button" title="${title}" aria-label="${title}" onclick="${choose}">
    ${shown}
  </button>`;
}

/**
 * Files that have a master are left out. The number on the tab of attached files comes from here
 * as well, so a change to this filter changes both.
 */
export const filesOf = ({ table }: Call, { id }: CapturedDocument) =>
  table('attachments').filter(({ article, master }) => article === id && !master);

/** The files as the viewer's script takes them; nothing for one that can't be shown. */
export const attachedFiles = (call: Call, document: CapturedDocument) =>
  filesOf(call, document).map(({ id, name, fileName, mimeType, isMain, broken, picture }) => {
    // The null keeps the file's place: of three files with one broken, the script gets three
    // entries, and the tab still counts three.
    if (broken || !mimeType) return null;
    const address = `/rest/attachments/${id}/file`;
    // An image that has a picture is shown by the picture's address, anything else by the file's
    // own. The download below uses the file's own address in both cases.
    const file = mimeType.startsWith('image/') && picture ? pictureAddress(picture) : address;
    return {
      id,
      name: name || fileName,
      type: mimeType,
      file,
      down: `${address}?download`,
      main: Number(isMain),
    };
  });
