/*
 * Drives the listener against a small block of page with a label to press, a score field, a
 * picture and an edit button. It checks the requests that go out and the state of those controls
 * afterwards. Every test calls start for a fresh block and listener, and sets up special answers
 * or failures ahead of the call that meets them. The cases run from capture and removal to the
 * question about comments, the descriptor dialog and marking as read.
 */
import { expect, it, vi } from 'vitest';
import { confirmDialog, shows, useClassicPage } from '@classic/page/classic-page.testing';
import { all, byId, one } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import { qivSourcesReaderListener, type ReaderParams } from './reader-listener';

const { sent, answer, fail } = useClassicPage();

/**
 * The block begins as that of a document not yet captured, with its edit button hidden. The field
 * holds 2, the score that is sent when a call passes none.
 */
function start(params?: ReaderParams) {
  byId('place')!.innerHTML = `<div class="document_block my_srcread_res article_unread">
    <p class="stick_edit_button" style="display: none"><button class="editNewsArticle"></button></p>
    <p class="stick_reader"><b class="stick_label"></b><input value="2"><img class="cursor"></p></div>`;
  const listener = new qivSourcesReaderListener(100_001, {
    idRubrique: 1,
    docid: 100_001,
    initialImage: '0.gif',
    ...params,
  });
  return { listener, label: one('.stick_label')!, edit: one('.stick_edit_button')! };
}

it('captures with a score, announces it, and opens the new document alone', async () => {
  const { listener, label } = start();
  const [heard, formerHandler] = [vi.fn(), vi.fn()];
  const open = vi.spyOn(window, 'open').mockReturnValue(window);
  settings.perms = { modules: { share: { _edit: 1 } } };
  ventChannel.once(Events.SOURCE_READER_AFTER_CAPITALIZE, heard);
  // Stands for a handler that was on the button before the capture; it must no longer run
  // afterwards.
  one('.editNewsArticle')!.addEventListener('click', formerHandler);
  // The first round passes no score, so the field's 2 is sent and nothing is announced. The second
  // passes 3, which is both sent and announced.
  for (const id_art of [54, 55]) {
    await answer({ respType: 'OK', YUIParam: { id_art } });
    await listener.onStick(label, id_art === 55 ? 3 : undefined);
  }
  expect(sent('update_url_stick').map(({ relevance }) => relevance)).toEqual(['2', '3']);
  expect(heard.mock.calls).toEqual([[{ docId: 55, score: 3 }]]);
  vi.spyOn(window, 'focus').mockImplementation(() => {});
  one('.editNewsArticle')!.click();
  // After two captures a single press must open the later document, 55, and not 54 as well.
  expect(open.mock.calls.map(([url]) => url).filter(Boolean)).toEqual([
    '/mod.php?mod=share&section=read&article_full=0&id_art=55',
  ]);
  expect(formerHandler).not.toHaveBeenCalled();
});

it('keeps its controls after a refused removal, and captures at the next rating', async () => {
  const { listener, label, edit } = start();
  await listener.doStick(label);
  await fail();
  listener.removeDocument(edit);
  await shows('.labelDialogInform');
  expect([label.style.visibility, edit.style.display]).toEqual(['hidden', '']);
  // The refused removal must not leave its action behind: this call names none and has to count as
  // the second capture.
  await listener.doStick(label);
  expect(sent('update_url_stick')).toHaveLength(2);

  listener.removeDocument(edit);
  // -2 is the listener's sign for a document that isn't captured.
  await vi.waitFor(() => expect(listener.initialRelevance).toBe(-2));
  expect([label.style.visibility, edit.style.display, one('img')!.getAttribute('src')]).toEqual([
    '',
    'none',
    '0.gif',
  ]);
});

it.each([
  ['yes', confirmDialog, '1'],
  ['no', () => all('.container-close').at(-1)!.click(), undefined],
])('asks once about the comments, and captures on %s', async (_name, reply, wanted) => {
  // The value 2 means that the user is asked before the first capture.
  const { listener, label } = start({ get_comments: 2 });
  const captured = listener.onStick(label);
  await shows('.labelDialogInform');
  reply();
  expect(await captured).toBe(true);
  // The document is captured by now, so no question comes up and the request carries no
  // get_comments.
  await listener.onStick(label);
  expect(sent('update_url_stick').map((fields) => fields.get_comments)).toEqual([wanted, undefined]);
});

it('sends nothing without a section', () => {
  // As text, "0" is truthy, so the listener has to test for it separately.
  const { listener, label } = start({ idRubrique: '0' });
  expect(listener.onStick(label)).toBe(false);
  expect(document.body.textContent).toContain('[id_rubrique_missing]');
});

it('asks for a descriptor when the server lacks one, until it has it', async () => {
  const { listener, label } = start({ sourcekey: 1 });
  await answer({ respType: 'missing_info', YUIParam: { id_art: 55 } });
  await listener.doStick(label, true);
  // The missing information doesn't undo the capture: the label is already hidden while the dialog
  // is still to come.
  expect(label.style.visibility).toBe('hidden');
  const field = await shows('#bm_descriptor_helper');
  field.setAttribute('value', '#comments p');
  confirmDialog();
  await vi.waitFor(() => expect(field.isConnected).toBe(false));
  expect(sent('create_talk_source')).toMatchObject([{ descriptor: '#comments p', art_id: '55' }]);
});

it('marks a document as read once the server has', async () => {
  const { listener, label } = start({ crc32Url: 7 });
  listener.onRead(label);
  // The mark must wait for the server's answer and not follow the press at once.
  expect(one('.article_read')).toBeNull();
  expect((await shows('.article_read')).classList).not.toContain('article_unread');
});
