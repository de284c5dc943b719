/*
 * Exercises the document list, the dialogs' confirmation and the list's global helpers against a
 * started test platform, with the view and component bridges mocked. Most list tests call
 * showList, which writes a small page and puts a fresh ArticleList and MailerView on window; later
 * steps act on these and then look at the DOM, at the mocks or at platform.sent, which holds the
 * requests made. Because page, window and platform are shared by the tests, the hooks undo stubs,
 * recorded calls and requests after each one.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { createComponent } from '@classic/bridges/components';
import { createView } from '@classic/bridges/views';
import { ArticleList } from '@classic/document/list/article-list';
import { armLeaveGuard } from '@classic/document/leave-guard';
import { MailerView } from '@classic/document/list/mailer-view';
import { addToFilesLoaded } from '@classic/shell/io/answer';
import { fetchAnswer } from '@classic/shell/io/ask';
import { byId } from '@classic/shell/nodes';
import { endOwnersIn } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { settings } from '@classic/shell/settings';
import { Events } from '@/events';
import { $ } from '@/lib/mvc';
import { korvaneChannel } from '@/message-channels';
import { startPlatform } from '../../../../platform/testing';
import { checkDialogConfirmParams, onDialogConfirm } from './confirm';
import { DiffModule } from './diff.module';
import { onDocDragStart } from './drag';
import {
  mountAuthorSelector,
  setFakeLevelItem,
  setRelevanceVoteItem,
  updateCommentCount,
} from './list-cells';
import { openQivArticleInWindow, sendAlert } from './windows';

// Vitest hoists these calls above the imports, so the modules under test receive the mocked
// bridges as well.
vi.mock('@classic/bridges/views');
vi.mock('@classic/bridges/components');

let platform: Awaited<ReturnType<typeof startPlatform>>;

beforeAll(async () => {
  platform = await startPlatform();
  // The scripts of the list's page aren't run here.
  addToFilesLoaded('server-scripts/desk.js');
  Object.assign(settings, { QIV_WEB_HTTP_PATH: '/', velquor_path: '/m/' });
});
afterAll(() => platform.close());
beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}));
// Owners are ended while their nodes are still in the body, which the next test overwrites.
// Clearing the mocks forgets their calls but keeps their implementations.
afterEach(() => {
  endOwnersIn(document.body);
  vi.unstubAllGlobals();
  vi.clearAllMocks();
  // Emptied in place, since the platform goes on writing to this array. Counts and indexes such as
  // sent[0] rely on starting from zero.
  platform.sent.length = 0;
});

/**
 * The markup has what the code looks up: the validation form, a pg of 2, column names in the head
 * and one tick box per line. What is passed as more lands after the form, outside it.
 */
function showList(ids: number[], more = ''): MailerView {
  const line = (id: number) =>
    `<tr id="tr${id}"><td><input type="checkbox" name="f_doc[]" id="${id}" value="${id}"></td><td id="cell${id}">old</td></tr>`;
  document.body.innerHTML = `<form name="validation"><input name="sort" value="title"><input id="pg" value="2"><table>
    <thead><tr><th data-field="select"></th><th data-field="title"></th></tr></thead>
    <tbody id="list_article">${ids.map(line).join('')}</tbody></table></form>${more}`;
  // The MailerView is built on the ArticleList, and both need the markup above to be in place
  // first.
  window.article_list = new ArticleList(ids);
  window.mailerView = new MailerView(window.article_list);
  window.mailerView.registerEvents();
  return window.mailerView;
}

/**
 * The ticks live in the page, not in the module, so a new DiffModule for every reading sees the
 * same selection.
 */
const selected = () => new DiffModule().getSelectedDocsId().join();

describe('the list', () => {
  it('extends a range from its anchor, which stays', () => {
    const list = showList([3, 5, 6, 8, 9]);
    const click = (id: number, keys: MouseEventInit) => {
      list.onClickLine(new MouseEvent('click', keys), id);
      return selected();
    };
    // Shift without an anchor selects nothing.
    expect(click(8, { shiftKey: true })).toBe('');
    expect([click(5, { ctrlKey: true }), click(5, { ctrlKey: true })]).toEqual(['5', '']);
    // The second Ctrl click has unticked 5 but left it as the anchor. Shift on 8 therefore ticks 6
    // and 8 without 5, Shift on 3 adds 3 and keeps the others, and Shift on 5 changes nothing.
    expect([8, 3, 5].map((id) => click(id, { shiftKey: true }))).toEqual(['6,8', '3,6,8', '3,6,8']);
  });

  it('refreshes the named columns of a line, and keeps what is ticked', async () => {
    const list = showList([1470, 1471]);
    list.selectArticle(1470, true);
    const refresh = (columns?: string[]) =>
      new Promise((resolve) => {
        // Subscribed before the update is asked for, so the event can't be missed. The text is
        // read at that moment, when the line has been redrawn.
        korvaneChannel.once(Events.DOCLIST_GRID_REFRESH, () => resolve(byId('cell1470')!.textContent));
        list.updateMailerViewLine(1470, columns);
      });
    // The head made by showList has no status column, so the cell keeps its text. Naming no
    // columns refreshes it.
    expect(await refresh(['status'])).toBe('old');
    expect(await refresh()).not.toBe('old');
    expect(selected()).toBe('1470');
    expect([list.updateMailerViewLine(7), platform.sent.length]).toEqual([false, 2]);
  });

  // The following document is preferred: without 5 and 6, the list 3, 5, 6, 8 goes on with 8. At
  // the end it falls back to the one before, here 3. An id that isn't in the list leads to the
  // first document, and 0 means that there is none to open.
  it.each([
    [[5, 6], [3, 5, 6, 8], '8'],
    [[5, 6], [3, 5, 6], '3'],
    [[6], [6], 0],
    [[7], [3, 5], '3'],
    [[], [3], 0],
  ])('opens, once %j have left %j, the document %s', (removed, ids, next) => {
    expect(new ArticleList(ids).getNextIdAfterRemove(removed)).toBe(next);
  });
});

it('questions leaving once, and only for a while after a page has opened in a frame', () => {
  vi.useFakeTimers();
  // dispatchEvent answers false when a listener has called preventDefault, which works on
  // cancelable events only. The negation thus reads as "the user is asked".
  const isAsked = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  armLeaveGuard();
  vi.advanceTimersByTime(10_000);
  // Ten seconds after arming, the first attempt is questioned and the second is let through.
  expect([isAsked(), isAsked()]).toEqual([true, false]);
  armLeaveGuard();
  vi.advanceTimersByTime(15_000);
  // Restored before the last expectation, so that a failure there doesn't leave fake timers to the
  // tests that follow.
  vi.useRealTimers();
  expect(isAsked()).toBe(false);
});

describe('an action', () => {
  const dialog = () => ({ handleClose: vi.fn(), showProblem: vi.fn(), onFailure: vi.fn() });
  const form = (action: string, more = '') =>
    `<form id="global"><input name="mod" value="diff"><input name="action" value="${action}"><input name="f_doc" value="12,15">${more}</form>`;

  // Both confirmations start together, yet one request and one failure are expected, with the
  // dialog still open. The third confirmation goes through, which shows that a failed attempt
  // doesn't block the next.
  it('is sent once with the place in the list, and its dialog stays until the server agrees', async () => {
    const list = showList([12, 15, 17], form('ag_affect_validate', '<input name="f_user" value="1">'));
    for (const id of [12, 15]) list.selectArticle(id, true);
    const [asking, reload] = [dialog(), vi.spyOn(pageView, 'reload').mockReturnValue(true)];
    await platform.fail({ path: '^/mod', status: 500 });
    await Promise.all([onDialogConfirm(asking), onDialogConfirm(asking)]);
    expect([platform.sent.length, asking.onFailure.mock.calls.length, asking.handleClose.mock.calls]).toEqual(
      [1, 1, []],
    );
    await onDialogConfirm(asking);
    // The second request carries the open document, the ticked ids with their comma encoded as
    // %2C, and the page number from the pg field.
    expect(platform.sent[1]!.body).toContain('id_art_old=15&selected_docs=12%2C15&pg=2');
    expect([asking.handleClose, reload].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  });

  // Documents 12 and 15 are deleted. Reading 15 means reading one of them, so 17 is next; 19
  // survives and stays open.
  it.each([
    [15, 17],
    [19, 19],
  ])('that deletes two documents while %d is read opens %d', async (open, next) => {
    const list = showList([12, 15, 17, 19], form('ag_remove_validate'));
    for (const id of [12, 15]) list.selectArticle(id, true);
    list.aticleMailerView = open;
    await onDialogConfirm(dialog());
    // The word boundary keeps 17 from matching a longer id such as 170.
    expect(platform.sent[0]!.body).toMatch(new RegExp(`&id_art_old=${next}\\b`));
  });

  it('goes through the list of the window that opened this one, or of the page around its frame', async () => {
    document.body.innerHTML = form('ag_remove_validate');
    const requestContent = vi.fn();
    const other = {
      APP_NAME: 'korvane',
      Qiv: { getView: () => ({ requestContent }), getCurrentModule: () => 'nlyz' },
    };
    const close = vi.spyOn(window, 'close').mockImplementation(() => {});
    vi.stubGlobal('opener', other);
    await onDialogConfirm(dialog());
    // The opener is still stubbed here, so this also shows that the surrounding page takes
    // precedence over it. One close is expected for the two confirmations.
    vi.stubGlobal('parent', other);
    await onDialogConfirm(dialog());
    expect(requestContent.mock.calls.map(([query]) => query.split('&')[0])).toEqual(['mod=diff', 'mod=nlyz']);
    expect(close).toHaveBeenCalledOnce();
  });

  it("can't slip past the check of its status by what a value holds", async () => {
    // Encoded, the note is a single value. Decoding the query before splitting it would produce a
    // second action, and the missing status would go unnoticed.
    const query = `action=ag_status_validate&note=${encodeURIComponent('&action=other')}`;
    await expect(checkDialogConfirmParams(query)).rejects.toContain('diff_select_status');
  });

  it('that publishes puts an old document into the next newsletter', async () => {
    const count = async (): Promise<number> =>
      (await $.ajax({ url: '/rest/newsletters/13/preview', method: 'PATCH' })).nbArticles;
    // Counted before publishing, because the test relies on the difference and not on how many
    // articles the platform starts with.
    const before = await count();
    const { rubriques } = await $.get('/rest/newsletters/13?with_rubriques=1');
    const idOf = (item: { '@id': string }) => item['@id'].split('/').pop();
    const found = await $.get(
      `/rest/capitalized-documents?status=prop&filter.rubrique=${idOf(rubriques[0])}&sort=dateArticle`,
    );
    // Takes the first document found in the newsletter's first rubrique, since one from elsewhere
    // need not raise its count.
    const oldest = idOf(found['hydra:member'][0]);
    await fetchAnswer('mod.php', {
      mod: 'diff',
      action: 'ag_status_validate',
      f_doc: oldest,
      'f_new_status[]': 'publie',
    });
    expect(await count()).toBe(before + 1);
  });
});

describe('the globals of the lists', () => {
  it.each([
    ['the grid', true, 12, 'tr12,tr15'],
    ['the grid', true, 17, 'tr17'],
    ['the list of summaries', false, 15, 'tr12,tr15'],
    ['the list of summaries', false, 17, 'tr17'],
  ])('drag, in %s (%s), from the line %i the documents %s', (_list, isGrid, from, dragged) => {
    const list = showList([12, 15, 17]);
    for (const id of [12, 15]) list.selectArticle(id, true);
    // The list of summaries is recognised by a class and by ticked boxes instead of selected
    // lines, so both are set by hand. Only 17 stays unticked.
    for (const line of isGrid ? [] : document.querySelectorAll('tbody tr')) {
      line.className = 'body-list-resume-document';
      line.querySelector('input')!.checked = line.id !== 'tr17';
    }
    const dataTransfer = { setData: vi.fn(), setDragImage: vi.fn() };
    const event = Object.assign(new Event('dragstart'), { dataTransfer });
    // currentTarget is set only while an event is being dispatched, so the handler has to run as a
    // real listener. Dragging 12 takes 15 along; dragging 17, which isn't selected, takes 17
    // alone.
    byId(`tr${from}`)!.addEventListener('dragstart', (start) => onDocDragStart(start as DragEvent, isGrid));
    byId(`tr${from}`)!.dispatchEvent(event);
    expect(dataTransfer.setData).toHaveBeenCalledExactlyOnceWith('text', dragged);
  });

  it('mount what the front-end has, and again in a cell that has lost it', () => {
    showList([12]);
    setRelevanceVoteItem('cell12', 'k', false, 2, false);
    setFakeLevelItem('12', 'k', 12, 4, '0');
    expect(vi.mocked(createView).mock.calls.flat()).toMatchObject([
      { viewPath: expect.stringContaining('inline-indexed.view'), regionId: 'relevance-k' },
      { viewOptions: { editable: false, value: 4, remoteProcess: false } },
    ]);
    mountAuthorSelector('12', 'cell12', '{"3":"Ana","5":"Bo"}', '0');
    korvaneChannel.trigger(Events.DOCLIST_GRID_REFRESH);
    const mounted = { componentOptions: { propValues: { id: 12, selectedIds: [3, 5], readOnly: true } } };
    // The refresh event is expected to mount the same component again, hence two equal calls. The
    // keys of the JSON object become the numeric ids 3 and 5, and "0" makes the selector
    // read-only.
    expect(vi.mocked(createComponent).mock.calls.flat()).toMatchObject([mounted, mounted]);
  });

  it('show a number of comments only where there are some', () => {
    document.body.innerHTML = '<span id="nb_comment_4"></span>';
    const shown = (count: number) => {
      updateCommentCount(4, count);
      return !byId('nb_comment_4')!.hidden && byId('nb_comment_4')!.textContent;
    };
    // Going back to 1 after 0 checks that a hidden counter is shown again.
    expect([shown(3), shown(0), shown(1)]).toEqual(['3', false, '1']);
  });

  it('open a document in a window', () => {
    const opened = { location: {}, focus() {} };
    const open = vi.fn(() => opened);
    vi.stubGlobal('open', open);
    vi.stubGlobal('APP_NAME', 'korvane');
    window.setViewArticleAsRead = vi.fn();
    expect(openQivArticleInWindow('/mod.php?pid=12', 12)).toBe(false);
    expect(open).toHaveBeenLastCalledWith('/mod.php?pid=12', 'Qiv', expect.stringContaining('width=750'));
    expect(window.setViewArticleAsRead).toHaveBeenCalledWith(12);
  });

  it('tell in its place that an alert was not sent, and in the opener that it was', async () => {
    document.body.innerHTML = '<div id="send_manually_result"></div>';
    const opener = { showInformDialog: vi.fn() };
    vi.stubGlobal('opener', opener);
    vi.spyOn(window, 'close').mockImplementation(() => {});
    await platform.fail({ path: '^/ajax', status: 500 });
    sendAlert(3);
    // sendAlert gives nothing to await, so the page is polled until the failure appears. Only then
    // is the answer changed for the second attempt.
    await vi.waitFor(() => expect(document.querySelector('.error_io')).not.toBeNull());
    await platform.fail({ path: '^/ajax', status: 200, body: { html: 'Sent' } });
    sendAlert(3);
    await vi.waitFor(() => expect(opener.showInformDialog).toHaveBeenCalledWith('Sent', null));
  });
});
