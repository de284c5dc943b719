/*
 * Builds the table of entries of a knowledge base, both inside the whole page and alone when a
 * letter or a search asks for a new list. entryList picks and sorts the entries, and columnsOf
 * says how each is shown. The cells are more than display: the client finds them by their ids and
 * fills the editing form from them, so ids and contents are bound to its scripts.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { foldText } from '../../core/fold-text';
import { html, type HtmlValue } from '../../core/html';
import { TEXT_LANGUAGES, words, type Words } from '../../core/words';
import { baseOf, tableOf, type Base } from '../../data/bases';
import type { BaseEntry } from '../../data/term-bases';
import { label } from '../pieces/labels';
import { openedWith } from '../pieces/opening';
import { buttonBar, editButton } from '../pieces/page';
import { js } from '../pieces/script';
import { table, type Column } from '../pieces/table';

export const TITLES = {
  term: words('Term', 'Terme'),
  name: words('Name', 'Nom'),
  synonym: words('Synonym', 'Synonyme'),
  language: words('Language', 'Langue'),
  category: words('Category', 'Catégorie'),
  coefficient: words('Coefficient', 'Coefficient'),
  alias: words('Other names', 'Autres noms'),
  list: words('Terms', 'Termes'),
  both: words('Both ways', 'Dans les deux sens'),
  longitude: words('Longitude', 'Longitude'),
  latitude: words('Latitude', 'Latitude'),
};

const NOTHING = words('No entry matches.', 'Aucune entrée ne correspond.');

/**
 * Appended to the handlers that open the form for the base gis, here and at the page's add button.
 */
export const SHOW_MAP = "createToggleGIS({ width: 100, graphId: 'place' })";

/**
 * Each base gets the name with its tick box first and the actions last; only the columns between
 * differ.
 */
function columnsOf(call: Call, base: Base): Column<BaseEntry>[] {
  /** The client reads an entry from these cells. */
  const column = (
    title: Words,
    cell: string,
    text: (entry: BaseEntry) => HtmlValue,
    atEnd = false,
  ): Column<BaseEntry> => ({
    title: call.say(title),
    // The prefix and the entry's id make up the address of the cell: the language of entry 7 is in
    // "lg_7". A changed prefix would leave the client without that value.
    cell: (entry) => html`<span id="${cell}_${entry.id}">${text(entry)}</span>`,
    atEnd,
  });
  const others = ({ termsList }: BaseEntry) => termsList.join(', ');
  // An entry with no language, or with one other than these two, gets an empty cell.
  const language = column(TITLES.language, 'lg', ({ lang }) =>
    lang === 'en' || lang === 'fr' ? call.say(TEXT_LANGUAGES[lang]) : undefined,
  );
  // An entry stored without a coefficient shows 1, the same value that the export assumes for it.
  const coefficient = column(TITLES.coefficient, 'dc', (entry) => entry.coefficient ?? 1, true);
  // The columns of all bases are built and one set is used; the Record type makes the compiler ask
  // for a set when a base is added.
  const columns: Record<Base, Column<BaseEntry>[]> = {
    term: [language, column(TITLES.category, 'cat', ({ category }) => category)],
    syno: [
      column(TITLES.synonym, 'lex1', others),
      column(TITLES.both, 'tr', ({ isSymmetric }) =>
        call.say(isSymmetric ? words('yes', 'oui') : words('no', 'non')),
      ),
      language,
      coefficient,
    ],
    alias: [column(TITLES.alias, 'alias', others), coefficient],
    list: [
      column(TITLES.list, 'list', others),
      {
        title: 'Hashtags',
        // Not made by the helper above, because here the id comes before the name. Entries without
        // hashtags count 0.
        cell: ({ id, hashtags = [] }) =>
          html`<span id="${id}_hashtagscount" data-hashtagcount="${hashtags.length}"
            >${hashtags.length}</span
          >`,
        atEnd: true,
      },
      coefficient,
    ],
    gis: [
      column(TITLES.alias, 'alias', others),
      column(TITLES.longitude, 'x', ({ lng }) => lng, true),
      column(TITLES.latitude, 'y', ({ lat }) => lat, true),
    ],
  };
  /** The client fills the form from the row, which may be older than what is stored. A parallel view has a form of its own. */
  const noteOpening = (entry: BaseEntry) =>
    js`; Qiv.one('#kdbadd').elements.opened.value = ${openedWith({ coefficient: 1, ...entry }).opened}`;
  // A position's numbers and a synonym's direction are handed over as arguments, the latter as
  // false when it isn't set. The gis call ends with a semicolon because SHOW_MAP follows it.
  const edit = ({ id, value, lng, lat, isSymmetric = false }: BaseEntry) =>
    base === 'gis'
      ? js`UpdateGisForm(${id}, ${value}, ${lng}, ${lat}); ` + SHOW_MAP
      : js`Update(${id}, ${base}, ${isSymmetric})`;
  return [
    {
      title: call.say(base === 'term' || base === 'syno' ? TITLES.term : TITLES.name),
      // The box carries the id of the entry and the span its name, so that ticking and filling the
      // form can each find what they need.
      cell: ({ id, value }) =>
        html`<label class="checkbox"
          ><input type="checkbox" value="${id}" /><span id="lex0_${id}">${value}</span></label
        >`,
    },
    ...columns[base],
    {
      title: label(call, 'main_actions'),
      // The form is filled first, and then the state of the entry as it was drawn is noted in its
      // field "opened".
      cell: (entry) => buttonBar([editButton(call, entry.value, edit(entry) + noteOpening(entry))]),
      atEnd: true,
    },
  ];
}

/** The entries that begin with `letter`, or, with `search`, that hold it. */
export function entryList(call: Call, base: Base, letter = '', isSearch = false) {
  // The wanted text and the entries are folded alike, so the comparison doesn't depend on how
  // either was written.
  const wanted = foldText(letter);
  // A search looks through the name and the other terms, joined by a bar so that a match can't run
  // from the end of one into the next. A letter looks at the beginning of the name only. Sorting
  // follows the person's language and makes a new array.
  const entries = tableOf(call, base)
    .filter(({ value, termsList }) =>
      isSearch
        ? foldText([value, ...termsList].join('|')).includes(wanted)
        : foldText(value).startsWith(wanted),
    )
    .toSorted((one, other) => one.value.localeCompare(other.value, call.language));
  return table(entries, columnsOf(call, base), call.say(NOTHING));
}

export default {
  // Answers the table alone, for the letter buttons and the search field. A missing letter falls
  // back to an empty text and gives the whole list.
  list: (call) => ({
    html: entryList(call, baseOf(call), call.asked.texts('letter')[0], call.asked.has('search')),
  }),
} satisfies ClassicModule;
