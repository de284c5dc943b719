/*
 * Runs the functions of the pack forms against a small form in the document and a test platform
 * that answers and records their requests. The form is built anew before each test, so no choice
 * or message carries over, while the platform serves all the tests. Its fields are picked to show
 * which ones a search sends and which it leaves out.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { settings } from '@classic/shell/settings';
import { startPlatform } from '../../../../platform/testing';
import { packsource_makeGetElement, packsource_makeSetAttributes } from './element-tools';
import {
  packsource_click_action_entry,
  packsource_click_entry,
  packsource_search,
  packsource_test_authentification,
} from './pack-source';

let platform: Awaited<ReturnType<typeof startPlatform>>;

beforeAll(async () => {
  platform = await startPlatform();
  settings.QIV_WEB_HTTP_PATH = '/';
});
afterAll(() => platform.close());
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  document.body.innerHTML = `
    <input id="pack_source_login_nearby" value="me"><input id="pack_source_passwd_nearby" value="long & secret">
    <input id="pack_source_query_nearby" value="ly"><input id="pack_source_query2_nearby"><input id="pack_source_query_murmur">
    <div id="pack_source_info_field_nearby"></div><div id="pack_source_search_results_nearby" style="display: none"></div>
    <div id="pack_source_entries_nearby"></div><div id="pack_source_list-entries_nearby"></div>`;
});

/**
 * Finds a part of the form whose mode is 'nearby'.
 */
const part = (name: string) => document.getElementById(`pack_source_${name}_nearby`)!;

it('tests the login, and searches with the plain fields of its own form', async () => {
  packsource_test_authentification('packs%2Fnearby.php', 'nearby');
  await vi.waitFor(() => expect(part('info_field').textContent).toBe('The login works.'));
  // Typing in a login field withdraws the outcome at once, so no waiting is needed before the next
  // line.
  part('passwd').dispatchEvent(new Event('input'));
  expect(part('info_field').textContent).toBe('');
  packsource_search('packs%2Fnearby.php', 'nearby');
  await vi.waitFor(() => expect(part('search_results').textContent).toContain('Lyon'));
  // The search is the latest request, and its source arrives decoded: 'packs%2Fnearby.php' has
  // become 'packs/nearby.php'.
  const sent = new URLSearchParams(platform.sent.at(-1)!.body);
  expect([sent.get('source'), part('search_results').style.display]).toEqual(['packs/nearby.php', 'block']);
  // Two inputs are missing on purpose: the name with 'query2' contains a digit, and the id ending
  // in '_murmur' belongs to another mode. The names that remain have lost their '_nearby'.
  expect([...sent.keys()].filter((name) => name.startsWith('pack_'))).toEqual([
    'pack_source_login',
    'pack_source_passwd',
    'pack_source_query',
  ]);
});

it('holds one choice, as text, until it is clicked again', () => {
  // Label and description decode to markup, and the source begins with a quote, so a value that
  // was not escaped would show up as an element or a broken attribute.
  const click = (id: number) =>
    packsource_click_entry(id, 'nearby', '%3Cimg%20src%3Dx%3E', '%3Cb%3E100%', `"${id}`, 'Town');
  click(1);
  click(2);
  // The second click replaces the first choice, so one hidden input is left.
  expect([...part('entries').querySelectorAll('input')].map(({ name, value }) => [name, value])).toEqual([
    ['pack_source_entries_nearby[]', '"2'],
  ]);
  expect(part('entries').querySelector('img, b')).toBeNull();
  expect(part('entries').textContent).toContain('Town : <img src=x>');
  click(2);
  expect(part('entries').children).toHaveLength(0);
  // Here the last argument is real markup: its tags vanish from the text, while 'R%26D' is decoded
  // to 'R&D'.
  packsource_click_action_entry('list', 'nearby', 's', 4, 'R%26D', '<i>List</i> ');
  expect(document.getElementById('selected_pack_source_list_results_4')!.textContent.trim()).toBe('List R&D');
});

it('makes the functions that find and dress an element', () => {
  const [get, set] = [packsource_makeGetElement('results'), packsource_makeSetAttributes('box')];
  if (!get || !set) throw new Error('No function was made');
  const node = part('search_results');
  // The second call joins 'search', 'results' and 'nearby' into the id that the first call passes
  // directly, so both find the same node.
  expect([get(node.id), get('', 'search', 'nearby'), get(), packsource_makeGetElement(3)]).toEqual([
    node,
    node,
    null,
    false,
  ]);
  expect([
    set(node, { boxStyles: { marginTop: '2px' }, boxAttribs: { title: 'Hi' } }),
    set('node', {}),
  ]).toEqual([true, false]);
  expect([node.style.marginTop, node.title]).toEqual(['2px', 'Hi']);
});
