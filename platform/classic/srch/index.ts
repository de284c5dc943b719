/*
 * Searches the documents and draws the result, with the bouquets as a menu beside it. `page`
 * narrows in steps: the words go to `findDocuments`, then the hashtags filter, then the chosen
 * bouquet. The menu counts are taken before that last step, so they tell what each bouquet would
 * show. No search is kept on the server: the form carries words and hashtags, and the address
 * carries the bouquet.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { dayOf } from '../../data/widget-contents';
import { findDocuments } from '../../domain/documents';
import { label } from '../pieces/labels';
import { button, followed, header, sideMenu } from '../pieces/page';
import { documentLink } from '../pieces/rankings';
import { js, script } from '../pieces/script';
import { askedHashtags, spelledOut } from '../pieces/search-form';
import { table } from '../pieces/table';

/**
 * Limits the rows of the table; the counts cover everything found.
 */
const MOST_SHOWN = 50;

const HINT = words('Words, #hashtag, !list or alias?', 'Mots, #hashtag, !liste ou alias?');

/** Any of the chosen hashtags will do. */
function hashtagField(selected: string[]) {
  const view = {
    target: '#srch_hashtags',
    where: 'replace',
    regionId: 'srch_hashtags',
    module: 'korvane',
    component: 'hashtags',
    view: 'hashtag-multiselect',
    viewOptions: { selected, hashtagId: 1 },
  };
  // Whoever searches before the field has come keeps them.
  const chosen = selected.map((id) => html`<input type="hidden" name="tag_values[]" value="${id}" />`);
  // The hidden inputs go once the view is there, or the old choice would be sent beside the new
  // one. If the view fails to load, the empty second handler leaves them in place, and the next
  // search still has its hashtags.
  const show = js`ViewBridge.createView(${view}).then(() => Qiv.one('#srch_chosen')?.remove(), () => {});`;
  return html`<span id="srch_chosen" hidden>${chosen}</span>
    <div id="srch_hashtags" class="classic-search__field"></div>
    ${script(show)}`;
}

/**
 * Encoding keeps an id with "&" or "=" from breaking the query. A blank id asks for all sources.
 */
const inBouquet = (id: string) => `mod=srch&id_bouquet=${encodeURIComponent(id)}`;

export default {
  page(call) {
    const [req, bouquet] = [call.asked.texts('req')[0] ?? '', call.asked.text('id_bouquet')];
    const sources = new Map(call.world.sources.map(({ id, name }) => [id, name]));
    const tags = askedHashtags(call);
    // Without chosen hashtags every document passes. The order matters further down, where the
    // table takes the first rows as the latest.
    const found = findDocuments(spelledOut(req, call), call)
      .filter(({ hashtags }) => tags.length === 0 || tags.some((id) => hashtags.includes(id)))
      .toSorted((one, other) => other.timestamp - one.timestamp);
    // A document without a source is compared as a blank id.
    const within = (ids: string[]) => found.filter(({ source }) => ids.includes(source ?? ''));
    const shown = bouquet ? within(call.find('bouquets', bouquet).sources) : found;
    // "All sources" has a blank id and so is marked as selected when the request names no bouquet.
    // `return false` keeps the browser from following the link.
    const entry = (text: string, id: string, count: number) => ({
      label: text,
      count,
      selected: id === bouquet,
      // With the words and hashtags that stand in the form, searched for or not.
      onclick: js`Qiv.getView().requestContent(${inBouquet(id)}, { form_id: 'srch_form' }); return false`,
    });
    // The search stays within the current bouquet. The callback puts the focus back into the word
    // field when the new content has come, and `return false` stops the browser's own submit.
    const send = js`Qiv.getView().requestContent(${inBouquet(bouquet)}, { form_id: this.id, callback: () => Qiv.one('#req').focus() }); return false`;
    // With the words and hashtags that stand in the form, here as well.
    const analyse = js`Qiv.getY().use('qivNlyzStatic', () => addNLYz({ bouquet: ${bouquet} }, Qiv.one('#srch_form')))`;
    // The button for the analysis needs the editor right and at least one document shown.
    const form = html`<form id="srch_form" class="classic-search" role="search" onsubmit="${send}">
      <input
        class="form-control"
        id="req"
        name="req"
        size="40"
        value="${req}"
        placeholder="${call.say(HINT)}"
        aria-label="${label(call, 'search')}"
      />
      ${hashtagField(tags)}
      <div class="menu_actions">
        <button class="mdc-button mdc-button--unelevated">${label(call, 'search')}</button>
        ${call.may('editor') && shown.length > 0 && button({ label: call.say(words('Analyse', 'Analyser')), onclick: analyse })}
      </div>
    </form>`;
    // With 1234 documents and English as the language the line reads "The latest 50 of 1,234". For
    // none or a single one it is left out below.
    const [total, count] = [shown.length.toLocaleString(call.language), Math.min(MOST_SHOWN, shown.length)];
    const counted = words(`The latest ${count} of ${total}`, `Les ${count} plus récents sur ${total}`);
    return {
      jsFiles: ['scripts/qivSrchAutocomplete.js'],
      left: followed(
        'srch_bouquets',
        sideMenu('srch', label(call, 'bouquets_module_name'), [
          entry(call.say(words('All sources', 'Toutes les sources')), '', found.length),
          ...call
            .table('bouquets')
            .all()
            .map(({ id, name, sources: ids }) => entry(name, id, within(ids).length)),
        ]),
      ),
      right: html`${header(
        label(call, 'srch_module_name'),
        followed('srch_count', count > 1 && call.say(counted)),
        form,
      )}
      ${followed(
        'srch_found',
        table(
          shown.slice(0, MOST_SHOWN),
          [
            {
              title: call.say(words('Document', 'Document')),
              cell: (document) => documentLink(document, label(call, 'srch_module_name')),
            },
            { title: call.say(words('Source', 'Source')), cell: ({ source }) => sources.get(source ?? '') },
            {
              title: call.say(words('Date', 'Date')),
              cell: ({ timestamp }) => dayOf(timestamp, call.language),
              atEnd: true,
            },
          ],
          call.say(words('No document matches.', 'Aucun document ne correspond.')),
        ),
      )}`,
    };
  },
} satisfies ClassicModule;
