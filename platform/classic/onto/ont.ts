/*
 * Lists the entries of one class and serves the windows and tabs in which they are read, edited,
 * created and deleted. The list opens an entry by its title, and `myAction` then picks the page,
 * graph or form by the mode. The form comes back to `save_entry`, which works by id for an
 * existing entry, so a title can be changed. Because tabs find their entry by title, saving
 * refuses a name that another entry already has. Reading is open to all who reach these actions;
 * the form, saving and deleting need the editor right.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { foldText } from '../../core/fold-text';
import { asText } from '../../core/form';
import { html } from '../../core/html';
import { labelled, words } from '../../core/words';
import { refuse } from '../pieces/answers';
import { label } from '../pieces/labels';
import { keepOthersChanges } from '../pieces/opening';
import { MULTI_STRING_SCRIPT } from '../pieces/multi-string';
import { buttonBar, header } from '../pieces/page';
import { goTo, js } from '../pieces/script';
import { table } from '../pieces/table';
import { CLASSES, classOf, ONTOLOGY, ONTOLOGY_TITLE } from './classes';
import { ATTRIBUTES, entryForm, entryGraph, entryView, TITLES, valuesOf, videos } from './entry';

const GONE = words(
  'The knowledge base has no such entry.',
  'La base de connaissances ne contient pas cette entrée.',
);
const NOT_ALLOWED = words(
  'You may not change the knowledge base.',
  'Vous ne pouvez pas modifier la base de connaissances.',
);
const BLOCKED = words(
  'The browser didn’t let the window open.',
  'Le navigateur a empêché l’ouverture de la fenêtre.',
);

/**
 * Both names are folded before they are compared, so differences that folding removes don't count.
 * Spaces around the name asked for are ignored. The search covers all classes, not just the chosen
 * one.
 */
const entryNamed = ({ table: rowsOf }: Call, name = '') =>
  rowsOf('entities').find(({ title }) => foldText(title) === foldText(name.trim()));

export default {
  page(call) {
    const chosen = classOf(call);
    // The class goes along because a new entry has no title to find it by: the "new" button passes
    // an empty concept, and the class decides what is created.
    const open = (concept: string, mode: string) =>
      js`openOntologyEntry(${ONTOLOGY}, ${concept}, ${mode}, ${chosen}, ${call.say(BLOCKED)}); return false`;
    // `classOf` has already replaced an unknown class, so this filter compares with an existing
    // one.
    const entities = call.table('entities').filter(({ entityType }) => entityType === chosen);
    const classes = Object.entries(CLASSES).map(
      ([classname, name]) =>
        html`<button
          type="button"
          class="mdc-button"
          aria-pressed="${String(classname === chosen)}"
          onclick="${goTo({ mod: 'onto', section: 'ont', classname })}"
        >
          ${call.say(name)}
        </button>`,
    );
    const actions = buttonBar([
      { label: label(call, 'onto_module_name'), icon: 'arrow-left', onclick: goTo({ mod: 'onto' }) },
      { label: label(call, 'onto_new_tabm'), icon: 'plus', look: 'main', onclick: open('', 'new') },
    ]);
    // `toSorted` returns a new array and leaves the filtered one as it was. `localeCompare` places
    // accented titles beside their plain letters, not after z.
    return {
      jsFiles: ['server-scripts/ontology-window.js', 'scripts/qivOntoWin.js'],
      right: html`${header(call.say(ONTOLOGY_TITLE), call.say(words('An entry opens in a window of its own.', 'Une entrée s’ouvre dans sa propre fenêtre.')), actions)}
        <div class="onto-classes">${classes}</div>
        ${table(
          entities.toSorted((one, other) => one.title.localeCompare(other.title)),
          [
            {
              title: call.say(TITLES.name),
              cell: ({ title }) => html`<a href="#" onclick="${open(title, 'view')}">${title}</a>`,
            },
            { title: call.say(TITLES.postIt), cell: ({ postIt }) => call.say(postIt) },
            { title: call.say(TITLES.category), cell: ({ category }) => category },
            {
              title: label(call, 'main_actions'),
              atEnd: true,
              cell({ id, title }) {
                const show = (text: string, icon: string, mode: string) => ({
                  label: labelled(call, text, title),
                  icon,
                  look: 'icon' as const,
                  onclick: js`showOntoWin(${ONTOLOGY}, ${title}, ${mode}, ${id}, ${chosen})`,
                });
                return buttonBar([
                  show(call.say(words('Page', 'Page')), 'eye', 'view'),
                  show(label(call, 'onto_graph_tabm'), 'relations', 'graph'),
                  show(label(call, 'onto_edit_tabm'), 'pencil', 'edit'),
                ]);
              },
            },
          ],
          call.say(words('This class has no entries.', 'Cette classe n’a aucune entrée.')),
        )}`,
    };
  },

  /** The content of a tab. */
  myAction(call) {
    const mode = call.asked.text('mode');
    const entity = entryNamed(call, call.asked.texts('concept')[0]);
    // A missing entry is acceptable in `new` mode alone. From here on, `entity` is undefined only
    // there.
    if (!entity && mode !== 'new') return refuse(call, GONE);
    // View and graph are answered before the right is checked, so readers without the editor right
    // can use them. Moving that check up would shut them out.
    if (entity && mode === 'view') return { jsFiles: ['scripts/qivMedia.js'], html: entryView(call, entity) };
    if (entity && mode === 'graph')
      return { jsFiles: ['scripts/qivViewBridge.js'], html: entryGraph(entity) };
    if (!call.may('editor')) return refuse(call, NOT_ALLOWED);
    // An entry found in `new` mode serves as the model for a copy, and its own class wins over the
    // one in the request. With no entry, the class is the requested one.
    return {
      jsFiles: ['scripts/qivMedia.js', MULTI_STRING_SCRIPT],
      html: entryForm(call, entity?.entityType ?? classOf(call), mode, entity),
    };
  },

  menuclass: (call) => ({
    html: html`<ul id="menuontoadd">
      ${Object.entries(CLASSES).map(
        ([key, name]) =>
          html`<li>
            <a href="#" onclick="${js`addOntoTab(${ONTOLOGY}, '', 'new', ${key}); return false`}"
              >${call.say(name)}</a
            >
          </li>`,
      )}
    </ul>`,
  }),

  /** An attribute that isn't sent has no value any more. */
  save_entry(call) {
    if (!call.may('editor')) return refuse(call, NOT_ALLOWED);
    const [title, id] = [call.asked.texts('instance_localname')[0] ?? '', call.asked.text('update')];
    // The form's fields arrive grouped under `instance_attr`, keyed by number as text. That is why
    // `read` turns the number into a string: the category is looked up as "1".
    const sent = new Map(Object.entries(call.body.instance_attr ?? {}));
    const read = (name: keyof typeof ATTRIBUTES) => asText(sent.get(String(ATTRIBUTES[name])));
    // An empty `update` means a new entry or a copy. This `old` steers everything below: the name
    // check, the comparison of values, and change or create.
    const old = id ? call.find('entities', id) : undefined;
    // Two results are fine: nobody has the name, or the entry being edited has it. So an entry can
    // be saved under its own name, or with just its capitals changed if folding ignores them, but
    // not under the name of another.
    if (![undefined, old].includes(entryNamed(call, title)))
      return refuse(
        call,
        words('An entry of this name exists already.', 'Une entrée de ce nom existe déjà.'),
        'instance_localname',
      );
    // The video is taken out because it isn't a field of the entity, and the short text because it
    // has one version per language. Other names arrive as one text: "a,,b" becomes a and b, as
    // empty pieces are dropped.
    const { postIt, video, ...others } = keepOthersChanges(call, old && valuesOf(call, old), {
      title,
      category: read('category'),
      alias: read('alias').split(',').filter(Boolean),
      avatar: read('picture'),
      postIt: read('postIt'),
      video: read('video'),
    });
    // The other language keeps its text unless this one has changed.
    const values = { ...others, ...(postIt !== (old && call.say(old.postIt)) && { postIt }) };
    // The class is set on creation alone; saving an existing entry leaves its class as it is,
    // whatever the request says.
    const entity = old
      ? call.change('entities', old, values)
      : call.create('entities', { ...values, entityType: classOf(call) });
    // This comes last because the map is keyed by the entity object, which for a new entry exists
    // only now. An empty address is stored too, so that a product's removed video doesn't fall
    // back to the sample.
    videos.set(entity, video);
    return {};
  },

  delete(call) {
    if (!call.may('editor')) return refuse(call, NOT_ALLOWED);
    // Despite the field's name, `id` is compared with titles here. If no entry matches, nothing is
    // removed and the answer is the same, so repeating a deletion does no harm.
    const entity = entryNamed(call, call.asked.texts('id')[0]);
    if (entity) call.remove('entities', entity);
    return {};
  },
} satisfies ClassicModule;
