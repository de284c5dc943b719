/*
 * Checks the sources module against a platform started for the tests: the sections by rights, the
 * actions on a source, the form with its modes and authorisation, the previews and the export.
 * Most tests put a small piece of markup in the page, call one function and look at the page's
 * text or at the requests recorded in platform.sent. A failure prepared with platform.fail is
 * spent by the request that meets it, so several tests go on to show the same action succeeding.
 * Dialogs, owners, markup and recorded requests are cleared after each test, whereas settings and
 * configuration stay as the last test left them.
 */
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { applyConfig } from '@classic/shell/loader';
import { endOwnersIn } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { $ } from '@/lib/mvc';
import { labelsScript } from '../../../../platform/classic/pieces/labels';
import { startPlatform } from '../../../../platform/testing';
import { deleteSource, resetSource, staticChangeState, staticPurgeSource } from './actions';
import { SourceDocsPreview } from './docs-preview';
import { exportFields } from './explorer/export';
import { keyOf, toFilter } from './explorer/filter';
import { checkCustomParam } from './form/custom-feed';
import { getModuleToLoad, validateSaveBM } from './form/form-object';
import { getConnectorForm } from './form/modes';
import { cairnelPreview } from './form/preview';
import Source from './form/source';
import { SourcesModule } from './sources.module';

let platform: Awaited<ReturnType<typeof startPlatform>>;

beforeAll(async () => {
  platform = await startPlatform();
  Object.assign(settings, { QIV_WEB_HTTP_PATH: '/', lang: 'en' });
  // The labels come as a script. Cutting all before the first brace and the closing semicolon
  // leaves an object that JSON can parse.
  window.i18nLabels = JSON.parse(labelsScript('en').replace(/^[^{]*|;$/g, ''));
});
afterAll(() => platform.close());
// Owners are ended while their elements are still in the page, and only then is the page emptied.
// The list of requests is cut to zero in place, because the platform goes on filling the same
// array.
afterEach(() => {
  for (const dialog of Object.values(dialogManager.dialogOpened)) dialog.destroy();
  document.querySelector<HTMLElement>('[id^="buttonValidatefailureDialog"]')?.click();
  endOwnersIn(document.body);
  document.body.replaceChildren();
  platform.sent.length = 0;
});

const find = (selector: string) => document.querySelector<HTMLElement>(selector);
const shown = () => document.body.textContent;
/**
 * Submits the dialog opened last, as its button would.
 */
const confirm = () => dialogManager.getLastDialog()!.handleSubmit();
const showForm = (content: string, id = 'frmBookmark') =>
  (document.body.innerHTML = `<form id="${id}">${content}</form>`);

// The second row lacks the admin right and so the pages of the server. The third has it, but the
// cloud edition drops the descriptor. The last has neither access nor edit and still gets all
// five, through its edition.
it.each([
  [{ _access: 0, _edit: 1, _admin: 1 }, undefined, ''],
  [{ _access: 1, _edit: 1 }, undefined, 'navigate monitoring'],
  [{ _access: 1, _edit: 1, _admin: 1 }, 'cloud', 'navigate monitoring databases mass_save'],
  [{ _admin: 1 }, 'cairnel', 'navigate monitoring descriptor databases mass_save'],
] as const)('the rights %o in the edition %s give the sections "%s"', (sources, edition, sections) => {
  // The settings must stand before the module is made, since its constructor works out the
  // sections.
  Object.assign(settings, { perms: { modules: { sources } }, edition, SOURCES_MASSIVE_SAVE: 1 });
  // Keys keep the order in which they were added, so the comparison covers the order of the
  // sections too.
  expect(Object.keys(new SourcesModule().sections).join(' ')).toBe(sections);
});

it('a refused deletion, change of state or purge is told, and never passes for a success', async () => {
  // Shared by the deletion and both changes of state: it must stay uncalled through the refusals
  // and be called once by the change that succeeds.
  const done = vi.fn();
  // The sixth source belongs to a server that lets nobody change it.
  deleteSource(6, 'rss', done);
  confirm();
  await vi.waitFor(() => expect(shown()).toContain('can’t be changed here'));
  // Takes the first refusal off the screen, so that the same words further down can only come from
  // the change of state.
  dialogManager.getLastDialog()!.destroy();

  // Meets the purge alone; the changes of state after it get real answers.
  await platform.fail({ path: 'ajax.php', status: 500 });
  staticPurgeSource(1);
  confirm();
  await vi.waitFor(() => expect(shown()).toContain('could not be reset'));
  staticChangeState(6, 'deactivate', false, done);
  await vi.waitFor(() => expect(shown()).toContain('can’t be changed here'));
  expect(done).not.toHaveBeenCalled();

  staticChangeState(1, 'deactivate', false, done);
  await vi.waitFor(() => expect(done).toHaveBeenCalledOnce());
  // The third argument, false, travels as create_bouquet=0.
  expect(platform.sent.at(-1)!.body).toContain('action=deactivate_sources&create_bouquet=0&source_ids=1');
});

// A page of HTML can arrive with status 200, as when a session has ended, so the text of the
// answer decides and not its status.
it.each([
  ['', 'fulfilled'],
  ['ok', 'fulfilled'],
  ['<!doctype html><p>Sign in', 'rejected'],
])('a reset that is answered with "%s" is %s', async (text, outcome) => {
  let isAnswered = false;
  // The plus sign puts this transport ahead of those already registered for text. It can't be
  // taken out again, so after one answer it returns undefined, which passes later requests on to
  // the next transport.
  $.ajaxTransport('+text', () => {
    if (isAnswered) return undefined;
    isAnswered = true;
    // The answer comes from a timer, after send has returned, as one from the network would.
    return { send: (_headers, done) => void setTimeout(() => done(200, 'success', { text })), abort() {} };
  });
  // allSettled turns a rejection into a status, so both outcomes are compared in the same way.
  expect((await Promise.allSettled([resetSource(1)]))[0].status).toBe(outcome);
});

// A name of 255 characters passes and one of 256 is too long. A field in a hidden tab is still
// checked, as the depth "2x" shows, while one in a hidden paragraph is skipped, as the number "x"
// shows. An advanced choice of server friends needs its sites named.
it.each([
  ['<input name="name" value=" ">', 'must be filled in : Name !'],
  [`<input name="name" value="${'n'.repeat(255)}">`, ''],
  [`<input name="name" value="${'n'.repeat(256)}">`, 'too long'],
  [
    '<div role="tabpanel" hidden><p id="max_depth"><input name="max_depth_val" value="2x"></p></div>',
    'depth',
  ],
  [
    '<input name="name" value="n"><p hidden><b id="max_documents"><input name="max_documents_val" value="x"></b></p>',
    '',
  ],
  [
    '<input name="name" value="n"><p id="server_friend"><input name="bm_server_friend" value="advanced"></p>',
    'Other sites',
  ],
])('the form checks its fields (%#)', (fields, problem) => {
  showForm(fields);
  expect(new Source().validateForm()).toBe(!problem);
  expect(shown()).toContain(problem);
});

// The first attempt meets the failure and the second succeeds on the same form, which shows that a
// failure leaves the form ready to try again.
it('an authorisation fills the form; its address travels whole, and a failure ends the waiting', async () => {
  showForm(`<p id="bm_net_oauth_label"><b class="container"></b></p>
    <input name="pack_source_login_net"><input name="pack_source_passwd_net">`);
  const Network = Source.extend({ requireOAuth: true });
  const form = new Network(
    0,
    { net_OAuth_ticket: 't', net_OAuth_redirect: 'https://n.example/?a=1&b=2' },
    'net',
  );
  await platform.fail({ path: 'ajax.php', status: 500 });
  // A failed attempt resolves all the same; what tells it apart is the state of the form.
  await form.getOauthToken();
  expect([form.requireOAuth, form.isAuthenticatedWithOAuth()]).toEqual([true, false]);
  // The mark of waiting has to go after a failure too, or the form would stay busy.
  expect(document.querySelector('form')!.hasAttribute('aria-busy')).toBe(false);
  await form.getOauthToken();
  // The address holds an ampersand. Sent without encoding, it would be cut after a=1, and b would
  // become a field of its own.
  expect(new URLSearchParams(platform.sent.at(-1)!.body).get('url')).toBe('https://n.example/?a=1&b=2');
  expect(document.querySelector('.container')!.textContent).toBe('@editor');
  expect(form.isAuthenticatedWithOAuth()).toBe(true);
});

it('a mode has its extension only when the server has declared one', () => {
  expect(getModuleToLoad('qiv_news')).toBe('qivSource');
  // Declared only after the first check, because the configuration stays for the rest of the file.
  // From here qiv_news finds its extension, while rss, which has none, keeps the common module.
  applyConfig({ groups: { extensions: { modules: { cairnelExtension: { path: 'x.js' } } } } });
  expect(['qiv_news', 'rss'].map(getModuleToLoad)).toEqual(['cairnelExtension', 'qivSource']);
});

// Choosing a mode starts a request for the options of its connector. The first save follows a
// failed request and must reject; the second follows one still under way and must wait for it.
it('a source is saved with the options of its connector, and not without them', async () => {
  const content = `<form id="frmBookmark"><p id="mode"><input id="selmode"></p><p class="connector_container"></p></form>`;
  const dialog = createQIVDialog(false, false, 'dialogFormularBM', { content: { html: content } });
  dialog.initAndShow();
  const choose = () =>
    getConnectorForm(false, false, { mode: 'tenders', label: '', div: find('#mode')!, source_id: 0 });
  await platform.fail({ path: 'ajax.php', status: 500 });
  choose();
  await expect(validateSaveBM(dialog)).rejects.toThrow();
  choose();
  // The options have not arrived yet. They are found after the save, which proves that it waited
  // for them before checking the fields.
  expect(find('[name="script_query"]')).toBeNull();
  // The name is missing.
  expect(await validateSaveBM(dialog)).toBe(false);
  expect(find('[name="script_query"]')).not.toBeNull();
});

// The mode is qiv_sites, so the query typed for the other kind of source must be left out, while
// the addresses go along.
it('the preview of a feed sends its addresses whole, and no query', async () => {
  showForm(`<input id="selmode" value="qiv_sites"><input id="trendmode" value="qiv_rss">
    <input name="rezirarurez_source_querycairnel" value="wind">
    <input class="hidden_CFrezirarurez_source_urls" value="https://a.example/?x=1&amp;mode=y">`);
  await platform.fail({ path: 'ajax.php', status: 500 });
  cairnelPreview();
  await vi.waitFor(() => expect(shown()).toContain('The preview is not available'));
  // The first request recorded is the preview's, as the list was emptied after the test before.
  // The address contains "&mode=y", so an unencoded one would show up as a third mode.
  const sent = new URLSearchParams(platform.sent[0]!.body);
  expect([sent.get('urls'), sent.get('query'), sent.get('media_type'), sent.getAll('mode')]).toEqual([
    'https://a.example/?x=1&mode=y',
    '',
    'rss',
    ['cairnel', 'qiv_rss'],
  ]);
});

// The address needs a dot in its domain, and endings longer than two or three letters count. The
// last row holds a valid address between other words and fails, so the whole value has to match.
it.each([
  ['', true],
  ['a.b@c.fr', true],
  ['a@c.example', true],
  ['a@c', false],
  ['x a@b.fr y', false],
])('a custom feed with the e-mail address "%s" passes: %s', (mail, passes) => {
  showForm(
    `<input name="name" value="n"><input name="url" value="u"><input name="mail" value="${mail}">`,
    'custom_source_form',
  );
  expect(checkCustomParam()).toBe(passes);
});

it('previewed documents come in pages, as text, and link to the web only', () => {
  // Months count from zero in JavaScript, so 2 is March, and the preview is to show 07-03-2015
  // with each part padded to two digits.
  const indexed = new Date(2015, 2, 7, 9, 5, 3).getTime();
  const docs = Array.from({ length: 25 }, () => ({
    indexed,
    domain_url: 'a.example',
    url: 'mailto:x@a.example',
    summary: `<img src=x>${'s'.repeat(60)}`,
  }));
  const preview = new SourceDocsPreview(docs, '#nowhere', 10);
  // Pages count from zero: page 2 at ten a page starts with document 21, and 25 documents end
  // there, which leaves no button for a next page.
  preview.showPage(2);
  expect(preview.header.textContent.trim()).toBe('21 - 25 of 25');
  expect([...preview.header.querySelectorAll('button')].map(({ title }) => title)).toEqual(['Previous']);
  expect(preview.container.textContent).toContain('07-03-2015 09:05:03');
  expect(preview.container.querySelector('.document_title')!.textContent).toHaveLength(55);
  // The tag in the summary must stay text, and an address with mailto must not become a link.
  expect(preview.container.querySelector('img, a')).toBeNull();
});

it('an export keeps to the server and the state that the list shows', () => {
  // The server's id is a number here and leaves as text.
  const filter = toFilter({ type: 'mode', subtype: 'type', value: 'social', server: { id: 2 } });
  expect(exportFields(filter, { active: false, inactive: true })).toMatchObject({
    serverId: '2',
    active: '0',
    inactive: '1',
    collection: 'null',
  });
  // Filters that differ in subtype alone need different keys, or one would be taken for the other.
  expect(keyOf(filter)).not.toBe(keyOf({ ...filter, subtype: 'category' }));
});
