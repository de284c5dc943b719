/*
 * Drives the knowledge-base forms and lists against a platform started for the whole file. Most
 * tests open a page into the document, call the functions its buttons use, and then look at
 * fields, dialogs and the requests kept in platform.sent. The pure checks of values need no page.
 * The document and the platform are shared by all tests, so what one test saves or deletes is
 * still so for the next, and each test opens the page it needs.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { addToFilesLoaded } from '@classic/shell/io/answer';
import { fetchAnswer } from '@classic/shell/io/ask';
import { asHtml, createNode, showFragment } from '@classic/shell/markup/fragments';
import { serializeForm } from '@classic/shell/io/query';
import { one } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { isHeldIn, noteInput } from '@/ui/core/input-guard';
import { startPlatform } from '../../../../platform/testing';
import { Add, kdbFormCancel, Update } from './editor';
import { CheckAll, Delete, Letter } from './entry-list';
import { fieldOf, getForm } from './page';
import { kdbValidate, onEditFormValidate } from './saving';
import { checkCoordinate, cleanPlaceName, isCoefficient } from './values';

let platform: Awaited<ReturnType<typeof startPlatform>>;

beforeAll(async () => {
  platform = await startPlatform('admin');
  settings.QIV_WEB_HTTP_PATH = '/';
  addToFilesLoaded('server-scripts/dynamic-list.js');
});
afterAll(() => platform.close());
// A dialog left open by one test would otherwise be the first that told() finds in the next.
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  dialogManager.getLastDialog()?.destroy();
});

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;
const told = () => find('.labelDialogInform')?.textContent;
/**
 * Reads the body of the newest request as form fields. Of a name sent twice, only the last value
 * stays.
 */
const lastSent = () => Object.fromEntries(new URLSearchParams(platform.sent.at(-1)!.body));

async function open(context: string) {
  const { html } = await fetchAnswer('mod.php?', `pos=right&mod=kdbm&section=kdbs&context=${context}`);
  showFragment(document.body, asHtml(html));
}

// A comma counts as a decimal point, so 90,5 is 90.5 and too much for a latitude. The typographic
// minus of −1,68 has to be taken as well. Empty text and +-5 fail the pattern and become NaN,
// which is never within a limit.
it.each([
  ['180', true, true],
  ['180.5', true, false],
  ['-90', false, true],
  ['-90.01', false, false],
  ['48,85', false, true],
  ['−1,68', true, true],
  ['90,5', false, false],
  ['12a', true, false],
  ['+-5', true, false],
  ['', true, false],
])('takes %s as a coordinate (longitude: %s): %s', (text, isLongitude, isValid) => {
  expect(checkCoordinate(text, isLongitude)).toBe(isValid);
});

it('reads the whole of a coefficient, and keeps the apostrophe of a name', () => {
  // Empty passes because a coefficient may be left out. 1,5 and -0.1 lie outside 0 to 1, and a
  // word becomes NaN, which fails both comparisons.
  expect(['', '0', '1', '0,5', '1,5', '-0.1', 'much'].filter(isCoefficient)).toEqual(['', '0', '1', '0,5']);
  expect(cleanPlaceName(` 'Côte d'Ivoire',  "West" \\ Africa`)).toBe('Côte d’Ivoire West Africa');
});

it('fills the form from the text of a row, and leaves nothing of it to the next entry', async () => {
  await open('syno');
  // With a character that HTML would escape, the form shows whether Update takes the text of the
  // cell or its markup.
  find('#lex1_4').textContent = 'a < b';
  Update(4, 'syno', false);
  const read = () => ['lexeme1', 'lexeme2', 'kdc', 'update'].map((name) => fieldOf(name)!.value);
  expect([read(), fieldOf('ktr')!.checked, fieldOf('sfile')!.disabled]).toEqual([
    ['R&D', 'a < b', '0.9', '4'],
    false,
    true,
  ]);
  kdbFormCancel();
  expect(['#menu_action', '#kdbdisplay', '#kdbeditor'].map((id) => find(id).style.display)).toEqual([
    '',
    '',
    'none',
  ]);
  // An update of -1 marks a new entry. Saving compares with it to decide whether the list stays
  // narrowed.
  Add(true);
  expect([read(), fieldOf('action')!.value, fieldOf('sfile')!.disabled]).toEqual([
    ['', '', '1', '-1'],
    'addmore',
    false,
  ]);

  // This is 1.5, above the limit of 1. The name is empty too, but kdbValidate looks at the
  // coefficient first, so that is the message expected, and no request may go out.
  fieldOf('kdc')!.value = '1,5';
  const before = platform.sent.length;
  kdbValidate();
  expect([told(), platform.sent.length]).toEqual(['[syno_dc_check]', before]);
});

it('guards what was entered in each parallel view', async () => {
  const { html: list } = await fetchAnswer('mod.php?', 'pos=right&mod=kdbm&section=kdbs&context=list');
  const views = ['main', '2'].map((id) => createNode(html`<div class="context" context_id="${id}"></div>`));
  document.body.replaceChildren(...views);
  for (const view of views) {
    // Both views hold a form with the same id, so the lookup has to follow the active view.
    // Otherwise the second input would be noted in the first form.
    for (const other of views) other.classList.toggle('active_context', other === view);
    showFragment(view, asHtml(list));
    Add();
    noteInput(fieldOf('lexeme')!);
  }
  expect(views.map(isHeldIn)).toEqual([true, true]);
});

it('asks before a term in use is renamed, and saves nothing while that is unknown', async () => {
  // A label without a translation shows as its key in brackets, which has no %s to put the uses
  // in.
  window.i18nLabels = { en: { G: { change_label_confirm: '<ul>%s</ul>' } } };
  await open('alias');
  Update(1, 'alias');
  fieldOf('lexeme')!.value = 'AI';
  // The failed lookup leaves the uses unknown. As the name has changed, a message comes instead of
  // a save.
  await platform.fail({ path: '/use', status: 500 });
  onEditFormValidate();
  await vi.waitFor(() => expect(told()).toBe('[change_label_unknown]'));
  dialogManager.getLastDialog()!.destroy();

  onEditFormValidate();
  const listed = () =>
    [...document.querySelectorAll('.labelDialogInform li')].map((item) => item.textContent);
  // Headings are list items too, and the names are sorted within their group.
  await vi.waitFor(() =>
    expect(listed()).toEqual([
      '[change_label_document_rules]',
      'Artificial intelligence has a section of its own',
      '[change_label_scenarios]',
      'Patent watch',
      'Start-ups and funding',
    ]),
  );
  // The lookup asks for the former name, not for AI, and as it is still the newest request,
  // nothing has been saved before the answer to the question.
  expect(platform.sent.at(-1)!.url).toBe('/list/Artificial%20intelligence/use');
  dialogManager.getLastDialog()!.handleSubmit();
  expect(lastSent()).toMatchObject({ action: 'add', update: '1', context: 'alias', lexeme: 'AI' });
});

it('whoever changes one field of an entry keeps what was saved since the list was drawn', async () => {
  const cell = (name: string) => find(`#${name}_2`).textContent;
  const row = () => find('#frmlist input[value="2"]').closest('tr')!;
  const edit = () => {
    // The page's markup calls it.
    vi.stubGlobal('Qiv', { one });
    row().querySelector<HTMLElement>('button')!.click();
    vi.unstubAllGlobals();
  };
  await open('syno');
  const save = async (name: string, value: string) => {
    edit();
    // kdbValidate would fill in the context; this save goes past it, so it is set by hand.
    Object.assign(fieldOf('context')!, { value: 'syno' });
    fieldOf(name)!.value = value;
    // The answer isn't shown, so the list stays as it was drawn. The second edit therefore fills
    // the form with the old lexeme2 and sends it along with the new kdc, and the saved
    // redundancies must survive that.
    await fetchAnswer('mod.php?', serializeForm({ id: getForm()! }), { changes: true });
  };
  await save('lexeme2', 'redundancies');
  await save('kdc', '0.4');
  await open('syno');
  expect([cell('lex0'), cell('lex1'), cell('dc')]).toEqual(['layoffs', 'redundancies', '0.4']);
});

it('deletes the ticked entries, and warns when they give hashtags', async () => {
  await open('list');
  Delete('mod=kdbm&section=kdbs&action=delete');
  expect(told()).toBe('[ErrorCheckOntConcept]');
  dialogManager.getLastDialog()!.destroy();

  Object.assign(find('#letter'), { value: 'Energy: ' });
  Letter('ajax.php?mod=kdbm&action=list&context=list', false);
  await vi.waitFor(() => expect(document.querySelectorAll('#frmlist tbody tr')).toHaveLength(4));
  const hint = () => find('#menu_action [data-ticks]').title;
  const hints = [hint()];
  // The first press ticks the box and the second unticks it, so the hint goes away and comes back.
  for (const _press of [1, 2]) {
    find('#frmlist input').click();
    hints.push(hint());
  }
  CheckAll();
  const needed = expect.stringContaining('least 1');
  expect([...hints, hint()]).toEqual([needed, '', needed, '']);
  // Entries of this class are left out of the selection even when ticked: of the four ticked, 2, 3
  // and 4 are sent.
  find('#frmlist input[value="1"]').className = 'c_ont';
  Delete('mod=kdbm&section=kdbs&action=delete');
  expect(told()).toBe('[kdm_confirm_delete_with_hashtags]');
  dialogManager.getLastDialog()!.handleSubmit();
  expect(lastSent()).toMatchObject({ action: 'delete', id: '2,3,4', context: 'list' });
});
