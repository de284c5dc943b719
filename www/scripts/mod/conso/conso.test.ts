/*
 * Checks the knowledge document dialog, the follow buttons and the group list against a simulated
 * page and server. The tests drive real dialogs through clicks and confirmations, then compare the
 * marked fields, the requests sent and what the page shows at the end.
 */
import { expect, it, vi } from 'vitest';
import { confirmDialog, shows, useClassicPage } from '@classic/page/classic-page.testing';
import { all, one } from '@classic/shell/nodes';
import { renewOwner } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { GroupFollow } from './group-follow';
import SConsoGroup from './group-section';
import { KMDocUploader, type KMRecord } from './km-doc-uploader';

const page = useClassicPage();
const DAY = 86_400;

const RECORD: KMRecord = {
  id: 18,
  title: 'T',
  group: 1,
  area: 1,
  country: 1,
  date_from: 100 * DAY,
  date_to: 100 * DAY,
  ongoing: '0',
  summary: 'S',
  results: 'R',
  learning: 'L',
};

/**
 * The dialog draws itself after its lists have arrived, so the form has to be awaited before a
 * test can touch its fields.
 */
async function edit(changes: KMRecord): Promise<KMDocUploader> {
  const uploader = new KMDocUploader({ ...RECORD, ...changes });
  await shows('.kmdocuploader_dialog_form');
  return uploader;
}

// Each row changes RECORD and lists the fields that must be marked, in the order of the page. A
// title of 200 characters passes and one of 201 does not; day 101 to day 100 marks the end; an
// ongoing project needs no end.
it.each<[KMRecord, string[]]>([
  [{ title: 'x'.repeat(200), summary: 'x'.repeat(2000) }, []],
  [{ title: 'x'.repeat(201), results: '', country: 0 }, ['doc_title', 'selector_country', 'doc_results']],
  [{ date_from: 101 * DAY }, ['daterange_to_input']],
  [{ date_to: 0, ongoing: '1' }, []],
  [{ date_from: 0, date_to: 0 }, ['daterange_from_input', 'daterange_to_input']],
])('a knowledge document, case %#, is checked field by field', async (changes, wrong) => {
  expect((await edit(changes)).checkFormValues()).toBe(wrong.length === 0);
  expect(all('[aria-invalid="true"]').map(({ id }) => id.replace('kmdocuploader_dialog_', ''))).toEqual(
    wrong,
  );
});

it('names the removed files, and uploads nothing unless that is confirmed', async () => {
  const uploader = await edit({ attached: [4, 5, 6].map((id) => ({ id, title: 'a.pdf' })) });
  // The selector needs a span before the button, which the line of the empty file input lacks. So
  // the matches are files 4, 5 and 6, and slice(1) removes 5 and 6.
  for (const button of all('.kmdocuploader_dialog_file > span + button').slice(1)) button.click();
  await page.answer({ respType: 'OK' });
  const sending = uploader.validateForm();
  // Closing without confirming ends the question with false, so the check is sent and the upload
  // is not.
  (await shows('[role="alertdialog"] .container-close')).click();
  await sending;
  expect(page.sent('checkKMDocPDFAttachments')).toMatchObject([
    { id: '18', file_removed: '5,6', ongoing: 'false' },
  ]);
  expect(page.sent('uploadKMDoc')).toEqual([]);
});

it('all follow buttons of a group show the same, and keep it when the server fails', async () => {
  one('#place')!.innerHTML = '<p id="a"></p><p id="b"></p><p id="c"></p>';
  const [first] = Object.entries({ a: 4, b: '4', c: 5 }).map(([place, id]) => {
    const button = new GroupFollow({ id, name: 'Rules', followed: '0' });
    button.setAnchor(`#${place}`);
    button.draw();
    return button;
  });
  // The second call returns at once because the first is still switching, so a single subscribe
  // goes out. The later unsubscribe fails and changes no button. Ids 4 and "4" count as the same
  // group.
  await Promise.all([first!.switchFollow(), first!.switchFollow()]);
  await page.fail();
  await first!.switchFollow();
  expect(all('.unfollow').map(({ parentElement }) => parentElement!.id)).toEqual(['a', 'b']);
  expect(page.sent('do').map(({ what }) => what)).toEqual(['subscribe', 'unsubscribe']);
});

it('keeps a refused group’s form, and leaves alone what the panes show by the time of the answer', async () => {
  settings.perms = { modules: { conso: { _edit: 1 } } };
  one('#place')!.innerHTML = '<div id="left"></div><div id="right"></div>';
  const right = one('#right')!;
  const section = new SConsoGroup({ left: one('#left')!, right });
  section.IHContent();
  section.editGroup(0);
  const name = await shows('#group_name');
  Object.assign(name, { value: 'competitors' });
  confirmDialog();
  await vi.waitFor(() => expect(one('.dialog-problem')!.textContent).toContain('Another group'));
  await shows('[aria-busy="false"]');
  Object.assign(name, { value: 'Water' });
  confirmDialog();
  // The pane gets a new owner while the save is under way; the late refresh must then leave its
  // text alone.
  renewOwner(right);
  right.textContent = 'Another module';
  await vi.waitFor(() => expect(name.isConnected).toBe(false));
  expect(right.textContent).toBe('Another module');
});
