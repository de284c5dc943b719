/* The indexed view of a source's profile: its documents or its discussions, with the controls that capture them. */
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import { html, type Html } from '../../core/html';
import { textQuery } from '../../core/text-query';
import { outsideLink } from '../../core/web-address';
import { words } from '../../core/words';
import { dayOf } from '../../data/widget-contents';
import { writerOf } from '../../domain/authors';
import { relevanceOf, searchedText } from '../../domain/documents';
import { commentsOf, indexOf, keptOf, readingOf, type IndexEntry } from '../../sources/source-index';
import { VIEWER_PICTURES } from '../diff/document-pictures';
import { windowOf } from '../diff/document-window';
import { label } from '../pieces/labels';
import { inPeriod, nothing, pageOfList, tell, volumeOf, widgetOf } from '../pieces/live-widgets';
import { iconButton } from '../pieces/page';
import { js, script } from '../pieces/script';

/** The order that shows the discussions. */
const TALK = 'comments';
const STARS = `${VIEWER_PICTURES}relevance_`;
const NOT_CAPTURED = -2;

/**
 * The person's own vote wins over the document's relevance, which is rounded: 2.4 shows as 2. A
 * kept document with neither gives 0, distinct from the value for one that isn't kept.
 */
export function relevanceShown({ user }: Call, entry: IndexEntry): number {
  const kept = keptOf(entry);
  return kept ? (kept.votes[user.id] ?? Math.round(relevanceOf(kept) ?? 0)) : NOT_CAPTURED;
}

const askedSource = ({ asked }: Call) => asked.text('_CF_select_source');

/**
 * The bar draws the element with this id and `discussions` passes the id to the viewer, so both
 * have to take it from here.
 */
const searchAnchor = ({ asked }: Call) => `community_searching_${asked.text('parent_id')}`;

/**
 * `period` and `query` are the names of request fields, not their values, as the two widgets send
 * them under different names.
 */
function found(call: Call, period: string, query: string): IndexEntry[] {
  const isInPeriod = inPeriod(call, asText(call.body[period]));
  const matches = textQuery(asText(call.body[query]));
  return indexOf(call, [askedSource(call)]).filter(
    ({ document }) => isInPeriod(document) && matches(searchedText(document, call)),
  );
}

/** The one that the person chose last; before that, where the source's latest document went. */
function sectionOf(call: Call): string {
  const latest = indexOf(call, [askedSource(call)]).flatMap(({ document }) => document.rubriques);
  // The first id that still has a section wins: if the saved 7 is gone and the documents name 3,
  // the answer is 3. Without a match it's the first section of the table, and an empty string when
  // there is none.
  const known = [readingOf(call).section, ...latest].find((id) => call.table('rubriques').get(id));
  return known ?? call.table('rubriques').all()[0]?.id ?? '';
}

function bar(call: Call, section: string, showsTalk: boolean): Html {
  const view = (name: string, sort: string, isShown: boolean) =>
    html`<button
      type="button"
      class="mdc-button"
      aria-pressed="${String(isShown)}"
      onclick="${tell(call, js`${{ sort }}`)}"
    >
      ${name}
    </button>`;
  // Goes down from the sections without a parent, each followed by its children. Plain spaces
  // would collapse in HTML, so depth 2 is indented by 6 hard spaces.
  const branch = (parent: string | null, depth: number): Html[] =>
    call
      .table('rubriques')
      .filter(({ parentId }) => parentId === parent)
      .flatMap(({ id, name }) => [
        html`<option value="${id}" ${id === section && html`selected`}>
          ${'\u00a0'.repeat(depth * 3)}${name}
        </option>`,
        ...branch(id, depth + 1),
      ]);
  // Runs in the browser, where `this` is the list. The documents are reloaded on completion, since
  // a reload sent earlier could be drawn with the former section.
  const choose = `Qiv.IOTOOLS.jsonRequest('ajax.php', {
    method: 'POST',
    data: { mod: 'coll', action: 'set_reader_section', id_rubrique: this.value },
    on: { complete: () => ${widgetOf(call)}.updateDocuments() },
  })`;
  return html`<div class="reader-bar print-hide">
    ${view(call.say(words('Documents', 'Documents')), 'date', !showsTalk)}
    ${view(call.say(words('Discussions', 'Discussions')), TALK, showsTalk)}
    ${
      section &&
      html`<label>
        ${call.say(words('Capture into', 'Capitaliser dans'))}
        <select class="form-control" onchange="${choose}">
          ${branch(null, 0)}
        </select>
      </label>`
    }
    ${showsTalk && html`<div id="${searchAnchor(call)}" class="reader-bar__search"></div>`}
  </div>`;
}

/**
 * Yields script text that looks the widget up at the click; the docid has to be the one that
 * `block` gives to the listener.
 */
const listenerOf = (docid: string) => js`Qiv.getWidgetManager().getWidgetWithId(${docid})`;

function tools(call: Call, entry: IndexEntry): Html {
  const kept = keptOf(entry);
  const tool = (className: string, key: string, icon: string, onclick: string) =>
    iconButton(`icon-${icon}`, label(call, key), { class: className, onclick });
  // Both states are in the markup and `kept` decides which one is hidden. The edit button has no
  // action before capture, as there is no document id to open yet. The empty element at the end is
  // where the vote bar goes, and its `data-docid` is what the vote handler reads.
  return html`<div class="reader-item__tools print-hide">
    <div class="stick_edit_button" ${!kept && html`style="display: none"`}>
      ${tool('editNewsArticle', 'my_edit_article', 'pencil', kept ? js`Qiv.getView().openWindow({ url: ${windowOf(kept.id)} })` : '')}
      ${tool('refuseNewsArticle', 'my_refuse_article', 'trash', `${listenerOf(entry.docid)}.removeDocument(this)`)}
    </div>
    <div class="stick_reader">
      <button
        type="button"
        class="stick_label mdc-button"
        onclick="${listenerOf(entry.docid)}.onStick(this)"
        ${kept && html`style="visibility: hidden"`}
      >
        ${label(call, 'collect_document')}
      </button>
      <div id="stick_${call.asked.text('parent_id')}_${entry.docid}" data-docid="${entry.docid}"></div>
    </div>
  </div>`;
}

function block(call: Call, entry: IndexEntry, section: string): Html {
  const { docid, document } = entry;
  const parent = call.asked.text('parent_id');
  const kept = keptOf(entry);
  const params = {
    idContainer: parent,
    idRubrique: section,
    sourcekey: document.source,
    url: document.url,
    docid,
    crc32Url: docid,
    initialRelevance: relevanceShown(call, entry),
    initialImage: `${STARS}0.gif`,
    get_comments: commentsOf(call, entry).length > 0 ? 2 : 0,
  };
  // `idContainer` has to equal the id of the empty element in `tools`. `value` is the document's
  // relevance, while the listener's `initialRelevance` prefers the person's own vote.
  const votes = {
    id: `${parent}_${docid}`,
    idContainer: `stick_${parent}_${docid}`,
    imagesPrefix: STARS,
    value: kept && relevanceOf(kept),
    capitalized: Boolean(kept?.votes[call.user.id]),
    capitalizedId: kept?.id ?? false,
  };
  // Without a section `tools` isn't drawn, so the vote bar would have no element to go into; the
  // condition reaches the browser as a plain `true` or `false`.
  const start = js`{
    new qivSourcesReaderListener(${docid}, ${params});
    if (${Boolean(section)}) new qivRelevanceVoteRateBar(${votes}).display();
  }`;
  // False when the author isn't asked for, and then filtered out below together with its
  // separator.
  const author = call.asked.flag('_CF_display_author') && writerOf(document);
  return html`<div
      class="document_block reader-item my_srcread_res ${readingOf(call).read.has(docid) ? 'article_read' : 'article_unread'}"
    >
      <div class="document_info">
        ${[dayOf(document.timestamp, call.language), author].filter(Boolean).join(' · ')}
      </div>
      <div class="document_title">
        ${outsideLink(document.url, document.title, html`onclick="${listenerOf(docid)}.onRead(this)"`)}
      </div>
      <div class="reader-item__text">${document.summary}</div>
      ${section && tools(call, entry)}
    </div>
    ${script(start)}`;
}

function discussions(call: Call, section: string): ClassicAnswer {
  const id = call.asked.text('parent_id');
  // The names `sources`, `query`, `age_restrict` and `rubrique` are also those that
  // `get_talk_message` reads.
  const options = {
    module: 'coll',
    anchor: `community_${id}`,
    id,
    sources: askedSource(call),
    rubrique: section || false,
    query: asText(call.body._CF_query),
    age_restrict: asText(call.body._CF_age),
    relevanceRatebarImagesPrefix: STARS,
    search_anchor: searchAnchor(call),
  };
  return {
    jsFiles: ['scripts/qivCommunitySources.js'],
    html: html`<div id="${options.anchor}"></div>
      ${script(js`new communitySourcesViewer(${options});`)}`,
  };
}

/** The first vote for a document captures it. */
const VOTE_CAPTURES = `window.onSourceReaderIndicatorClickAfter = (key, anchor, score) =>
  Qiv.getWidgetManager().getWidgetWithId(anchor.dataset.docid).onStick(anchor, score);`;

function documents(call: Call, section: string): ClassicAnswer {
  // The limit applies before paging: of 240 found with a limit of 100, the pager knows 100.
  // Without a limit `slice` takes them all.
  const all = found(call, '_CF_age', '_CF_query').slice(0, call.asked.number('_CF_max_documents'));
  if (all.length === 0) return nothing(call);
  const { shown, offsets, range, pager } = pageOfList(call, all);
  // The vote handler is one global function, so it's written once per answer and not in each
  // block.
  return {
    YUIParam: offsets,
    jsFiles: ['scripts/qivSourcesReaderListener.js', 'scripts/qivRateBar.js'],
    html: html`${range}
      <div class="search_res_list">${shown.map((entry) => block(call, entry, section))}</div>
      ${pager}${script(VOTE_CAPTURES)}`,
  };
}

function reader(call: Call): ClassicAnswer {
  // An empty section stands for no right to capture, and takes the section list, the tools and the
  // vote bar away all at once.
  const section = call.may('editor') ? sectionOf(call) : '';
  const showsTalk = call.asked.text('_CF_sort_by') === TALK;
  const answer = (showsTalk ? discussions : documents)(call, section);
  // `html` follows the spread so that it replaces the answer's own, while script files and offsets
  // pass through.
  return { ...answer, html: html`${bar(call, section, showsTalk)}${answer.html}` };
}

/** By module and identifier. */
export const readerWidgets: Partial<Record<string, (call: Call) => ClassicAnswer>> = {
  'coll.mysrcread': reader,
  'nlyz.mygraph_5': (call) =>
    volumeOf(
      call,
      found(call, '_CF_dt_rg', '_CF_req').map(({ document }) => document),
    ),
};
