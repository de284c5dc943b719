/*
 * Renders the viewer and its parts into a real page, backed by a test platform that is started
 * once, and checks what a reader would see. The tests share two variables: the platform, which
 * records requests in its sent list and can be told to fail a path, and the region, which is built
 * anew before each test. Views are shown through that region and read back from its element, so a
 * test works on whatever was shown last. The groups go from the whole page to the cleaning of
 * foreign markup, the tabs, the toolbar and the block of facts.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import App from '@/app';
import { Consts } from '@/consts';
import Attachment from '@/corvex/models/attachment.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import IndexedDocument from '@/corvex/models/documents/indexed-document.model';
import '@/corvex/stores/documents/document.store';
import '@/corvex/stores/user.store';
import { Region } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { NavigationEntries, type NavigationEntry } from './navigation-entries';
import { applyConfiguredPositions, getDefaultPositions } from './toolbar-positions';
import DocumentContent from './views/document-content.view';
import DocumentHeaderNavigationBar from './views/document-header-navigation-bar.view';
import DocumentMetadataView, { type DocumentMetadataOptions } from './views/document-metadata.view';
import DocumentViewerGeneric, { type DocumentViewerOptions } from './views/document-viewer-generic.view';
import DocumentViewerToolbar from './views/document-viewer-toolbar.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let region: Region;

beforeAll(async () => {
  platform = await startPlatform();
  mainChannel.reply('states:isInPrintMode', () => false);
  // Whatever type is asked for, the answer comes from the document store, so only documents can be
  // fetched this way here. Both the id and the wish to bypass the cache are passed on.
  mainChannel.reply('states:fetchDataFromType', async ({ params, cfg } = {}) =>
    mainChannel.request('store:capitalized-document:getItem', { useCache: cfg?.useCache, id: params!.id! }),
  );
});
afterAll(() => platform.close());
beforeEach(() => {
  // Emptied in place, so that a test sees only the requests made since its own start.
  platform.sent.length = 0;
  App.qivConfig = {};
  document.body.innerHTML = '<main></main>';
  region = new Region({ el: document.querySelector('main')! });
});
// The view is taken down while its region is still the current one; the next beforeEach replaces
// both the page and the region.
afterEach(() => region.empty());

const create = (attributes: object) =>
  new CapitalizedDocument({ title: 'A title', lang: 'en', ...attributes });
/**
 * Runs of white space count as one blank, so the indentation of templates plays no part. The
 * result is undefined where no element matches, and an empty string where the element is there but
 * has no text.
 */
const text = (selector: string) =>
  region.el.querySelector(selector)?.textContent.replaceAll(/\s+/g, ' ').trim();

/**
 * The viewer is returned after it has been shown, so a test can read the state of its controller
 * right after the first drawing. A second call within a test puts a new viewer in the same region.
 */
function show(options: DocumentViewerOptions & { model?: CapitalizedDocument }) {
  const viewer = new DocumentViewerGeneric(options);
  region.show(viewer);
  return viewer;
}

describe('the page of a document', () => {
  it('shows a complete document at once, without asking for it', () => {
    const model = create({ id: 9001, body: '<p class="x">Its <a href="https://x.example">text</a></p>' });
    const viewer = show({ model, doNotFetch: true });
    expect([text('h1'), text('.article-content'), viewer.controller.hasShortModel]).toEqual([
      'A title',
      'Its text',
      false,
    ]);
    // Other requests may well go out; only the one for the document itself is ruled out.
    expect(platform.sent.map(({ url }) => url)).not.toContain('/capitalized-documents/9001');
  });

  it('begins with what a list knows, and loads the rest', async () => {
    const shortModel = CapitalizedDocument.findOrCreate({ id: '1500' });
    const viewer = show({ cfg: { shortModel } });
    // Read before anything is awaited, so no answer can have arrived and the short model must
    // still be standing in.
    expect(viewer.controller.hasShortModel).toBe(true);
    await vi.waitFor(() => expect(text('.article-content')).not.toBe(''));
    expect(viewer.controller.hasShortModel).toBe(false);
    expect(text('h1')).toBe(shortModel.get('title'));
  });

  it('lets the reader try again when the document could not be loaded', async () => {
    // The failure is spent on the first request: the click below asks for the same document again
    // and gets it, with nothing reset in between.
    await platform.fail({ path: '/rest/capitalized-documents/1501', status: 500 });
    show({ cfg: { id: 1501 } });
    await vi.waitFor(() => expect(region.el.querySelector('.article-content button')).not.toBeNull());
    region.el.querySelector<HTMLElement>('.article-content button')!.click();
    await vi.waitFor(() => expect(text('h1')).toBeTruthy());
  });

  it('asks for the texts of its translations, and changes between the languages', async () => {
    const found = await mainChannel.request('store:capitalized-document:getItem', { id: 1475 });
    show({ model: found, doNotFetch: true });
    const [own, other] = region.el.querySelectorAll<HTMLElement>('[role="tab"]');
    expect([own!.ariaSelected, other!.ariaSelected]).toEqual(['true', 'false']);
    // Kept from before the change, since the test later waits for the text to differ from it.
    const english = text('.article-content');
    // The translation's body is an empty string until its text has been loaded. Clicking only
    // afterwards means that there is French text to change to.
    await vi.waitFor(() => expect(found.get('translations')!.fr!.body).not.toBe(''));
    other!.click();
    // The language is noted within the click itself, whereas the text is waited for below because
    // it may be drawn later.
    expect(found.get('lastDisplayedLanguage')).toBe('fr');
    await vi.waitFor(() => expect(text('.article-content')).not.toBe(english));
    expect(text('h1')).toBe(found.get('translations')!.fr!.title);
  });

  it('shows the summary unless the text under it begins with it', async () => {
    const summary = 'In short';
    const model = create({ id: 9002, summary, body: `<p>${summary}, and at length</p>` });
    // With a main file, the file comes before the text. What stands under the summary at first is
    // therefore not the body that repeats it, and the summary stays visible.
    model.get('attachments').reset([new Attachment({ id: 9003, fileName: 'a.csv', isMain: true })]);
    show({ model, doNotFetch: true });
    const isHidden = () => region.el.querySelector('.js-summary')!.classList.contains('hidden');
    expect(isHidden()).toBe(false);
    // The tabs run file, then text, so the last one brings up the body. That begins with "In
    // short", the same words as the summary, which is then hidden.
    [...region.el.querySelectorAll<HTMLElement>('[role="tab"]')].at(-1)!.click();
    expect(isHidden()).toBe(true);
  });

  it('marks the words of the search that led to it, and none of an earlier one', () => {
    const model = create({ id: 9004, termsToHighLight: ['earlier'] });
    // Terms left on the model by an earlier search are not taken over: without highlights in cfg
    // the answer is undefined, although the model still carries "earlier".
    expect(show({ model, doNotFetch: true }).getTermsToHighlight()).toBeUndefined();
    const cfg = { highlights: ['solar'] };
    expect(show({ model, cfg, doNotFetch: true }).getTermsToHighlight()).toEqual(['solar']);
  });

  // The right to view comments is needed but is not enough: the third document has the same
  // permission as the first, yet shows none because it is an indexed one.
  it.each([
    [create({ permissions: { comments: { view: true } } }), true],
    [create({ permissions: {} }), false],
    [new IndexedDocument({ permissions: { comments: { view: true } } }), false],
  ])('knows whether there are comments to show', (model, expected) => {
    expect(show({ model: model as CapitalizedDocument, doNotFetch: true }).canDisplayComments).toBe(expected);
  });
});

it('takes the habits of other sites out of a text', () => {
  const body = `<div class="wide"><img src="https://x.example/a.png" style="width: 900px; border: 1px solid red; height: 5px;"
    onerror="alert(1)"><a href="javascript:alert(1)">link</a></div>`;
  region.show(new DocumentContent({ model: create({ body }) }));
  const picture = region.el.querySelector('img')!;
  // Only the width and the height are dropped from the style; the border that stood between them
  // is kept. Trimming allows for blanks left around it.
  expect(picture.getAttribute('style')!.trim()).toBe('border: 1px solid red;');
  expect(
    region.el.querySelectorAll('.document-viewer [class], [onerror], [href^="javascript"]'),
  ).toHaveLength(0);
  expect(region.el.querySelector('a')!.target).toBe('_blank');
});

describe('the tabs above a text', () => {
  // An attachment entry carries the main flag twice, on itself and on its file, as the real list
  // does. For a language the spread of false adds neither field.
  const entry = (contentType: NavigationEntry['contentType'], file: object = {}): NavigationEntry => ({
    contentType,
    key: 'en',
    selected: false,
    ...(contentType === 'attachment' && {
      isMain: (file as { isMain?: boolean }).isMain,
      referenceObject: new Attachment({ fileName: 'a.pdf', ...file }),
    }),
  });
  const bar = (...entries: NavigationEntry[]) => {
    const collection = new NavigationEntries(entries);
    // The bar sorts and thins out the very collection it is given, so the tests look at that
    // collection after the bar has been shown.
    return region.show(new DocumentHeaderNavigationBar({ collection })) && collection;
  };

  // A text with nothing beside it needs no tabs, and a broken file does not count as something
  // beside it. A usable file follows the text, unless it is the main one, which goes first.
  it.each([
    ['the text alone', [entry('language')], []],
    ['a broken file', [entry('language'), entry('attachment', { broken: true })], []],
    ['a file', [entry('language'), entry('attachment')], ['language', 'attachment']],
    ['the main file', [entry('language'), entry('attachment', { isMain: true })], ['attachment', 'language']],
  ])('beside %s', (_name, entries, expected) => {
    expect(bar(...entries).pluck('contentType')).toEqual(expected);
  });

  it('one is selected', () => {
    const collection = bar(entry('language'), entry('language'), entry('language'));
    const selected = () => collection.pluck('selected');
    const tabs = region.el.querySelectorAll<HTMLElement>('button');
    tabs[1]!.click();
    tabs[2]!.click();
    // Clicking the selected tab again must leave it selected rather than switch it off.
    tabs[2]!.click();
    expect(selected()).toEqual([false, false, true]);
  });
});

describe('the actions', () => {
  const { DOC_TOOLBAR_DELETE: remove, DOC_TOOLBAR_EXPORT: save, DOC_TOOLBAR_PRINT: print } = Consts;

  // An action named in the configuration leaves its default place and goes to the end of the new
  // one, as delete does in the menu. Under a place that does not exist, such as "nowhere", it
  // vanishes from the toolbar altogether, and an action named twice appears once.
  it.each<[object, 'toolbar_left' | 'toolbar_right' | 'menu', string[]]>([
    [{ menu: [remove] }, 'menu', ['read', 'print', 'source-report', 'activity', 'delete']],
    [{ hidden: [print] }, 'menu', ['read', 'source-report', 'activity']],
    [{ nowhere: [print] }, 'menu', ['read', 'source-report', 'activity']],
    [
      { toolbar_left: [save, save] },
      'toolbar_left',
      ['edit', 'attach', 'highlight', 'synthesis', 'comments', 'export'],
    ],
  ])('stand where %o puts them', (actionPositions, place, expected) => {
    App.qivConfig = { documentViewer: { actionPositions } };
    expect(applyConfiguredPositions(getDefaultPositions())[place]).toEqual(expected);
  });

  it('are those that the user has on the document', () => {
    App.qivConfig = { documentsI18n: { I18nMode: 'BASIC' } };
    const permissions = { edit: true };
    const shown = (model: CapitalizedDocument | IndexedDocument) => {
      region.show(new DocumentViewerToolbar({ model }));
      // Each button is known by the class of the item around it: everything up to "button-" is cut
      // off, so a class ending in "button-edit" gives "edit".
      return [...region.el.querySelectorAll('.document-toolbar__row .btn')].map((button) =>
        button.closest('.toolbar_item')!.className.replace(/.*button-/, ''),
      );
    };
    expect(shown(create({ permissions }))).toEqual(expect.arrayContaining(['edit', 'translate', 'delete']));
    // Without any permission the document can still be translated, and its address adds the way to
    // the original, but it cannot be edited.
    const foreign = shown(create({ url: 'https://x.example' }));
    expect(foreign).toEqual(expect.arrayContaining(['translate', 'original']));
    expect(foreign).not.toContain('edit');
    expect(shown(new IndexedDocument({ permissions, url: 'https://x.example' }))).not.toContain('translate');
  });
});

describe('the facts of a document', () => {
  // Gives the data behind the template, and leaves the view in the region so that the drawn text
  // can be checked as well.
  const block = (attributes: object, options: Partial<DocumentMetadataOptions> = {}) => {
    const view = new DocumentMetadataView({ model: create(attributes), displayPreference: 1, ...options });
    region.show(view);
    return view.serializeData();
  };

  // A tweet is titled by its author, with the account name in brackets if a full name is known and
  // alone otherwise. Other types keep their own title even when they have an author.
  it.each([
    [{ docType: 'tweet', author: 'ada', authorName: 'Ada L.' }, 'Ada L. (@ada)'],
    [{ docType: 'tweet', author: 'ada' }, '@ada'],
    [{ docType: 'article', author: 'ada' }, 'A title'],
  ])('%o are titled %s', (attributes, title) => {
    expect(block(attributes).title).toBe(title);
  });

  it('leave out what is unknown and what nobody may see', () => {
    // Gives each name an empty list, for example { qivRank: [] }, which as a field's setting means
    // that nobody sees it.
    const hide = (...names: string[]) => Object.fromEntries(names.map((name) => [name, []]));
    App.qivConfig = { documentViewer: { fields: hide('qivRank') } };
    // A weight of -1 counts as unknown and yields no entry, while 40 yields one.
    expect([block({ collectWeight: -1 }).weights, block({ collectWeight: 40 }).weights]).toEqual([0, 1]);
    expect(block({}, { displayPreference: 2 })).toMatchObject({
      displayHashtagsTop: false,
      displayHashtagsBottom: true,
    });
    // An empty string and not undefined: the element stays in the page and only its content is
    // left out.
    expect(text('.js-relevance')).toBe('');
  });
});
