/*
 * Tests the thread of contributions and the overview window through the page they draw: what is
 * sent, what stays in the fields and what becomes of hostile markup. `useClassicPage` supplies the
 * page, whose `answer` and `fail` are set before the call that meets them and whose `sent` lists
 * the requests of an action. Tests that open an overview for display close it at their end.
 */
import { expect, it, vi } from 'vitest';
import { confirmDialog, shows, useClassicPage } from '@classic/page/classic-page.testing';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { fetchAnswer } from '@classic/shell/io/ask';
import { all, one } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { conversation } from './conversation';
import { Overview } from './overview';

const page = useClassicPage();

const thread = (values: Partial<conversation> = {}) =>
  Object.assign(new conversation(), { id: 3, user_id: 2 }, values);

// Adding and deleting change the number of contributions and are announced; modifying isn't, hence
// 2 of 3. The type `document` has no event of its own, hence 0.
it.each([
  ['question', 2],
  ['document', 0],
])('a thread of a %s announces %i of its three changes', async (type, count) => {
  const heard = vi.fn();
  hub.listen(ClassicEvents.ON_QUESTION_UPLOADED, heard, ownerOf(one('#w_content')!).signal);
  const shown = thread({ type, anchor: '#place' });
  await shown.addContribution('First');
  // The id is known from the server's markup alone, as `addContribution` answers just true or
  // false.
  const id = one('[id^="com_body_"]')!.id.slice('com_body_'.length);
  await shown.modifyContribution(id, 'Second');
  expect(shown.toggleContribution(id)).toBe(true);
  expect(one(`#com_body_${id}`)).toMatchObject({ textContent: 'Second', style: { display: 'none' } });
  await shown.deleteContribution(id);
  // The body has gone with the redrawn thread, so there is nothing left to toggle.
  expect(shown.toggleContribution(id)).toBe(false);
  expect(heard).toHaveBeenCalledTimes(count);
});

it('asks a visitor who he is, and keeps his form until the server has accepted', async () => {
  await fetchAnswer('mod.php', { mod: 'conso', section: 'view', id: 3, visitor: 1 });
  const shown = thread({ user_id: 0 });
  shown.showEditDialog(0, 'Hello, R&D');
  const form = await shows('#contribution_form');
  // A blank name is trimmed to nothing. The name is checked before the address, so the focus goes
  // there.
  one<HTMLInputElement>('#name')!.value = ' ';
  one<HTMLInputElement>('#mail')!.value = ' a@b.c ';
  confirmDialog();
  expect([one('.dialog-problem')!.textContent, document.activeElement!.id]).toEqual([
    '[diff_error_name_mail]',
    'name',
  ]);
  one<HTMLInputElement>('#name')!.value = ' Ann ';
  confirmDialog();
  await vi.waitFor(() => expect(form.isConnected).toBe(false));
  // The ampersand shows that the text was encoded on its way through the dialog's query; otherwise
  // it would end after the R. Name and address arrive trimmed.
  expect(page.sent('addContribution').at(-1)).toMatchObject({
    content: 'Hello, R&D',
    name: 'Ann',
    mail: 'a@b.c',
  });
});

it('publishes a comment once, within its limit, and keeps it after a failure', async () => {
  const overview = new Overview(6, { reply: true });
  overview.render();
  await shows('.paginator__items');
  const field = one<HTMLTextAreaElement>('#adding-comment')!;
  // One character above the limit; the 300 further down are exactly on it.
  field.value = 'x'.repeat(301);
  await overview.publishComment();
  expect(one('.labelDialogInform')!.textContent).toBe('[diff_error_comment_too_long]');
  field.value = 'x'.repeat(300);
  await page.fail();
  await overview.publishComment();
  expect(field.value).toHaveLength(300);
  // Two calls at once must make one request. Together with the failed one that gives 2, as the
  // text that was too long was not sent.
  await Promise.all([overview.publishComment(), overview.publishComment()]);
  expect([page.sent('addContribution').length, field.value]).toEqual([2, '']);
  await shows('.qivOverview_comment.list .editIcon16');
  overview.close();
});

it('offers changes by the author’s id, and runs nothing of what people wrote', async () => {
  // Stands in the user's name, the group, the content, the title and the comment, so each of these
  // places is tried.
  const evil = '<img src="x" onerror="alert(1)"><script>alert(1)</script>';
  const publication = {
    type: 'document',
    content: evil,
    attached: [{ url: 'javascript:alert(1)//', title: evil }],
  };
  // Both answers are lined up before `render`: first the publication, then its comments.
  await page.answer({
    YUIParam: { data: { user_name: evil, group_name: [evil], time: 0, contributions_count: 1, publication } },
  });
  const comment = { _id: 1, _user_id: 9, _user_name: 'Hugo Lambrecht', _content: evil, _creation_time: 0 };
  await page.answer({ YUIParam: { items: [comment], total: 1 } });
  const overview = new Overview(1);
  overview.render();
  await shows('.qivOverview_comment.list');
  expect(all('#qivOverview :is(script, .buttons, [href^="javascript"])')).toEqual([]);
  // Each image came with `src` and `onerror`, and must be left with one attribute.
  expect(all('#qivOverview img').map(({ attributes }) => attributes.length)).toEqual([1, 1]);
  overview.close();
});

it('keeps a comment inside its line, and lets it bear none of the page’s names', async () => {
  // The stray `li` and the open table would end the line early if they were parsed as part of the
  // list. `adding-comment` is the id of the field for new comments, which a foreign label must not
  // point to.
  const _content =
    '<label id="group_form" for="adding-comment">x</label><li><div><table><li></table></div></li><u>last</u>';
  const overview = new Overview(1);
  const line = overview.addCommentLine({
    _id: 1,
    _user_id: 9,
    _user_name: 'A',
    _user_avatar: '',
    _creation_time: 0,
    _content,
  });
  // The last element of the comment still lies directly in its text, so nothing has slipped out.
  expect(line.querySelector('u')!.parentElement!.className).toBe('text');
  expect(line.querySelector('[id], [for]')).toBeNull();
});

it('stays open when it isn’t closeable', async () => {
  const overview = new Overview(1, { closeable: false });
  overview.render();
  (await shows('.background_fade')).click();
  // It has to bubble to reach a listener further up than the window itself.
  one('#qivOverview')!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  expect([all('#qivOverview').length, one('.qivOverview_header button')]).toEqual([1, null]);
  overview.close();
});
