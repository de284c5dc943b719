/*
 * Runs the entry tabs, the tab menu, the cleaning of fields and the posting of forms against a
 * platform started for these tests, whose `sent` list shows what was asked of it. Platform,
 * settings and document are set up once and shared, so tabs or markup left by one test are still
 * there for the next. Where work goes on after a call returns, the checks wait for its visible
 * result with `vi.waitFor`.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { addToFilesLoaded } from '@classic/shell/io/answer';
import { showFragment } from '@classic/shell/markup/fragments';
import { settings } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { i18next } from '@/lib/i18n';
import { noteInput } from '@/ui/core/input-guard';
import { startPlatform } from '../../../../platform/testing';
import { clean_field, ontoCleanString, postFormOnto } from './entry-form';
import { addOntoTab, closeOntotab, getTab, initTabview, showontoQIVdialog, tabMenuOnto } from './onto-tabs';

let platform: Awaited<ReturnType<typeof startPlatform>>;

// All four rights are granted, so that the mode alone decides which items the menu test finds.
beforeAll(async () => {
  platform = await startPlatform();
  settings.QIV_WEB_HTTP_PATH = '/';
  settings.perms = { modules: { onto: { _view: 1, _add: 1, _edit: 1, _delete: 1 } } };
  addToFilesLoaded(['server-scripts/dynamic-list.js', 'scripts/qivViewBridge.js']);
  document.body.innerHTML = '<div id="tab_instances"></div><div id="form"></div>';
});
afterAll(() => platform.close());

const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map((node) => node.textContent.trim());
const tabs = () => texts('.labelTabOnto');
const quiet = () => vi.spyOn(console, 'warn').mockImplementation(() => {});

it('keeps one tab for each entry, whatever its alphabet, and the window until the last one closes', async () => {
  quiet();
  await i18next.init({ lng: 'en' });
  const close = vi.spyOn(window, 'close').mockImplementation(() => {});
  showontoQIVdialog('o', '東京,大阪', 'view', '', 'Place');
  initTabview();
  // 東京 is open already, so this call leaves two tabs and makes the first the current one.
  addOntoTab('o', '東京', 'view');
  expect([tabs(), getTab()!.labelNode.textContent.trim()]).toEqual([['東京', '大阪'], '東京']);
  closeOntotab();
  expect(getTab()!.labelNode.textContent.trim()).toBe('大阪');
  addOntoTab('o', 'A', 'graph');
  // The list expected below has no 大阪, so index 1 means the second tab opened, even after 東京 has
  // gone. The graph of A stays, and the graph of R&D adds no second tab beside it.
  closeOntotab(1);
  addOntoTab('o', 'R&D', 'graph');
  expect([tabs(), close.mock.calls.length]).toEqual([['graph'], 0]);
  // The ampersand of the name has to be encoded, or the server would read `D` as a field of its
  // own.
  expect(platform.sent.at(-1)!.body).toContain('concept=R%26D&');
  // Input noted in the panel makes the last close ask first: the window may close only after the
  // dialog's last button is clicked.
  noteInput(getTab()!.panel);
  closeOntotab();
  expect(close).not.toHaveBeenCalled();
  await vi.waitFor(() => expect(texts('.dialog button')).toContain('main:unsaved-input.leave'));
  [...document.querySelectorAll<HTMLElement>('.dialog button')].at(-1)!.click();
  await vi.waitFor(() => expect(close).toHaveBeenCalledOnce());
});

// The items are named by the middle of their label keys: `onto_viewold_tabm` gives `viewold`. The
// rows run on the same menu, so they also show that it is emptied between two calls.
it.each([
  ['view', 'graph edit delete clone new close'],
  ['edit', 'viewold graph close'],
  ['new', 'close'],
])('offers in the mode %s: %s', (mode, items) => {
  quiet();
  tabMenuOnto('o', 'A', 'Place', mode);
  expect(
    texts('.ontomenutext')
      .map((text) => text.split('_')[1])
      .join(' '),
  ).toBe(items);
});

// Commas and # turn into spaces, a run of spaces shrinks to one, double quotes become single ones
// and the ends are trimmed: `a,,b#"c` gives `a b 'c`.
it('cleans what the server keeps for itself', () => {
  showFragment(document.querySelector('#form')!, html`<textarea id="note">  a,b #c"d  </textarea>`);
  clean_field('note');
  expect([document.querySelector('textarea')!.value, ontoCleanString('a,,b#"c')]).toEqual([
    "a b c'd",
    "a b 'c",
  ]);
});

// Of the listed attributes 0, 2 and 9, the form has `_CF_f2` for 2 and `instance_attr9` for 9.
// Nothing is sent for 0, nor for the empty `update`.
it('sends every listed attribute, and the latest values at a second try', async () => {
  quiet();
  showFragment(
    document.querySelector('#form')!,
    html`<div class="edit_form">
      <form id="f">
        <input name="ontoaction" value="save_entry" /><input name="update" /><input
          name="list_attr_index"
          value="0,2,9"
        />
        <input name="instance_localname" value="R&D #1" /><input name="instance_attr9" value="nine" />
        <input name="_CF_f2" value="a#b,,c" />
      </form>
    </div>`,
  );
  const save = () => postFormOnto('ajax.php?mod=onto&section=ont&classname=Concept', 'o', '', 'Concept', 'f');
  const sent = () => Object.fromEntries(new URLSearchParams(platform.sent.at(-1)!.body));
  await platform.fail({ path: 'classname=Concept', status: 500 });
  // The second call comes while the first is under way, and is turned down with false.
  expect([save(), save()]).toEqual([true, false]);
  await vi.waitFor(() =>
    expect(sent()).toEqual({
      action: 'save_entry',
      instance_localname: 'R&D 1',
      list_attr_index: '0,2,9',
      'instance_attr[2]': 'a b,c',
      'instance_attr[9]': 'nine',
    }),
  );
  await vi.waitFor(() => expect(document.querySelector('.page-waiting')).toBeNull());
  expect(tabs()).toEqual([]);
  // The value changes after the failure, so a second try that repeated the old request would not
  // pass.
  document.querySelector<HTMLInputElement>('[name="_CF_f2"]')!.value = 'd';
  save();
  await vi.waitFor(() => expect(tabs()).toEqual(['R&D 1']));
  // Opening a tab sends a request too, so the save need not be the last one in the list.
  expect(platform.sent.some(({ body }) => body.includes('instance_attr%5B2%5D=d&'))).toBe(true);
});
