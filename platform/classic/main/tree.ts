/*
 * Serves the tree of sections and changes it: what is open or pinned in it, the dialog that picks
 * from it, and the sections themselves. Open branches and pins go into the memory of the user,
 * while adding, renaming and deleting work on the shared table and need an editor. Both ways of
 * naming a section pass through the same objection before anything is written.
 */
import type { Call } from '../../core/call';
import { foldText } from '../../core/fold-text';
import { isRecord } from '../../core/form';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { dropSection, workOfSection } from '../../domain/section-uses';
import type { ClassicModule } from '../../core/classic-module';
import { refuse } from '../pieces/answers';
import { sectionNames } from '../pieces/pickers';
import { js } from '../pieces/script';
import { childrenOf, documentsIn, memoryOf, sectionTree, SWITCHES } from '../pieces/section-tree';

/** Why a name can't be had, if it can't. */
function objection(call: Call, name: string, parent: string | null, ownId?: string) {
  // A refusal is truthy and a free name gives false, so callers can write `objection(…) ||
  // answer`.
  if (!name) return refuse(call, words('A section needs a name.', 'Une rubrique doit avoir un nom.'), 'name');
  // Only siblings count: the same name may stand under another parent. On renaming, ownId leaves
  // the section itself out, so that it can keep its name or change just its capitals.
  const isTaken = childrenOf(call, parent).some(
    (other) => other.id !== ownId && foldText(other.name) === foldText(name),
  );
  return (
    isTaken &&
    refuse(
      call,
      words('There is a section of that name here already.', 'Une rubrique de ce nom existe déjà ici.'),
      'name',
    )
  );
}

/**
 * A name that wasn't sent becomes an empty string, which objection refuses.
 */
const askedName = ({ asked }: Call) => asked.texts('name')[0]?.trim() ?? '';

export default {
  get_json_tree: sectionTree,

  save_tree_state({ asked, user }) {
    const { opened } = memoryOf(user);
    opened[asked.flag('state') ? 'add' : 'delete'](`${asked.text('type')}/${asked.text('key')}`);
    return {};
  },

  save_pin(call) {
    // Without data the text 'null' is parsed, and the null that results fails the check below like
    // any other value that isn't a record with both lists.
    const record: unknown = JSON.parse(call.asked.texts('data')[0] ?? 'null');
    if (!isRecord(record) || !Array.isArray(record.pinnedR) || !Array.isArray(record.latestR))
      return refuse(call, words("The pins can't be read.", 'Les épingles sont illisibles.'));
    // An entry without an id is dropped, and the rest of the list is still saved.
    const isPin = (pin: unknown): pin is { id: number | string } => isRecord(pin) && 'id' in pin;
    memoryOf(call.user).pins.set(call.asked.text('type'), {
      pinnedR: record.pinnedR.filter(isPin),
      latestR: record.latestR.filter(isPin),
    });
    return {};
  },

  /** The dialog in which the sections of a form field are chosen. */
  dialog_tree_select(call) {
    const { asked } = call;
    const mayCreate = asked.flag('allow_create') && call.may('editor');
    // The address of the tree inside the dialog repeats the switches that this request came with.
    // One that is absent or empty is sent as 0, while selector is set to 1 here whatever was
    // asked.
    const query = new URLSearchParams({
      mod: 'main',
      action: 'get_json_tree',
      ...Object.fromEntries(['id', 'count', ...SWITCHES].map((name) => [name, asked.text(name) || '0'])),
      selector: '1',
    });
    return {
      html: html`<div class="section-picker">
        ${mayCreate && html`<div id="add_rub_tree"></div>`}
        <div id="tree_rub_select" class="qiv-tree"></div>
      </div>`,
      YUIParam: { width: 480, modal: true },
      jsFiles: ['scripts/qivTreeView.js'],
      js: js`new jsonTreeView({
        id: 'tree_rub_select',
        jsonUrl: ${`ajax.php?${query}`},
        inlineSearch: true,
        onBuildLink: (node) => 'rubSelected(' + JSON.stringify(node.i + '_' + node.r) + ')',
      });`,
    };
  },

  updateSelectedRubs: (call) => ({
    html: sectionNames(call, call.asked.list('values'), call.asked.number('max_displayed')),
  }),

  add_rub(call) {
    call.need('editor');
    const asked = call.asked.text('id_parent');
    // The client writes the top level as 0, and the table holds it as a null parent.
    const parentId = asked === '0' ? null : call.find('rubriques', asked).id;
    const name = askedName(call);
    // The section is added only when objection returns false, since the right side of || isn't run
    // otherwise.
    return (
      objection(call, name, parentId) || {
        YUIParam: { id: call.table('rubriques').add({ name, parentId }).id },
      }
    );
  },

  rename_rub(call) {
    call.need('editor');
    const section = call.find('rubriques', call.asked.text('id_rubrique'));
    const refusal = objection(call, askedName(call), section.parentId, section.id);
    if (!refusal) section.name = askedName(call);
    return refusal || {};
  },

  delete_rub(call) {
    call.need('editor');
    // A section that is already gone counts as deleted, so repeating the request gives the same
    // empty answer.
    const section = call.table('rubriques').get(call.asked.text('id_rubrique'));
    if (!section) return {};
    const { id, parentId } = section;
    if (childrenOf(call, id).length > 0 || documentsIn(call, id).length > 0) {
      return refuse(
        call,
        words(
          'Only a section without documents and sub-sections can be deleted.',
          'Seule une rubrique sans documents ni sous-rubriques peut être supprimée.',
        ),
      );
    }
    // An empty section can still be named by other things. Their names go into the refusal, so
    // that the user knows where to choose another section first.
    const work = workOfSection(id, call);
    if (work.length > 0) {
      return refuse(
        call,
        words(
          `This section is still used by “${work.join('”, “')}”. Choose another one there first.`,
          `Cette rubrique sert encore à « ${work.join(' », « ')} ». Choisissez-en d’abord une autre là-bas.`,
        ),
      );
    }
    // Every check has to come before this, because nothing here brings the section back. The id
    // and the parent were read beforehand, for dropSection still needs them once the row is gone.
    call.table('rubriques').remove(id);
    dropSection(id, parentId, call);
    return {};
  },
} satisfies ClassicModule;
