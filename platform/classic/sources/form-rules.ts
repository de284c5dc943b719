/** The further tabs of a source's form: which pages are read, and the state of a source that exists. */
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import type { CollectedSource, Reading } from '../../data/sources';
import { pictureOf } from '../../sources/catalogue';
import { fieldGroup, options } from '../pieces/form';
import { label } from '../pieces/labels';
import { button, buttonBar } from '../pieces/page';
import { js } from '../pieces/script';
import { status } from '../pieces/table';

/**
 * The ids are the values that rules and tests store. The first entry is also what `rule` falls
 * back on, and the order is that of the choices in `test`.
 */
const TOPOLOGIES = [
  { id: 'document', picture: 'blog', title: words('Pages to keep', 'Pages à conserver') },
  { id: 'hub', picture: 'web', title: words('Pages to follow links from', 'Pages dont suivre les liens') },
  { id: 'ignore', picture: 'default', title: words('Pages to leave out', 'Pages à ignorer') },
];

/**
 * Discards the direct parent, so the button has to be an immediate child of its row. The options
 * of the reader nest it deeper and therefore look for the closest `tr` instead.
 */
const removal = (call: Call) =>
  button({
    label: label(call, 'main_delete'),
    icon: 'trash',
    look: 'icon',
    onclick: 'HT_DynamicList.discard(this.parentElement)',
  });

/**
 * `number` counts from 1 for a rule that exists; `hidden` makes the blank row kept beside the
 * list. Being hidden doesn't keep a field from being sent, but the blank row has an empty pattern,
 * and `readReading` drops such pairs.
 */
function rule(call: Call, number: number | 'hidden', [pattern, topology] = ['', 'document']) {
  // An unknown topology borrows the picture and title of the first entry, while the hidden field
  // below keeps the value as it was given.
  const { picture, title } = TOPOLOGIES.find(({ id }) => id === topology) ?? TOPOLOGIES[0]!;
  // A picture with the role of a button gets no keyboard handling from the browser, so the space
  // bar is handled here; returning false keeps it from scrolling the page.
  return html`<div
    id="bm_filter_rule_${number}"
    class="bm_filter_rule"
    ${number === 'hidden' && html`hidden`}
  >
    <i class="bm_filter_rule_handle icon-menu" aria-hidden="true"></i>
    <img
      src="${pictureOf(picture)}"
      width="24"
      height="24"
      title="${call.say(title)}"
      alt="${call.say(title)}"
      role="button"
      tabindex="0"
      onclick="changeTopology(this)"
      onkeydown="if (event.key === ' ') { changeTopology(this); return false; }"
    />
    <input type="hidden" name="filter_topology[]" value="${topology}" />
    <input
      type="text"
      class="form-control"
      name="filter_pattern[]"
      value="${pattern}"
      aria-label="${call.say(words('Part of the address', 'Partie de l’adresse'))}"
    />
    ${removal(call)}
  </div>`;
}

function test(call: Call, index?: number, [url, wanted] = ['', 'document']) {
  // The shared index ties an address to its expected result, as in `test_url[0]` and
  // `test_status[0]`. The blank row becomes `dummytest_url`, a name that `readReading` doesn't
  // look for.
  const name = (base: string) => (index === undefined ? `dummy${base}` : `${base}[${index}]`);
  const choices = Object.fromEntries(TOPOLOGIES.map(({ id, title }) => [id, call.say(title)]));
  return html`<div class="bm_test_url">
    <input
      class="form-control"
      name="${name('test_url')}"
      value="${url}"
      aria-label="${call.say(words('Address', 'Adresse'))}"
    />
    <select
      class="form-control"
      name="${name('test_status')}"
      aria-label="${call.say(words('Expected', 'Attendu'))}"
    >
      ${options(choices, wanted)}
    </select>
    <output hidden></output>
    ${removal(call)}
  </div>`;
}

/** As the client adds one. */
const readingOption = (call: Call, [name, value]: [string, string]) =>
  html`<tr name="topology_option">
    <td class="formfield">
      <label
        >${label(call, 'bm_option')}:&nbsp;&nbsp;<input
          type="text"
          class="form-control"
          name="topology_option_name[]"
          value="${name}"
      /></label>
    </td>
    <td class="formvalue">
      <span>
        <input
          type="text"
          class="form-control"
          name="topology_option_value[]"
          value="${value}"
          aria-label="${label(call, 'bm_option_value')}"
        />
        ${button({
          label: label(call, 'bm_delete_option'),
          icon: 'trash',
          look: 'icon',
          onclick: "HT_DynamicList.discard(this.closest('tr'))",
        })}
      </span>
    </td>
  </tr>`;

/**
 * Sources without a reading are given this very object, so its lists must not be changed in place:
 * an entry added to one would turn up in the forms of others.
 */
export const NO_READING: Reading = { rules: [], tests: [], options: [] };

export function readingTab(call: Call, source?: CollectedSource) {
  const reading = source?.reading ?? NO_READING;
  const adds = (onclick: string) =>
    button({ label: call.say(words('Add', 'Ajouter')), icon: 'plus', onclick });
  const group = (caption: string, content: ReturnType<typeof html>) =>
    fieldGroup(caption, html`<div style="flex: 1">${content}</div>`);
  // Events bubble up to this element, so one pair of handlers serves the three groups. The timeout
  // lets the click be dealt with first, and a row that it adds, removes or switches is then
  // counted. `filter_order` lists the numbers used in the ids of the rules: three rules give
  // `1,2,3`.
  return html`<div oninput="tryRules()" onclick="setTimeout(tryRules)">
    ${group(
      call.say(
        words(
          'Rules: the first that fits an address holds',
          'Règles : la première qui correspond à une adresse s’applique',
        ),
      ),
      html`<div id="bm_filters">${reading.rules.map((values, index) => rule(call, index + 1, values))}</div>
        ${rule(call, 'hidden')}
        <input
          type="hidden"
          name="filter_order"
          value="${reading.rules.map((_rule, index) => index + 1).join(',')}"
        />
        ${adds('addFilterRule()')}`,
    )}
    ${group(
      call.say(words('Addresses to try the rules on', 'Adresses sur lesquelles tester les règles')),
      html`<div id="test_url_list">${reading.tests.map((values, index) => test(call, index, values))}</div>
        <div id="hidden_test_urls" hidden>${test(call)}</div>
        ${adds('addTestUrl()')}`,
    )}
    ${group(
      call.say(words('Options of the reader', 'Options du lecteur')),
      html`<table>
        <tbody>
          ${reading.options.map((values) => readingOption(call, values))}
          <tr id="topology_option_add">
            <td>${adds('addTopologyOption()')}</td>
          </tr>
        </tbody>
      </table>`,
    )}
    <div id="hidden_topology" hidden>
      ${TOPOLOGIES.map(({ id, picture, title }) => html`<img id="${id}" src="${pictureOf(picture)}" title="${call.say(title)}" alt="" />`)}
    </div>
  </div>`;
}

/** The pairs of a form whose first value says something. */
export function readReading({ body }: Call): Reading {
  // `Object.values` reads a list and an object with indexes as keys alike, and a field that wasn't
  // sent gives an empty list.
  const values = (name: string) => Object.values<unknown>(Object(body[name] ?? [])).map(String);
  // Pairs by position before blanks are dropped. With the patterns `''` and `/news` and the
  // topologies `document` and `hub`, the result is `/news` with `hub`; dropping the blank first
  // would give it `document`. A missing second value becomes an empty string. The order is kept,
  // which matters because the first rule that fits holds.
  const pairs = (first: string, second: string) =>
    values(first).flatMap((value, index): [string, string][] =>
      value.trim() ? [[value, values(second)[index] ?? '']] : [],
    );
  return {
    rules: pairs('filter_pattern', 'filter_topology'),
    tests: pairs('test_url', 'test_status'),
    options: pairs('topology_option_name', 'topology_option_value'),
  };
}

export function stateTab(call: Call, { id, mode, status: isOn, testing }: CollectedSource) {
  // `testing` counts only while the source is on; one that is off is shown as inactive whatever
  // `testing` says.
  const state = isOn ? (testing ? 'test' : 'activate') : 'deactivate';
  // Each key is also the act that `staticChangeState` is given. Its entry holds the name of the
  // state, the verb for the button and the look of the badge, in that order.
  const STATES = {
    activate: [words('Active', 'Active'), words('Activate', 'Activer'), 'good'],
    test: [words('Under test', 'En test'), words('Put under test', 'Mettre en test'), 'info'],
    deactivate: [words('Inactive', 'Inactive'), words('Deactivate', 'Désactiver'), 'plain'],
  } as const;
  // The present state isn't offered again, so an active source can be put under test or
  // deactivated. A script is offered no change at all. An entry left out stays in the list as
  // `false`.
  const changes = Object.entries(STATES).map(
    ([act, [, verb]]) =>
      act !== state &&
      mode !== 'script' && {
        label: call.say(verb),
        onclick: js`staticChangeState(${id}, ${act}, false, () => showSourceState(${id}))`,
      },
  );
  // Reset and delete are offered in any mode and state, so a script has these two buttons alone.
  return html`<p class="classic-field">
      <span>${status(call.say(STATES[state][0]), STATES[state][2])}</span>
    </p>
    ${buttonBar([
      ...changes,
      { label: label(call, 'source_reset_title'), icon: 'refresh', onclick: js`staticPurgeSource(${id})` },
      {
        label: label(call, 'main_delete'),
        icon: 'trash',
        onclick: js`deleteSource(${id}, ${mode}, () => leaveDeletedSource(${id}))`,
      },
    ])}`;
}
