/*
 * Answers with the desk of documents: a list on the left of the reading pane, the side pane, and
 * the script that starts the viewer. A search and a basket both prepare a `List` and hand it to
 * one function that lays out the page. For a search, a followed link may first replace the
 * person's stored filters, after which the search is worked out and its page of documents fetched.
 * Two small actions answer for the list as it stands on the screen, from the ids it shows.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html, type HtmlValue } from '../../core/html';
import { words, type Words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { articlesOfBasket } from '../../newsletters/articles';
import { hiddenFields } from '../pieces/form';
import { label } from '../pieces/labels';
import { js, script } from '../pieces/script';
import { viewerScript } from './document-fragment';
import { actionBar, filterBar, listRange, pagingBar } from './list-bars';
import { linesOf, tabHeader } from './list-lines';
import { pageAfter, pageOfList, placeInList, renewFilters, searchOf, storedFilters } from './list-search';
import { sidePane } from './list-trees';

/**
 * What a search and a basket have to supply for the common page. A `basket` among the facts also
 * turns the action bar and the side pane to that basket.
 */
interface List {
  documents: CapturedDocument[];
  /** Those of its other pages, too. */
  found?: CapturedDocument[];
  whenEmpty: Words;
  top: HtmlValue;
  bottom?: HtmlValue;
  /** The words to mark in the documents. */
  terms?: string[];
  /** For the page's script. */
  facts: { basket?: string; [fact: string]: unknown };
}

function listPage(
  call: Call,
  { documents, found = documents, whenEmpty, top, bottom, terms, facts }: List,
): ClassicAnswer {
  const { asked } = call;
  const ids = documents.map(({ id }) => id);
  // A document that was open stays open as long as the list still has it, even on another page: if
  // 'b' was open and is now on page two, it stays. Otherwise the first document of this page
  // opens. With nothing to open this is undefined, and that brings out the messages for an empty
  // list.
  const open = asked.list('id_art_old').find((old) => found.some(({ id }) => id === old)) ?? ids[0];
  const [lines, reading] = [
    call.say(words('Documents', 'Documents')),
    call.say(words('Open document', 'Document ouvert')),
  ];
  const right = html`<div class="desk" inert>
      <h1 class="desk__title">${label(call, 'diff_section_validate')}</h1>
      ${top}
      <div class="desk__panes">
        <form
          name="validation"
          id="validation"
          class="desk__list"
          aria-label="${lines}"
          data-resizable
          onsubmit="return false"
        >
          ${actionBar(call, Boolean(facts.basket))}
          <div class="desk__lines">
            ${linesOf(documents, call)}${!open && html`<p class="classic-card__empty">${call.say(whenEmpty)}</p>`}
          </div>
          ${bottom}
        </form>
        <section class="desk__reading" aria-label="${reading}">
          <div id="divTabsOuter" hidden>
            <div id="divTabs">
              <ul id="ul_tabs">
                ${tabHeader(call, 'tab_list', call.say(words('From the list', 'De la liste')), false)}
              </ul>
            </div>
          </div>
          <div id="tab_content">
            <div id="tab_list_body" tabindex="0">
              ${!open && html`<p class="desk__nothing"><i class="icon-doc-text" aria-hidden="true"></i>${call.say(words('No document to show', 'Aucun document à afficher'))}</p>`}
            </div>
            <div id="webpreview_mask" class="hidden" role="status">${label(call, 'loading')}</div>
          </div>
          <div id="article_container" hidden></div>
        </section>
      </div>
    </div>
    ${script(`desk.showList(${js`${{ ...facts, ids, open, selected: asked.list('selected_docs') }}`}, () => { ${viewerScript(call, open ?? '', terms)} });`)}`;
  return { jsFiles: ['server-scripts/desk.js'], left: sidePane(call, facts.basket), right };
}

/** A link to a section, from a widget or a report, takes the place of the stored search. */
function followLink({ asked, user }: Call): void {
  // Only a bare link counts. A request that brings its own search, performs an action or opens the
  // initial validation leaves the stored filters alone.
  if (
    !asked.has('id_rubrique') ||
    asked.has('cx_status') ||
    asked.has('action') ||
    asked.text('section') === 'init_validate'
  )
    return;
  // Just these three settings outlive the link; the other stored filters are dropped, so that they
  // can't narrow the section that was asked for.
  const { nb_docs, cx_filter, order_by } = storedFilters(user);
  const filters = JSON.stringify({ section: asked.text('id_rubrique'), nb_docs, cx_filter, order_by });
  // The other preferences of the desk are kept by the spread; only the filters are replaced.
  user.preferences.diff = { ...user.preferences.diff, diff_search_filters: filters };
}

/** The list of the request's search, or of the stored one. Every action on documents answers with it. */
export function searchPage(call: Call): ClassicAnswer {
  // This has to come first, because the list may be built from the stored search that it replaces.
  followLink(call);
  const isRenewed = renewFilters(call);
  const search = searchOf(call);
  const found = pageOfList(search, call);
  // A request with `cx_status` carries a search of its own. Then the script gets no address, and
  // gets the preferences only if the filters were renewed.
  const isSearch = call.asked.has('cx_status');
  // The words to mark come from the first `req`: runs of three or more letters, digits or hyphens,
  // without operators and hashtags. 'solar AND #wind NOT gas' gives 'solar' and 'gas'.
  return listPage(call, {
    documents: found.documents,
    found: found.all,
    whenEmpty: words(
      'No document matches. Remove a filter to see more.',
      'Aucun document ne correspond. Retirez un filtre pour en voir plus.',
    ),
    top: filterBar(call, Boolean(search.number('cx_author'))),
    bottom: [hiddenFields({ id_rubrique: search.text('id_rubrique') || 0 }), pagingBar(call, search, found)],
    terms:
      (search.texts('req')[0] ?? '').match(/(?<![#\p{L}\p{N}-])(?!AND\b|NOT\b)[\p{L}\p{N}-]{3,}/gu) ?? [],
    facts: {
      statuses: search.list('cx_status'),
      docType: search.text('doc_type') || '0',
      // The chips show the search of the list, in whichever tab that was stored.
      preferences: isSearch && !isRenewed ? undefined : { ...call.user.preferences.diff },
      // A reload must neither repeat an action nor follow a link again.
      address: isSearch ? undefined : 'mod=diff&section=validate',
    },
  });
}

export default {
  page: searchPage,
  search: searchPage,
  page_after: (call) => ({ YUIParam: { page: pageAfter(call.asked.list('shown'), call) } }),
  range(call) {
    const { first, count, total } = placeInList(call.asked.list('shown'), call);
    return { YUIParam: { range: listRange(call, first, count, total) } };
  },

  // A basket has no pages, so `found` is left out and falls back on its documents. Articles whose
  // document is gone from the table or lies in the trash are skipped, and a basket with nothing
  // else shows as empty.
  basket(call) {
    const { id, newsletter } = call.find('baskets', call.asked.text('basket_id'));
    return listPage(call, {
      documents: articlesOfBasket(id, call)
        .flatMap(({ article }) => call.table('capitalized-documents').get(article) ?? [])
        .filter(({ status }) => status !== 'trash'),
      whenEmpty: words(
        'This basket is empty. Drag documents onto it to fill it.',
        'Ce panier est vide. Glissez-y des documents pour le remplir.',
      ),
      // The way back to the search needs its chips.
      top: html`<div id="basket_header_${id}" class="desk__basket"></div>
        <div id="diff_chips" hidden></div>`,
      facts: { basket: id, newsletter },
    });
  },
} satisfies ClassicModule;
