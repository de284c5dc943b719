/*
 * Tests the document view and the modules around it against a test platform that is started once
 * for all of them. `show` fetches a document's fragment, puts it in the page, makes its view and
 * switcher, and empties the log of requests, so that `sent` lists what the test itself saved.
 * `view` is the document shown last. After each test the owners in the page are ended and the body
 * is emptied, but the platform keeps its state. Saving and redrawing take time, hence the many
 * `vi.waitFor`.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { Qiv } from '@classic/page/controller';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { ask } from '@classic/shell/io/ask';
import { asHtml, createNode } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { endOwnersIn, removeNode } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { settings } from '@classic/shell/settings';
import { announceChange } from '@/corvex/stores/attribute-changes';
import { Events } from '@/events';
import { $ } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { startPlatform } from '../../../platform/testing';
import { DocumentView } from './document-view';
import { stopVideos } from './highlights';
import { ViewerVariables } from './preferences';
import type { AttachedFile } from './protocol';
import { draftOf, latestTextOf, saveDraft } from './text-saving';
import { switcherOf, ViewSwitcher } from './view-switcher';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let view: DocumentView;

beforeAll(async () => {
  platform = await startPlatform();
  settings.QIV_WEB_HTTP_PATH = '/';
});
afterAll(() => platform.close());
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  settings.docPref = {};
});
afterEach(() => {
  // Owners are found through the page, so they must be ended before the body is emptied.
  endOwnersIn(document.body);
  document.body.replaceChildren();
});

/** The platform's fragment of a document, with what its script makes. */
async function show(id: number): Promise<void> {
  const { html } = await ask('main.editArticle', { id_art: id });
  document.body.append(createNode(asHtml(html)));
  // The view is also set on `window`, where a second call of `show` replaces it.
  view = window.documentViewer = new DocumentView(id);
  Qiv[`switcher_view_${id}`] = new ViewSwitcher(`switcher_view_${id}`, {
    [`read${id}`]: () => view.showViewMode(view.viewer_selected),
    [`original${id}`]: () => view.showOriginalMode(),
  });
  view.initEditors();
  // Emptied in place, so the requests made while opening don't count as the test's own.
  platform.sent.length = 0;
}

/** What was saved; the front-end may still be reading. */
const sent = () =>
  platform.sent.filter(({ body }) => body).map(({ body }) => Object.fromEntries(new URLSearchParams(body)));
/**
 * Throws when the element is missing, which `vi.waitFor` takes as a reason to try again.
 */
const textOf = (id: string) => byId(id)!.textContent.trim();
const add = (markup: string) => document.body.insertAdjacentHTML('beforeend', markup);

/**
 * Goes the way of a user: a click opens the editor, Enter sends the value. The field is returned
 * so that a test can see whether it stays or goes.
 */
function type(id: string, value: string): HTMLInputElement {
  byId(id)!.click();
  const field = document.querySelector<HTMLInputElement>(`#${id}-inplaceeditor .editor_field`)!;
  field.value = value;
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  return field;
}

describe('fields', () => {
  it('are saved to their own document, whichever one shows by then', async () => {
    await show(1471);
    // The view moves to another id before anything is typed; the save must still name 1471.
    view.id = 12;
    const field = type('title_1471', 'A <b>new</b> title');
    await vi.waitFor(() => expect(field.isConnected).toBe(false));
    expect(sent()).toMatchObject([{ action: 'editTitle', id_art: '1471', myparam: 'A <b>new</b> title' }]);
    // The tags come back as visible characters, so the title is treated as text and not as markup.
    // No language goes with it.
    expect([textOf('title_1471'), sent()[0]!.lang]).toEqual(['A <b>new</b> title', undefined]);
  });

  it('keep what the server refuses, and start from the whole address', async () => {
    await show(1471);
    const address = document.querySelector('.extern_url')!.getAttribute('href');
    byId('extern_url_1471')!.click();
    // The page shows a shortened address, but the editor must start from the full `href`.
    expect(document.querySelector<HTMLInputElement>('.editor_field')!.value).toBe(address);
    const field = type('extern_url_1471', 'javascript:run()');
    await vi.waitFor(() => expect(field.parentElement!.textContent).toContain('begins with “http”'));
    // After a refusal the editor stays open with the refused value, ready to be corrected.
    expect(field.value).toBe('javascript:run()');
    type('extern_url_1471', 'https://www.example.org/a');
    await vi.waitFor(() => expect(textOf('extern_url_edit_1471')).toBe('example.org'));
  });

  it('give what was typed back when its document has gone before the refusal', async () => {
    await show(1471);
    // Takes the editor away right after Enter, before the server can answer.
    type('extern_url_1471', 'javascript:run()').parentElement!.remove();
    const dialog = await vi.waitFor(() => {
      const found = document.querySelector('[role="alertdialog"]');
      expect(found?.textContent).toContain('begins with “http”');
      return found!;
    });
    // With no field left to hold it, the refused text is quoted in a dialog.
    expect(dialog.querySelector('blockquote')!.textContent).toBe('javascript:run()');
    // The default button leads to a problem inside the same dialog, which therefore stays until it
    // is cancelled.
    dialog.querySelector<HTMLElement>('.mdc-dialog__button--default')!.click();
    await vi.waitFor(() => expect(dialog.querySelector('.dialog-problem')).not.toBeNull());
    dialog.querySelector<HTMLElement>('.mdc-dialog__button--cancel, .mdc-dialog__actions button')!.click();
  });

  it('have no editor for a reader', async () => {
    await platform.signIn('reader');
    await show(1471);
    byId('title_1471')!.click();
    expect(document.querySelector('.editor_field, .inplace, #edit1471')).toBeNull();
    // The platform is shared, so later tests need the editor signed in again.
    await platform.signIn('editor');
  });
});

it('follows what is changed elsewhere, of the documents that it shows', async () => {
  await show(1470);
  // Nothing may be sent for this one, as the page has no `document_viewer_1470` yet.
  announceChange(1470, { statut: 'refuse' });
  add('<div id="document_viewer_1470"></div>');
  const onMoodChange = vi.spyOn(view, 'onMoodChange');
  // The known attribute reaches `onMoodChange`, the unknown one is passed over, and neither causes
  // a save.
  announceChange(1470, { mood: 2, unknown: 1 });
  expect([sent(), onMoodChange.mock.calls]).toEqual([[], [[1470, 2]]]);

  // The old elements are kept to see that both are replaced, not just changed.
  const [status, date] = [byId('status_1470'), byId('expiredate_1470')];
  view.updateRubriques = vi.fn();
  announceChange(1470, { statut: 'refuse', date_expire: 1 });
  await vi.waitFor(() => expect([status!.isConnected, date!.isConnected]).toEqual([false, false]));
  // Two attributes changed together make a single request. Requests without an action are left out
  // of the comparison.
  expect(sent().filter(({ action }) => action)).toMatchObject([
    { action: 'updateDocumentAttributes', docId: '1470' },
  ]);
  // The status that was drawn anew still has its menu.
  window.viewerVariables = new ViewerVariables({ statuses: [['prop', 'Proposed']] });
  byId('status_1470')!.click();
  expect(document.querySelector('[role="menu"]')!.textContent).toContain('Proposed');
});

it('shows a comment that was changed elsewhere beside what is being written in the document', async () => {
  await show(1471);
  // Stands for a text being written inside the document, which a full redraw would destroy.
  const field = byId('content_1471')!.appendChild(document.createElement('textarea'));
  field.focus();
  // Saves straight through `ask`, so the view learns of the comment only by reloading.
  const change = async (comment: string, areDetails: boolean) => {
    await ask('diff.editComment', { id_art: 1471, myparam: comment });
    view.reloadDocument(1471, areDetails);
    await vi.waitFor(() => expect(textOf('comment_1471')).toBe(comment));
  };
  await change('For all of them', true);
  expect(document.querySelector('[data-outdated]')).toBeNull();
  // The second argument makes the difference: with `true` the comment was updated without a mark,
  // with `false` the document is also marked as outdated.
  await change('For them all', false);
  await vi.waitFor(() => expect(document.querySelector('[data-outdated]')).not.toBeNull());
  expect(field.isConnected).toBe(true);
});

it('says that no document is read only when the one that is read leaves', async () => {
  await show(1470);
  await show(1471);
  const heard = vi.fn();
  ventChannel.on(Events.DOCUMENT_VIEWER_NEW, heard);
  // Lets events that `show` set off late arrive, so that `mockClear` removes them too.
  await new Promise((resolve) => setTimeout(resolve, 10));
  heard.mockClear();
  // 1470 was shown first and isn't the one being read. Its switcher goes, but nothing is
  // announced.
  removeNode(byId('content_1470'));
  await Promise.resolve();
  expect([heard.mock.calls, Qiv.switcher_view_1470]).toEqual([[], undefined]);
  removeNode(byId('content_1471'));
  await Promise.resolve();
  // The one being read leaves: id 0 is announced once and no editors are left in the view.
  expect([heard.mock.calls, view.initeditor]).toEqual([[[{ id: 0 }]], {}]);
});

describe('files', () => {
  const file = (id: number, more: Partial<AttachedFile> = {}): AttachedFile => ({
    id,
    name: `f${id}`,
    type: 'application/pdf',
    file: `/f${id}`,
    down: `/d${id}`,
    main: 0,
    ...more,
  });

  // The list of files must be on `window` before the switch to the original view, which reads it.
  // The switcher's key is the one `show` tied to `showOriginalMode`.
  async function showFiles(files: (AttachedFile | null)[], current?: number) {
    await show(1471);
    window.attachedFiles = { 1471: { files, current } };
    Qiv.switcher_view_1471!.changeSelectById('original1471');
  }

  // Each row has a name, the files, the id of the current file and a selector for what must show.
  // Without a current id the main file wins, but with id 9, which isn't in the list, the first
  // file shows although the second is the main one.
  it.each<[string, (AttachedFile | null)[], number | undefined, string]>([
    [
      'the main one, behind a broken one',
      [null, file(1), file(2, { main: 1 })],
      undefined,
      'object[data="/f2"]',
    ],
    ['the first, when the current one has gone', [file(1), file(2, { main: 1 })], 9, 'object[data="/f1"]'],
    ['a page in a sandbox', [file(1, { type: 'text/html' })], 1, 'iframe[sandbox="allow-popups"]'],
    ['XML, which may run too', [file(1, { type: 'application/xml' })], 1, 'iframe[sandbox]'],
    ['a video in a player', [file(1, { type: 'video/mp4' })], 1, 'video:has([src="/f1"])'],
  ])('shows %s', async (_name, files, current, selector) => {
    await showFiles(files, current);
    // The element for the file takes the id `art_origin_1471`, and the text is hidden meanwhile.
    expect([byId('art_origin_1471')!.matches(selector), byId('text_1471')!.hidden]).toEqual([true, true]);
    // A broken entry doesn't count: the first row has three entries but two files, enough for a
    // menu, while a single file gets none.
    expect(view.attachedMenu !== undefined).toBe(files.filter(Boolean).length > 1);
  });

  it('go back to the text when there are none, and keep the preference for files', async () => {
    await showFiles([]);
    // The tab for files is hidden and the text shows, yet `viewer_selected` stays 'original', so
    // falling back isn't taken for the user's choice.
    expect([byId('original1471')!.hidden, byId('text_1471')!.hidden, view.viewer_selected]).toEqual([
      true,
      false,
      'original',
    ]);
  });

  it('take the tick of a refused main file back', async () => {
    // The server doesn't know this id, so it refuses to make the file the main one.
    await showFiles([file(999_999)]);
    const box = document.querySelector<HTMLInputElement>('.attachment_main input')!;
    // A browser ticks the box before the handler runs, so the test does the same.
    box.checked = true;
    await view.setMainDocument(box);
    expect([box.checked, document.body.textContent.includes('no longer exists')]).toEqual([false, true]);
  });

  it("follow a change that the server's markup asks for", async () => {
    await showFiles([file(1)]);
    await view.updateJoinedFile('mod=diff&action=join_file&id_art=1471&f_html_dl=1', 'jf_1471');
    // The page knew one file, `f1`; the label and the name in the menu come from the server's
    // answer.
    expect([textOf('jf_1471'), view.attachedMenu?.getItem(1)?.text.toString()]).toEqual([
      'Attachments (2)',
      'document-1471.pdf',
    ]);
  });
});

it('saves a preference only when it changes', async () => {
  await show(1471);
  settings.docPref = Object.assign({}, settings.docPref, { i18n: 'de' });
  const answers = [
    ['i18n', 'de'],
    ['i18n', 'fr'],
    ['i18n', 'fr'],
    ['detailsOpened', false],
    ['detailsOpened', true],
  ] as const;
  // 'de' is there already, 'fr' is new, the second 'fr' changes nothing. An unset `detailsOpened`
  // counts as false, so `false` isn't a change but `true` is.
  expect(answers.map(([name, value]) => window.viewerPreferences!.setPref(name, value))).toEqual([
    false,
    true,
    false,
    false,
    true,
  ]);
  // Five calls give two requests. The two preferences use different actions, and `true` is sent as
  // "1".
  expect(sent()).toMatchObject([
    { action: 'save_preference_value', what: 'i18n', value: 'fr' },
    { action: 'save_preferences', preference: 'detailsOpened', value: '1' },
  ]);
});

it('works the blocks that the server draws: syntheses, discussion, tags', async () => {
  await show(1471);
  const syntheses = await $.ajax('/rest/capitalized-documents?filter.doctype=syn&perPage=1');
  // The id is the last part of the resource's path: one ending in "/12" gives "12".
  const synthesis = String(syntheses['hydra:member'][0]['@id']).split('/').at(-1)!;
  add(`<select id="synthesis_select_1471"><option>${synthesis}</option></select><b id="synt_count">3</b>
    <div id="synthesis_content_1471"></div><div id="discussion_body_1471"></div>
    <form id="tag_form_1471"></form><div id="tag_container_1471"></div>`);
  // The count starts at 3 in the markup, goes to 4 with the added synthesis and back to 3 when it
  // is deleted.
  view.addSynthesis(1471, true);
  await vi.waitFor(() => expect(textOf('synt_count')).toBe('4'));
  view.deleteSynthesis(1471, synthesis, true);
  await vi.waitFor(() => expect(textOf('synt_count')).toBe('3'));

  // The characters `&` and `<` must come back from the server's markup as they were typed.
  view.addComment(1471, 'R&D <now>', 2, 'Ada', 'ada@example.org');
  await vi.waitFor(() => expect(textOf('discussion_body_1471')).toContain('R&D <now>'));

  // A check that returns false stops the save, and `saveTags` passes that on. Once the check is
  // gone, the same call sends the tags.
  window.HT_DynamicList = { checkAllList: () => false };
  expect(view.saveTags()).toBe(false);
  delete window.HT_DynamicList;
  view.saveTags();
  await vi.waitFor(() => expect(textOf('tag_container_1471')).toBe('0'));
});

it("turns the list's drop-down into a query, for the page or for a basket", () => {
  // Type 2 is selected from the start through its class; the statuses are all unselected.
  add(`<div id="diff_filters_div"><a id="f_type_0" class="group_doctype"></a><a id="f_type_2" class="group_doctype dropdown_selected"></a>
    ${['all', 'prop', 'publie'].map((code) => `<a id="f_status_${code}" class="group_status"></a>`).join('')}</div>
    <i class="user-filter" user-data="0"></i>`);
  const toggle = (code: string) => DocumentView.toggleStatus(code, byId(`f_status_${code}`)!);
  ['all', 'prop', 'publie'].forEach(toggle);
  // Choosing single statuses after 'all' leaves just these. An author of "0" adds nothing to the
  // query.
  expect(DocumentView.saveDocListFilters()).toBe('doc_type=2&cx_status=prop,publie');
  toggle('all');
  DocumentView.resetMultistatus();
  ['prop', 'publie'].forEach(toggle);
  document.querySelector('.user-filter')!.setAttribute('user-data', '7');
  // The same two clicks end in 'all' this time, since the state before them differs, and author 7
  // now appears.
  expect(DocumentView.saveDocListFilters()).toBe('doc_type=2&cx_status=all&cx_author=7');

  const update = vi.spyOn(pageView, 'updateContent').mockImplementation(() => {});
  DocumentView.updateDocumentList('a=1');
  DocumentView.BasketID = 3;
  DocumentView.updateDocumentList('a=1');
  // Without a basket both panes are updated, with one just the right pane.
  expect(update.mock.calls.map(([, options]) => options?.pos)).toEqual(['both', 'right']);
});

it('shows a saved text in the fragment that has taken the place of the edited one', async () => {
  await show(1473);
  // Kept from the first fragment. The second `show` makes a new element with the same id, and the
  // drafts still belong to the old one.
  const element = byId('text_1473')!;
  removeNode(byId('content_1473'));
  await show(1473);
  const saving = Promise.all(
    ['<p>Former</p>', '<p>Mine</p>'].map((markup) => saveDraft(draftOf(element, markup, 'diff'))),
  );
  // Read before the saves are answered: the latest draft counts at once for the new fragment too.
  expect(latestTextOf(byId('text_1473')!)).toBe('<p>Mine</p>');
  await saving;
  // Of two saves under way together, the later text must be the one that ends up in the page.
  expect(textOf('text_1473')).toBe('Mine');
});

it('gives a context its own switcher back when another one has shown the same document', async () => {
  // Shows the same document again and moves it into a pane of its own, returning the pane with the
  // switcher that was made for it.
  const inContext = async (name: string) => {
    await show(1471);
    add(`<div class="context" context_id="${name}"></div>`);
    document.body.lastElementChild!.append(byId('content_1471')!);
    return [document.body.lastElementChild!, switcherOf(1471)] as const;
  };
  // Both contexts are built before the loop starts, so b's switcher has already replaced a's when
  // a becomes active.
  for (const [pane, switcher] of [await inContext('a'), await inContext('b')]) {
    pane.classList.add('active_context');
    hub.fire(ClassicEvents.ON_CONTEXT_CHANGED, '', '');
    expect(switcherOf(1471)).toBe(switcher);
    // Leaves one active pane at a time for the next round.
    pane.classList.remove('active_context');
  }
});

it("leads the server's section dialog to the document that is read, and closes it with that", async () => {
  add('<div id="sections_dialog"></div>');
  // A stand-alone object with the members the view uses; its path still names section 7.
  const dialog = { id: 'sections_dialog', path: 'a?b=section_7', showDialog: vi.fn(), handleClose: vi.fn() };
  DocumentView.SectionSelectorDialog = dialog;
  await show(1471);
  // Showing a document is enough to point the path at it and open the dialog.
  expect(dialog.path).toBe('a?b=section_1471');
  expect(dialog.showDialog).toHaveBeenCalled();
  view.saveSections('4,7');
  await vi.waitFor(() =>
    expect(sent()).toMatchObject([{ action: 'saveSections', id_art: '1471', values: '4,7' }]),
  );
  removeNode(byId('content_1471'));
  await vi.waitFor(() => expect(dialog.handleClose).toHaveBeenCalledOnce());
  // The property is static and would outlast this test.
  DocumentView.SectionSelectorDialog = undefined;
});

it("keeps a copy's sections only where the copy is added", () => {
  add('<div id="f_listerub_selected"><b class="treeviewSelectedText"></b></div><input id="rubs">');
  const choose = (mode: string) => {
    // No fragment is needed: the method works on the two elements added above.
    new DocumentView(1).inputRadioChanged({ getValue: () => mode }, 'rubs', '4', 'Energy');
    return [textOf('f_listerub_selected'), byId<HTMLInputElement>('rubs')!.value];
  };
  // The modes run in turn on the same elements. 'Other' changes nothing, so it still shows what
  // 'AddCopy' put there, and 'MoveCopy' then empties both.
  expect(['AddCopy', 'Other', 'MoveCopy'].map(choose)).toEqual([
    ['Energy', '4'],
    ['Energy', '4'],
    ['', ''],
  ]);
});

it("stops players by loading them again, and leaves the editor's frame alone", () => {
  add(
    '<div class="article"><iframe src="https://player.example/1"></iframe><iframe src="about:blank"></iframe></div>',
  );
  // The callback stays empty because `takeRecords` reads the pending records directly, without
  // waiting for it.
  const observer = new MutationObserver(() => {});
  observer.observe(document.body, { attributes: true, subtree: true });
  stopVideos();
  // Setting an attribute is recorded even when its value stays the same, so the one record proves
  // that the player was loaded again and the blank frame wasn't touched.
  expect(observer.takeRecords().map(({ target }) => target)).toEqual([document.querySelector('iframe')]);
});
