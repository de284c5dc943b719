/*
 * Draws the page of one knowledge base and carries out what its form and buttons ask. The request
 * names the base, and from that follow the menu's selection, the editor, the letter index and the
 * list. Saving reads the form into an entry, merges it with what is stored, checks the result and
 * only then writes it. Saving and deleting both end in the same page, drawn from the tables as
 * they are by then.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import {
  addEntry,
  baseOf,
  BASES,
  findTwin,
  isPosition,
  placeOf,
  tableOf,
  type Base,
  type EntryValues,
} from '../../data/bases';
import { refuse, type Objection } from '../pieces/answers';
import { label } from '../pieces/labels';
import { MULTI_STRING_SCRIPT } from '../pieces/multi-string';
import { keepOthersChanges } from '../pieces/opening';
import { buttonBar, header, sideMenu } from '../pieces/page';
import { goTo, js } from '../pieces/script';
import { entryEditor } from './editor';
import { entryList, SHOW_MAP } from './list';

/**
 * The action comes last in the object, so it wins over one that placeOf might give.
 */
const queryOf = (base: Base, action: string) => String(new URLSearchParams({ ...placeOf(base), action }));

/** What narrows the list: the beginning of the names, or a text that the entries hold. */
function readNarrowing({ asked }: Call) {
  const letter = asked.texts('letter')[0] ?? '';
  // An empty search counts as no search, so the whole list appears and "All" is the pressed
  // button.
  return { letter, isSearch: Boolean(letter) && asked.has('search') };
}

/**
 * The letters and the search exclude each other: a button is drawn as pressed only when no search
 * is on, and the search field is filled only when one is.
 */
function letterIndex(call: Call, base: Base) {
  const { letter: shown, isSearch } = readNarrowing(call);
  const address = `ajax.php?${queryOf(base, 'list')}`;
  // Runs in front of each request for the list. In a button's handler "this" is that button, which
  // alone becomes pressed; in the form's handler "this" is the form, which equals no button, so a
  // search releases them all.
  const mark =
    "for (const other of Qiv.all('.kdbm-letters button')) other.ariaPressed = String(other === this);";
  const letter = (text: string, value: string) =>
    html`<button
      type="button"
      class="mdc-button"
      aria-pressed="${String(!isSearch && value === shown)}"
      onclick="${mark + js`Letter(${address}, true, ${value})`}"
    >
      ${text}
    </button>`;
  // "All" is a letter button with an empty value: every name begins with an empty text, so
  // entryList leaves nothing out.
  return html`<div class="kdbm-letters">
      ${letter(call.say(words('All', 'Tout')), '')}${'ABCDEFGHIJKLMNOPQRSTUVWXYZ'.split('').map((value) => letter(value, value))}
    </div>
    <div class="kdbm-tools">
      ${buttonBar([
        { label: call.say(words('Tick all', 'Tout cocher')), onclick: 'CheckAll()' },
        { label: call.say(words('Untick all', 'Tout décocher')), onclick: 'UnCheckAll()' },
      ])}
      <form
        class="classic-search"
        role="search"
        onsubmit="${mark + js`Letter(${address}, !Qiv.one('#letter').value); return false`}"
      >
        <input
          type="search"
          class="form-control"
          id="letter"
          value="${isSearch && shown}"
          aria-label="${label(call, 'search')}"
          placeholder="${label(call, 'search_on_enter')}"
        />
      </form>
    </div>`;
}

function page(call: Call): ClassicAnswer {
  const base = baseOf(call);
  const { letter, isSearch } = readNarrowing(call);
  // The counts are of whole bases, whatever letter or search narrows the list.
  const bases = Object.entries(BASES).map(([key, { name }]) => ({
    label: call.say(name),
    count: tableOf(call, key as Base).all().length,
    selected: key === base,
    onclick: goTo(placeOf(key as Base)),
  }));
  // Export and deletion carry the base in their query, while the editor's button works on the form
  // that is already in the page.
  const actions = buttonBar([
    {
      label: call.say(words('Export', 'Exporter')),
      icon: 'download',
      onclick: js`xExport(${`/mod/kdbm/export.php?${queryOf(base, 'export')}`})`,
    },
    {
      label: label(call, 'main_delete'),
      icon: 'trash',
      onclick: js`Delete(${queryOf(base, 'delete')})`,
      ticks: { least: 1, hint: label(call, 'ErrorCheckOntConcept').replace('%s', '1') },
    },
    {
      label: call.say(BASES[base].add),
      icon: 'plus',
      look: 'main',
      onclick: base === 'gis' ? `Add(); ${SHOW_MAP}` : 'Add()',
    },
  ]);
  // The hidden "kdbmcontext" holds the key of the base for scripts in the page. The map's script
  // is loaded for gis alone, the one base whose buttons use SHOW_MAP.
  return {
    jsFiles: [
      'scripts/mod/kdbm/kdbmstatic.js',
      MULTI_STRING_SCRIPT,
      ...(base === 'gis' ? ['scripts/qivGIS.js'] : []),
    ],
    left: sideMenu('kdbm', label(call, 'kdbm_module_name'), bases),
    right: html`${header(call.say(BASES[base].name), call.say(BASES[base].about), html`<div id="menu_action">${actions}</div>`)}
      <span id="kdbmcontext" hidden>${base}</span>
      ${entryEditor(call, base)}
      <div id="kdbdisplay">
        ${letterIndex(call, base)}
        <div id="frmlist" onchange="showTicks()">${entryList(call, base, letter, isSearch)}</div>
      </div>`,
  };
}

/**
 * Turns the form's fields into the values of an entry without judging them; findFault does that
 * later. A missing field reads as an empty text, and blank items of a repeated field are dropped.
 */
function readEntry({ asked }: Call, base: Base): EntryValues {
  const text = (name: string) => asked.texts(name)[0]?.trim() ?? '';
  const values = (name: string) => asked.list(name).flatMap((value) => value.trim() || []);
  // A blank field means 1. A typed "0" stays 0, because the fallback tests the text and not the
  // number.
  const coefficient = Number(text('kdc') || 1);
  switch (base) {
    case 'term':
      return { value: text('lexeme'), termsList: [], lang: text('klg'), category: text('kcat') };
    case 'syno':
      // The synonym is a list of one term, or an empty list when the field is blank, which
      // findFault then refuses.
      return {
        value: text('lexeme1'),
        termsList: [text('lexeme2')].filter(Boolean),
        lang: text('klg'),
        isSymmetric: asked.flag('ktr'),
        coefficient,
      };
    case 'gis':
      return {
        value: text('label'),
        termsList: values('alias'),
        lng: Number(text('coordx')),
        lat: Number(text('coordy')),
      };
    // For alias and list, the repeated field bears the name of the base itself.
    default:
      return { value: text('lexeme'), termsList: values(base), coefficient };
  }
}

/** The field that holds the name of an entry. */
const nameField = (base: Base) => ({ gis: 'label', syno: 'lexeme1' })[base as string] ?? 'lexeme';

/**
 * Gives the message and the field it concerns, or undefined when the entry may be stored. The
 * checks go from the cheapest to the search for a twin, and the first fault found is the one
 * reported.
 */
function findFault(call: Call, base: Base, values: EntryValues): Objection | undefined {
  const name = nameField(base);
  if (!values.value) return [words('Give the entry a name.', 'Donnez un nom à l’entrée.'), name];
  if (base === 'gis' && !isPosition(values))
    return [words('There is no such position.', 'Cette position n’existe pas.'), 'coordx'];
  // A term has no others, and for a position they are optional; the remaining bases make no sense
  // without them.
  if (base !== 'gis' && base !== 'term' && values.termsList.length === 0)
    return [words('Give at least one other term.', 'Indiquez au moins un autre terme.'), 'lexeme2'];
  const twin = findTwin(call, base, values);
  // An entry that is being edited finds itself as its twin, which is no fault. A new one is sent
  // with "-1" as its id, so whatever twin it finds counts.
  return twin && twin.id !== call.asked.text('update')
    ? [words('This entry exists already.', 'Cette entrée existe déjà.'), name]
    : undefined;
}

/**
 * "-1" stands for a new entry. Another id that the table doesn't hold means that the entry went
 * away after the form was opened, and saving would bring it back.
 */
function save(call: Call): ClassicAnswer {
  const base = baseOf(call);
  const id = call.asked.text('update');
  const entry = tableOf(call, base).get(id);
  // The merge comes before findFault, so the check sees the values exactly as they would be
  // stored.
  const values = keepOthersChanges(call, entry, readEntry(call, base));
  if (!entry && id !== '-1')
    return refuse(call, words('This entry has been deleted.', 'Cette entrée a été supprimée.'));
  const fault = findFault(call, base, values);
  if (fault) return refuse(call, ...fault);
  // The stored object is changed in place and keeps its id and whatever the form has no field for,
  // such as hashtags.
  if (entry) Object.assign(entry, values);
  else addEntry(call, base, values);
  return page(call);
}

export default {
  page,
  add: save,
  addmore: save,
  // Without any ticked id nothing is removed and the page is simply drawn again.
  delete(call) {
    for (const id of call.asked.list('id')) tableOf(call, baseOf(call)).remove(id);
    return page(call);
  },
} satisfies ClassicModule;
