/*
 * Builds what a document shows between its title and its text: a byline, the analyst's decisions,
 * and a block of tabs that opens and closes. The person's preferences share the facts out between
 * the byline and the tab of details, so that none appears in both. The content of all the tabs is
 * sent at once and the hidden ones are only marked so. Several elements go out empty, with ids
 * that carry the document's id, so the ids must stay unique when several documents are open.
 */
import { docPropertiesOf } from '../../config';
import type { Call } from '../../core/call';
import { html, type Html, type HtmlValue } from '../../core/html';
import { words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { writerOf } from '../../domain/authors';
import { mayEdit } from '../../domain/contributions';
import { sourceNameOf } from '../../domain/documents';
import { hiddenFields } from '../pieces/form';
import { label } from '../pieces/labels';
import { button } from '../pieces/page';
import { js } from '../pieces/script';
import { dateField, DATES, fact, filesOf, icon, sourceLink, statusField, tight } from './document-pieces';
import { VIEWER_PICTURES } from './document-pictures';

/* What stands between a document's title and its text. */

export const PROPERTY_TABS = ['info', 'attach', 'terms'] as const;

/**
 * For elements that have no button of their own, this class is the only mark that they can be
 * edited.
 */
const inPlace = (call: Call, document: CapturedDocument) => (mayEdit(call, document) ? 'inplace' : '');

/**
 * Gives the author as plain text, or as a button that opens the selector. The button takes two
 * rights at once: the editor's role and the right to edit this very document.
 */
function authorField(call: Call, document: CapturedDocument): HtmlValue {
  const { id } = document;
  const author = writerOf(document);
  // Several authors stand in one string, parted by a comma and a blank, and a user matches only by
  // the whole name. 'A, B' finds the users named A and B; a name that belongs to no user is still
  // displayed but doesn't reach the selector.
  const users = call.table('users').filter(({ name }) => author.split(', ').includes(name));
  // Turned into a string here, so the selector is given JSON text, with user ids as keys, and not
  // an object.
  const known = JSON.stringify(Object.fromEntries(users.map((user) => [user.id, user.name])));
  const shown = author || call.say(words('No author', 'Pas d’auteur'));
  if (!call.may('editor') || !mayEdit(call, document)) return shown;
  const change = js`mountAuthorSelector(${id}, ${`author_${id}`}, ${known}, '1')`;
  return html`<div id="author_${id}">
    <button type="button" class="inplace" title="${label(call, 'click_to_edit')}" onclick="${change}">
      ${shown}
    </button>
  </div>`;
}

/**
 * The name of the source and its address are edited apart, so each has an element and an id of its
 * own.
 */
function sourceField(call: Call, document: CapturedDocument): Html {
  const { id } = document;
  const title = call.say(words('Change the address', 'Modifier l’adresse'));
  return html`<span id="bookmark_${id}" class="${inPlace(call, document)}"
      >${sourceNameOf(document, call)}</span
    >
    <span class="classic-document__address"
      ><span id="extern_url_edit_${id}">${sourceLink(call, document)}</span>
      ${mayEdit(call, document) && html`<button type="button" id="extern_url_${id}" class="inplace" title="${title}" aria-label="${title}">${icon('pencil')}</button>`}</span
    >`;
}

/** The person's preferences say which of these a document always shows, and which among its details. */
function facts(call: Call, document: CapturedDocument, isDetail: boolean): HtmlValue {
  // The part before the bar is for the byline, the part after it for the details. With
  // 'source,author|language', the source and the author appear in the byline only and the language
  // in the details only. A date named in neither part appears among the details, and only for a
  // person who may edit the document.
  const [always = [], detailed = []] = docPropertiesOf(call.user)
    .split('|')
    .map((names) => names.split(','));
  // What he may change is never out of his reach.
  const isWanted = (name: string) =>
    always.includes(name) ? !isDetail : isDetail && (detailed.includes(name) || mayEdit(call, document));
  // The code 'xx' yields false, which drops the fact further down. Other codes must be two small
  // letters before they are looked up, since `of` throws on a malformed code. The first letter is
  // raised because some languages write these names small: 'fr' shown in French gives 'français',
  // then 'Français'.
  const language = document.lang !== 'xx' && new Intl.DisplayNames(call.language, { type: 'language' });
  return [
    isWanted('source') &&
      fact(call, words('Source', 'Source'), sourceField(call, document), 'classic-document__fact--source'),
    isWanted('date_article') &&
      fact(call, DATES.creationdate.name, dateField(call, document, 'creationdate')),
    isWanted('author') && fact(call, words('Author', 'Auteur'), authorField(call, document)),
    isWanted('language') &&
      language &&
      /^[a-z]{2}$/.test(document.lang) &&
      fact(
        call,
        words('Language', 'Langue'),
        language.of(document.lang)?.replace(/^./, (first) => first.toUpperCase()),
      ),
  ];
}

/**
 * The counterpart of `details`: the same facts with the opposite flag.
 */
export const byline = (call: Call, document: CapturedDocument) =>
  html`<div class="classic-document__byline">${facts(call, document, false)}</div>`;

/** What the analyst decides about it. */
export function decisions(call: Call, document: CapturedDocument): Html {
  const { id, rubriques, hashtags } = document;
  // A section that is no longer in its table has no name, and `join` writes nothing for it, so
  // only the blanks around it remain.
  const chips = (names: (string | undefined)[]) =>
    html`<span class="classic-document__coming">${names.join('  ')}</span>`;
  const choose = js`documentViewer.chooseSections(${id})`;
  // Everyone sees the names of the sections; only an editor gets the button that chooses them.
  const sections = html`<div id="section_${id}_selected">
      ${chips(rubriques.map((section) => call.table('rubriques').get(section)?.name))}
    </div>
    ${call.may('editor') && button({ label: label(call, 'diff_select_rubrique'), icon: 'folder-plus-outline', look: 'icon', onclick: choose })}`;
  const tags = html`<div id="hashtags_${id}">
    ${chips(hashtags.map((tag) => `#${call.table('hashtags').get(tag)?.value}`))}
  </div>`;
  // The status, the sections and the hashtags carry their values. The three ratings and the
  // duplicates are empty elements, to be found by their ids alone.
  return html`<div class="classic-document__decisions">
    ${fact(call, words('Status', 'Statut'), statusField(call, document))}
    ${fact(call, words('Relevance', 'Pertinence'), html`<div id="rate_viewer_relevance_${id}"></div>`)}
    ${fact(call, words('Reliability', 'Fiabilité'), html`<div id="rate_truth_${id}"></div>`)}
    ${fact(call, words('Tone', 'Tonalité'), html`<div id="rate_mood_${id}"></div>`)}
    ${fact(call, words('Duplicates', 'Doublons'), html`<div id="docviewer_duplicates_${id}"></div>`)}
    ${fact(call, words('Sections', 'Rubriques'), sections, 'classic-document__fact--sections')}
    ${fact(call, words('Hashtags', 'Hashtags'), tags, 'classic-document__fact--tags')}
  </div>`;
}

/** Opens and closes a block, and remembers which. */
export function triangle(
  block: string,
  preference: string,
  isOpen: boolean,
  name: string,
  showsName = true,
): Html {
  // The second argument has to match the id of the image below, and the first the id of the block.
  // The callback stores the new state under the given preference, and `isOpen` only sets how the
  // button and its image start.
  const toggle = js`documentViewer.toggleTriangle(${block}, ${`triangle_${block}`}, (opened) => viewerPreferences.setPref(${preference}, opened))`;
  return html`<button
    type="button"
    class="classic-document__triangle"
    aria-controls="${block}"
    aria-expanded="${String(isOpen)}"
    ${!showsName && html`title="${name}" aria-label="${name}"`}
    onclick="${toggle}"
  >
    <img
      id="triangle_${block}"
      src="${VIEWER_PICTURES}${isOpen ? 'sm_down' : 'sm_horiz'}.gif"
      alt=""
      width="16"
      height="16"
    />${showsName && name}
  </button>`;
}

function details(call: Call, document: CapturedDocument): Html {
  const { id, authorComment } = document;
  // These three dates don't depend on the preferences. The fourth one, the creation date, is
  // missing here because `facts` places it.
  const dates = (['publishdate', 'limitvaldate', 'expiredate'] as const).map((kind) =>
    fact(call, DATES[kind].name, dateField(call, document, kind)),
  );
  const recommend = call.say(words('Recommend', 'Recommander'));
  const link = html`<a href="/m/#capitalized-documents/${id}" target="_blank"
      >${call.say(words('Read it there', 'L’y lire'))}</a
    >
    <button type="button" class="mat-icon-button mdc-icon-button" aria-label="${recommend}">
      <i id="recommend_${id}" class="icon-at" aria-hidden="true"></i>
    </button>`;
  // The attributes are built with `html` because `tight` writes them into the tag as they are.
  // Blanks between the tags would count as part of the comment.
  const comment = tight(
    'div',
    html`id="comment_${id}" class="classic-document__comment ${inPlace(call, document)}"`,
    authorComment,
  );
  // A person who may edit sees the comment even when it is empty, to have a place to write it;
  // others don't get a label with nothing beside it.
  return html`${facts(call, document, true)}${dates} ${fact(call, words('Portal', 'Portail'), link)}
  ${(authorComment || mayEdit(call, document)) && fact(call, words('Comment', 'Commentaire'), comment, 'classic-document__fact--wide')}`;
}

function files(call: Call, document: CapturedDocument): Html {
  const { id } = document;
  // The form is written only for a person who may edit; for others its surrounding element stays,
  // empty.
  const form = html`<form id="joined_files_form_${id}" hidden>
    ${hiddenFields({ mod: 'diff', action: 'join_file', id_art: id })}<input
      type="hidden"
      id="f_html_dl"
      name="f_html_dl"
      value="0"
    />
  </form>`;
  // The same list is read from both ends, so its label turns round: a synthesis has documents, any
  // other document has syntheses.
  return html`<div id="joined_${id}">${mayEdit(call, document) && form}</div>
    <div class="classic-document__syntheses">
      <span class="metadatum-label"
        >${call.say(document.docType === 'synthesis' ? words('Documents', 'Documents') : words('Syntheses', 'Synthèses'))}</span
      >
      <div id="synthese_${id}"></div>
    </div>`;
}

/**
 * `isOpen` hides or shows the whole block, while `chosen` picks the one visible panel inside it. A
 * `chosen` that isn't among `PROPERTY_TABS` leaves every panel hidden and no tab pressed.
 */
export function propertyTabs(call: Call, document: CapturedDocument, isOpen: boolean, chosen: string): Html {
  const { id } = document;
  const block = `tabs_content_${id}`;
  const joined = label(call, 'diff_joined').replace('%s', String(filesOf(call, document).length));
  // The type asks for an entry for each name in `PROPERTY_TABS`, so a tab added there doesn't
  // compile until it has a name and a content here.
  const tabs: Record<(typeof PROPERTY_TABS)[number], [name: HtmlValue, content: Html]> = {
    info: [call.say(words('Details', 'Détails')), details(call, document)],
    attach: [html`<span id="jf_${id}"><span>${joined}</span></span>`, files(call, document)],
    terms: [
      call.say(words('Terms', 'Termes')),
      html`<div class="js-document-viewer-entities-${id}"></div>
        <div class="js-document-viewer__highlight-panel--${id}"></div>`,
    ],
  };
  // A press on the tab that is chosen closes and opens the block.
  const open = js`documentViewer.toggleTriangle(${block}, ${`triangle_${block}`}, (opened) => viewerPreferences.setPref('detailsOpened', opened), this.ariaPressed === 'true' ? undefined : true)`;
  const name = call.say(words('Properties', 'Propriétés'));
  // Only an underscore tells a tab from its panel: for document 12 the button is `info12` and the
  // panel `info_12`.
  return html`<div
      id="switcher_info_view_${id}"
      class="classic-document__tabs"
      role="group"
      aria-label="${name}"
    >
      ${triangle(block, 'detailsOpened', isOpen, name, false)}
      ${PROPERTY_TABS.map((tab) => html`<button type="button" id="${tab}${id}" aria-pressed="${String(tab === chosen)}" onclick="${open}">${tabs[tab][0]}</button>`)}
    </div>
    <div id="${block}" class="classic-document__properties" ${!isOpen && html`hidden`}>
      ${PROPERTY_TABS.map((tab) => html`<div id="${tab}_${id}" class="classic-document__${tab}" ${tab !== chosen && html`hidden`}>${tabs[tab][1]}</div>`)}
    </div>`;
}
