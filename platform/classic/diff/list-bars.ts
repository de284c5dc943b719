/*
 * Builds the markup around the list's lines: the filters, the actions on ticked documents and the
 * paging. The buttons carry script calls as text, which run in the browser, so nothing is searched
 * or changed here. The paging takes the search together with the page already cut by pageOfList,
 * so that its numbers describe the lines being shown. The ids and the codes in the markup are what
 * the scripts and later requests work with, and must be changed together with them.
 */
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import type { Query } from '../../core/query';
import { words, type Words } from '../../core/words';
import { onCommand, options } from '../pieces/form';
import { label } from '../pieces/labels';
import { button, iconButton, writeRange } from '../pieces/page';
import { js } from '../pieces/script';
import { statusChoices } from '../pieces/status';
import { DOC_TYPES, orderOf, type pageOfList } from './list-search';

/* What stands around the lines of the validation list. */

const FOR_ALL: Record<string, Words> = {
  ag_advanced_recommendation: words('Recommend', 'Recommander'),
  print: words('Print', 'Imprimer'),
  office: words('Export for an office program', 'Exporter pour la bureautique'),
  ag_pdf_export: words('Export as PDF', 'Exporter en PDF'),
  ag_export: words('Export as XML', 'Exporter en XML'),
  ag_sharepoint_export: words('Send to SharePoint', 'Envoyer vers SharePoint'),
};

/**
 * Keys are the values of the options in actionBar, which spreads these before FOR_ALL, so an
 * editor sees them first. The entry ag_status also names a button there, so it can't be dropped
 * alone.
 */
const FOR_EDITORS: Record<string, Words> = {
  ag_status: words('Change the status', 'Changer le statut'),
  ag_classify: words('File in sections', 'Classer dans des rubriques'),
  ag_set_tag: words('Add hashtags', 'Ajouter des hashtags'),
  ag_detail: words('Change the details', 'Modifier les détails'),
  ag_affect: words('Assign to somebody', 'Affecter à quelqu’un'),
  ag_attach: words('Add to a synthesis', 'Ajouter à une synthèse'),
  ag_im_alert: words('Send as a newsletter', 'Envoyer en newsletter'),
  ag_analyse: words('Analyse', 'Analyser'),
};

/**
 * A key is a field and a way with one space between, as pagingBar joins them to find the current
 * order. The field must be one that SORTS in list-search knows, or orderOf falls back to
 * date_article.
 */
const ORDERS = {
  'date_article desc': words('Newest first', 'Plus récents'),
  'date_article asc': words('Oldest first', 'Plus anciens'),
  'date_collect desc': words('Last added', 'Derniers ajoutés'),
  'relevance desc': words('Most relevant', 'Plus pertinents'),
  'title asc': words('By title', 'Par titre'),
};

const MINE = words('In my care', 'Qui me sont confiés');

/**
 * Every entry is drawn unticked, whatever the filters in force: the state isn't known from this
 * markup, and desk.prepareFilterMenu is called before the popover opens or closes. Choosing an
 * entry and applying the choice are separate steps, the last button being the one that asks for
 * the list.
 */
function filterMenu(call: Call, isMine: boolean) {
  // The group and code make the id: status "all" becomes filter_status_all. The role tells how
  // entries combine: statuses are checkboxes, so several can hold, while types are radios, of
  // which one does.
  const entry = (group: string, role: string, code: string, text: string, onclick: string) =>
    html`<button
      type="button"
      id="filter_${group}_${code}"
      class="group_${group}"
      role="${role}"
      aria-checked="false"
      onclick="${onclick}"
    >
      <i class="icon-done" aria-hidden="true"></i>${text}
    </button>`;
  // The code "all" is the one that findInList leaves out of the wanted statuses, so it filters
  // nothing by itself.
  const statuses = { all: call.say(words('All statuses', 'Tous les statuts')), ...statusChoices(call) };
  const [status, type] = [call.say(words('Status', 'Statut')), call.say(words('Type', 'Type'))];
  return html`<div
    id="diff_filters_div"
    class="desk-menu"
    data-is-mine="${String(isMine)}"
    popover
    onbeforetoggle="desk.prepareFilterMenu(this)"
  >
    <div role="group" aria-label="${status}">
      <b>${status}</b>
      ${Object.entries(statuses).map(([code, text]) => entry('status', 'checkbox', code, text, js`DocumentView.toggleStatus(${code}, this)`))}
    </div>
    <div role="radiogroup" aria-label="${type}">
      <b>${type}</b>
      ${Object.entries(DOC_TYPES).map(([code, { name }]) => entry('doctype', 'radio', code, call.say(name), 'desk.chooseType(this)'))}
    </div>
    <button
      type="button"
      class="user-filter"
      role="checkbox"
      aria-checked="false"
      data-user="${call.user.id}"
      onclick="desk.chooseAuthor(this.ariaChecked !== 'true')"
    >
      <i class="icon-done" aria-hidden="true"></i>${call.say(MINE)}
    </button>
    ${button({ label: call.say(words('Apply', 'Appliquer')), look: 'main', onclick: 'desk.list(DocumentView.saveDocListFilters())' })}
  </div>`;
}

/**
 * The button opens the menu through popovertarget, without a script, so its value must stay equal
 * to the id that filterMenu gives its outer element.
 */
export const filterBar = (call: Call, isMine: boolean) =>
  html`<div class="desk__filters">
    <button type="button" id="diff_filters_button" class="mdc-button" popovertarget="diff_filters_div">
      <i class="icon-filter" aria-hidden="true"></i>${call.say(words('Status and type', 'Statut et type'))}
      ${isMine && `· ${call.say(MINE)}`}
    </button>
    ${filterMenu(call, isMine)} ${button({ label: 'Hashtags', icon: 'tag', onclick: 'desk.pickHashtags()' })}
    ${button({ label: call.say(words('More filters', 'Plus de filtres')), icon: 'cog-alt', onclick: 'desk.openAdvancedSearch()' })}
    <div id="diff_chips"></div>
  </div>`;

/** What can be done with the ticked documents. */
export function actionBar(call: Call, isBasket: boolean) {
  // Decides what is offered, not what is allowed when a request comes in. Importing is for editors
  // too, but has no data-needs-selection, since it doesn't work on ticked documents.
  const isEditor = call.may('editor');
  // The owner is the script object that has the operation: "offerBaskets()" with the owner "desk"
  // gives desk.offerBaskets(), and "removeSelectedDocs()" without one gives
  // Qiv.modules.diff.removeSelectedDocs().
  const tool = (name: string, icon: string, operation: string, owner = 'Qiv.modules.diff') =>
    iconButton(`icon-${icon}`, name, { 'data-needs-selection': true, onclick: `${owner}.${operation}` });
  // Spreading false adds nothing, so others get the six entries of FOR_ALL, and editors fourteen.
  const actions = Object.entries(call.sayAll({ ...(isEditor && FOR_EDITORS), ...FOR_ALL }));
  const title = call.say(words('Actions…', 'Actions…'));
  // The box at the top ticks everything as long as one line is unticked: with 3 of 20 ticked, 17
  // are found and selectAll gets true; with all 20 ticked it gets false. In a basket the last
  // button takes documents out of the basket, for everybody; elsewhere it deletes them, and only
  // editors see it.
  return html`<div class="desk__actions">
    <label>
      <input
        type="checkbox"
        id="check_all_docs"
        onchange="mailerView.selectAll(Qiv.all('[name=&quot;f_doc[]&quot;]:not(:checked)').length > 0)"
        aria-label="${call.say(words('Select all', 'Tout sélectionner'))}"
      />
      <span id="selected_docs_count" title="${call.say(words('Selected', 'Sélectionnés'))}">0</span>
    </label>
    <select
      id="actions_list"
      class="form-control"
      aria-label="${title}"
      ${onCommand('desk.act(this)', 'default')}
    >
      <option value="default">${title}</option>
      ${actions.map(([value, text]) => html`<option value="${value}" data-needs-selection>${text}</option>`)}
      ${isEditor && html`<option value="ag_import">${call.say(words('Import from XML', 'Importer du XML'))}</option>`}
    </select>
    ${isEditor && tool(call.say(FOR_EDITORS.ag_status!), 'check-circle', 'changeStatusSelectedDocs()')}
    ${tool(call.say(words('Add to a basket', 'Ajouter à un panier')), 'basket', 'offerBaskets()', 'desk')}
    <div id="desk_basket_menu"></div>
    ${
      isBasket
        ? tool(label(call, 'diff_remove_from_basket'), 'minus', 'removeSelectedDocsFromBasket()')
        : isEditor && tool(label(call, 'main_delete'), 'trash', 'removeSelectedDocs()')
    }
  </div>`;
}

/** Of a page whose documents have all left the list, only the total is told. */
export const listRange = (call: Call, first: number, count: number, total: number) =>
  count > 0 ? writeRange(call, first, count, total) : total.toLocaleString(call.language);

export function pagingBar(
  call: Call,
  search: Query,
  { total, size, page, pages, documents }: ReturnType<typeof pageOfList>,
) {
  // Read through orderOf, as the sorting itself does, so the order shown is the one applied even
  // when the search names an unknown field.
  const { field, way } = orderOf(search);
  // A step outside 1 to `pages` is drawn disabled rather than left out. On a single page both are:
  // they lead to 0 and 2.
  const step = (name: Words, icon: string, to: number, onclick: string) =>
    iconButton(`icon-chevron-${icon}`, call.say(name), {
      id: `desk_page_${icon}`,
      disabled: to < 1 || to > pages,
      onclick,
    });
  // Counts from zero: page 3 with 50 on a page begins at 100.
  const first = (page - 1) * size;
  // The largest choice equals the limit in sizeOf; a larger one would be cut down to 200 there.
  const sizes = Object.fromEntries([20, 50, 100, 200].map((count) => [count, String(count)]));
  // The hidden field holds the page after pageOfList has brought it into range, not the number
  // asked for. The range uses the count of documents really on the page: of 45 with 20 on a page,
  // the third has first 40 and count 5.
  return html`<div class="desk__paging">
    <input type="hidden" id="pg" value="${page}" />
    <select
      name="sort"
      class="form-control"
      aria-label="${call.say(words('Order', 'Ordre'))}"
      onchange="desk.sort(this.value)"
    >
      ${options(call.sayAll(ORDERS), `${field} ${way}`)}
    </select>
    <select
      name="nb_docs"
      class="form-control"
      title="${call.say(words('Documents on a page', 'Documents par page'))}"
      aria-label="${call.say(words('Documents on a page', 'Documents par page'))}"
      onchange="desk.list('nb_docs=' + this.value)"
    >
      ${options(sizes, size)}
    </select>
    <span class="desk__range" role="status">${listRange(call, first, documents.length, total)}</span>
    ${step(words('Previous page', 'Page précédente'), 'left', page - 1, js`desk.list(${`pg=${page - 1}`})`)}
    ${step(words('Next page', 'Page suivante'), 'right', page + 1, 'desk.showNextPage()')}
  </div>`;
}
