/*
 * Answers the actions on collected sources: deleting, resetting, switching on or off, testing, and
 * telling where a source is used. The changing actions are built by one factory, which takes the
 * name of the request field with the ids and the change for a single source. It checks the
 * editor's right, finds the sources, refuses read-only ones and only then applies the change. The
 * map of uses alters nothing and doesn't ask for that right.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import type { CollectedSource } from '../../data/sources';
import { READ_ONLY } from '../../sources/settings';
import { refuse } from '../pieces/answers';
import { table } from '../pieces/table';

export const NO_RIGHT = words(
  'You may not change sources.',
  'Vous n’avez pas le droit de modifier les sources.',
);

/** Changes all the sources that a field names, or none of them. */
const changing =
  (field: string, change: (source: CollectedSource, call: Call) => void, isDeletion = false) =>
  (call: Call): ClassicAnswer => {
    if (!call.may('editor')) return refuse(call, NO_RIGHT);
    // A deletion passes over ids that are already gone, so sending the same one twice still
    // succeeds. Other changes look up every id as given.
    const ids = call.asked.list(field).filter((id) => !isDeletion || call.table('sources').get(id));
    const sources = ids.map((id) => call.find('sources', id));
    // Checked for the whole list before the first change: one read-only source among five leaves
    // all five as they were.
    if (sources.some(({ readOnly }) => readOnly)) return refuse(call, READ_ONLY);
    for (const source of sources) change(source, call);
    return {};
  };

const putting = (state: Pick<CollectedSource, 'status' | 'testing'>) =>
  changing('source_ids', (source, call) => {
    Object.assign(source, state);
    // The flag makes one bouquet per source, named after it: three sources give three bouquets of
    // one source each.
    if (call.asked.flag('create_bouquet'))
      call.table('bouquets').add({ name: source.name, sources: [source.id] });
  });

export default {
  deleteItems: changing('ids', (source, call) => call.remove('sources', source), true),
  reset: changing('source_id', (source, { world }) => (source.resetAt = world.now)),
  activate_sources: putting({ status: 1, testing: false }),
  deactivate_sources: putting({ status: 0, testing: false }),
  test_sources: putting({ status: 1, testing: true }),

  source_use_map(call) {
    const { id, name } = call.find('sources', call.asked.text('id'));
    const bouquets = call.table('bouquets').filter(({ sources }) => sources.includes(id));
    const documents = call.table('capitalized-documents').filter(({ source }) => source === id);
    // Each row is a pair of kind and name. Bouquets and scenarios get a row each, documents share
    // one with their count: two bouquets, one scenario and 40 documents make four rows. Scenarios
    // with a negative `active` are left out.
    const uses = [
      ...bouquets.map((bouquet) => [call.say(words('Bouquet', 'Bouquet')), bouquet.name]),
      ...call
        .table('scenarios')
        .filter(({ active, sources }) => active >= 0 && sources.includes(id))
        .map((scenario) => [call.say(words('Scenario', 'Scénario')), scenario.name]),
      ...(documents.length > 0
        ? [[call.say(words('Documents kept', 'Documents capitalisés')), String(documents.length)]]
        : []),
    ];
    return {
      html: html`<h3 dir="auto">${name}</h3>
        ${table(
          uses,
          [
            { title: call.say(words('Where', 'Où')), cell: ([kind]) => kind },
            { title: call.say(words('What', 'Quoi')), cell: ([, what]) => what },
          ],
          call.say(words('Nothing uses this source yet.', 'Rien n’utilise encore cette source.')),
        )}`,
    };
  },
} satisfies ClassicModule;
