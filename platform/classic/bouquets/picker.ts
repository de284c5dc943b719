/*
 * Answers the picker with which a form chooses bouquets. `getInputSearch` draws the search field
 * with its list, or the list alone, and `items` builds that list from bouquets and favourite
 * sources. Since a selection consists of bouquet ids, `create_bouquet` finds or makes a bouquet
 * with just the one source for a favourite. `creationForm` and `created` are the two halves of
 * making something new, form and result; `updateForm` and `create_community` use them for
 * communities.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { foldText } from '../../core/fold-text';
import { html, type Html } from '../../core/html';
import { words } from '../../core/words';
import { refuse } from '../pieces/answers';
import { buttonBar } from '../pieces/page';
import { js } from '../pieces/script';

const SCRIPT = 'server-scripts/bouquet-list.js';
const SEARCH = words('Search bouquets and sources', 'Chercher des bouquets et des sources');

/** Every third source is among the favourites. */
const favourites = ({ table, world }: Call) =>
  world.sources.filter(({ id }, index) => index % 3 === 0 && table('sources').get(id));

/** The bouquet that a favourite source has been made. */
const bouquetOf = ({ table }: Call, { id, name }: { id: string; name: string }) =>
  table('bouquets').find((bouquet) => bouquet.name === name && bouquet.sources.join() === id);

function items(call: Call): Html {
  const { asked } = call;
  // Tells several pickers on one page apart: it is part of the element ids and the key into
  // `Qiv.bouquets_inputs`.
  const prefix = asked.text('prefix');
  // Query and names are folded alike before they are compared. Without a query the wanted text is
  // empty, which every name includes, so the full list appears.
  const wanted = foldText(asked.texts('query')[0] ?? '');
  const item = (kind: 'bouquet' | 'bookmark', icon: string, { id, name }: { id: string; name: string }) => {
    // A bookmark is never marked as chosen: `bouquet_ids` holds ids of bouquets, and a source's id
    // could equal one of them by chance.
    const isChosen = kind === 'bouquet' && asked.list('bouquet_ids').includes(id);
    // The request's own `jsaction` says the same; a script is never sent back as it came.
    return html`<button
      type="button"
      id="${prefix}_${kind}_listchoice_${id}"
      class="${isChosen ? 'bouquet_listchoice_disabled' : 'bouquet_listchoice'}"
      aria-pressed="${String(isChosen)}"
      onclick="${js`Qiv.bouquets_inputs[${prefix}].onClickBouquetList(${id}, this)`}"
    >
      <i class="icon-${icon}" aria-hidden="true"></i>${name}
    </button>`;
  };
  const isFound = ({ name }: { name: string }) => foldText(name).includes(wanted);
  const sources = asked.flag('with_bk') ? favourites(call) : [];
  // Runs parallel to `sources`: `made[index]` is the bouquet of `sources[index]`, or undefined
  // where none has been made yet.
  const made = sources.map((source) => bouquetOf(call, source));
  // Bouquets made from a favourite are left out here, as they appear among the favourites. When
  // favourites are not asked for, `made` is empty and these bouquets stay in this list.
  const bouquets = asked.flag('with_bq') ? call.table('bouquets').filter((one) => !made.includes(one)) : [];
  // The favourites are filtered inside `flatMap`, because filtering them beforehand would shift
  // the indexes against `made`. A favourite that has its bouquet is drawn as that bouquet, with
  // the bouquet's id, and otherwise as a bookmark with the source's id. Groups without a match are
  // dropped, so no title stands alone.
  const groups = [
    {
      title: words('Bouquets', 'Bouquets'),
      found: bouquets.filter(isFound).map((one) => item('bouquet', 'rss', one)),
    },
    {
      title: words('Favourite sources', 'Sources favorites'),
      found: sources.flatMap((source, index) =>
        isFound(source) ? item(made[index] ? 'bouquet' : 'bookmark', 'star', made[index] ?? source) : [],
      ),
    },
  ].filter(({ found }) => found.length > 0);
  if (groups.length === 0)
    return html`<p class="bouquet_list_title">${call.say(words('Nothing found.', 'Aucun résultat.'))}</p>`;
  return html`${groups.map(
    ({ title, found }) =>
      html`<div class="bouquet_list_title">${call.say(title)}</div>
        ${found}`,
  )}`;
}

/** A form of the picker's creation area. It stands inside another form, so its fields have no names. */
export function creationForm(call: Call, action: string, fields: Record<string, string>): ClassicAnswer {
  const create = {
    label: call.say(words('Create', 'Créer')),
    icon: 'plus',
    onclick: js`bouquetsCreate(this, ${action})`,
  };
  // Each key becomes a `data-field`, by which a script can find the input, and each value its
  // caption.
  const inputs = Object.entries(fields).map(
    ([name, text]) =>
      html`<label class="classic-field">${text}<input class="form-control" data-field="${name}" /></label>`,
  );
  return {
    jsFiles: [SCRIPT],
    html: html`<div class="nosubmit" data-creation>
      ${inputs}${buttonBar([create])}
      <p class="configuration_item_bouquets_info" role="status"></p>
    </div>`,
  };
}

/** Keeps a new bouquet, and answers what `bouquetsCreate` hands to the picker. */
export function created(call: Call, name: string, sources: string[]): ClassicAnswer {
  const { id } = call.table('bouquets').add({ name, sources });
  const message = call.say(words(`“${name}” is created and chosen.`, `« ${name} » est créé et sélectionné.`));
  // The table keeps the name as it was typed. Only the copies in the answer are turned into
  // markup, and `String` makes plain strings of them for the JSON.
  return { YUIParam: { id, name: String(html`${name}`), message: String(html`${message}`) } };
}

export default {
  getInputSearch(call) {
    const { asked } = call;
    // While someone is typing, only the list is sent, so the search field itself is not replaced.
    if (asked.flag('list_only')) return { html: items(call) };
    const [prefix, withSources] = [asked.text('prefix'), asked.flag('with_bk')];
    // The script takes along the prefix and the two flags of this request, so that a search can
    // ask for the same kinds of entries again.
    const search = js`bouquetsListSearch(${prefix}, ${withSources}, ${asked.flag('with_bq')}, this.value)`;
    // Enter is swallowed in the search field, since it would otherwise submit the form around the
    // picker. The id of the list depends on whether favourites are in it.
    return {
      jsFiles: [SCRIPT],
      html: html`<input
          type="search"
          class="form-control nosubmit"
          placeholder="${call.say(SEARCH)}"
          aria-label="${call.say(SEARCH)}"
          oninput="${search}"
          onkeydown="return event.key !== 'Enter'"
        />
        <div
          id="${withSources ? 'bouquet_bk_list_action_' : 'bouquet_list_action_'}${prefix}"
          class="bouquet_list"
        >
          ${items(call)}
        </div>`,
    };
  },

  // Drops the ids of bouquets that no longer exist and keeps the order of the others.
  checkSelection: ({ asked, table }) => ({
    YUIParam: { selection: asked.list('bouquet_ids').filter((id) => table('bouquets').get(id)) },
  }),

  create_bouquet(call) {
    // Looks among the favourites only, so the id of any other source is refused like an unknown
    // one.
    const source = favourites(call).find(({ id }) => id === call.asked.text('id'));
    if (!source) return refuse(call, words('There is no such source.', 'Cette source n’existe pas.'));
    // A bouquet that was made earlier from this source is used again, so asking twice does not
    // make two.
    const bouquet =
      bouquetOf(call, source) ?? call.table('bouquets').add({ name: source.name, sources: [source.id] });
    // The answer's `html` is the bare id here, not markup.
    return { html: bouquet.id };
  },

  updateForm: (call) =>
    creationForm(call, 'mod=bouquets&action=create_community', {
      name: call.say(words('Name of the community', 'Nom de la communauté')),
    }),

  create_community(call) {
    call.need('editor');
    // A name of nothing but spaces is empty after `trim` and is refused like a missing one.
    const name = call.asked.texts('name')[0]?.trim();
    return name
      ? created(call, name, [])
      : refuse(call, words('A name is needed.', 'Un nom est nécessaire.'), 'name');
  },
} satisfies ClassicModule;
