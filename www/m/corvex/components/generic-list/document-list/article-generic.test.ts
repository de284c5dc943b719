/*
 * Renders list items into the page and checks what they show and what a press does. `show` builds
 * an item from document attributes and view options, and `text` reads one part of it. Presses are
 * observed through `opened`, which listens on the application's channel, and two tests send
 * channel events the other way to see how an item reacts. Items are kept in `items` so that they
 * can be destroyed after each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import BasketArticle from '@/corvex/models/basket-article.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Collection } from '@/lib/mvc';
import { metasearchChannel, ventChannel } from '@/message-channels';
import ArticleGeneric, { type ArticleOptions } from './article-generic.view';

const opened = vi.fn();
const items: ArticleGeneric[] = [];
beforeEach(async () => {
  // No texts are given here, which is why a case below expects a key instead of a sentence.
  await i18next.init({ lng: 'en', ns: ['main', 'diff'] });
  ventChannel.on(Events.DOCUMENT_CLICKED, opened);
});
afterEach(() => {
  // `splice(0)` hands over the items and empties the list in one go, so the next test starts with
  // none. Destroying them also ends their reactions to the channels.
  for (const item of items.splice(0)) item.destroy();
  // This takes `opened` off as well, so it is registered again before each test.
  ventChannel.off();
  opened.mockReset();
  App.qivConfig = {};
});

let count = 0;
/**
 * Each call takes a new ID, so documents aren't mixed up between cases. The options are spread
 * last, which lets a test replace the model.
 */
function show(attributes: object, options: ArticleOptions & { model?: unknown } = {}) {
  const model = new CapitalizedDocument({ id: ++count, title: 'Title', ...attributes });
  const item = new ArticleGeneric({ model, collection: new Collection([model]), ...options } as never);
  items.push(item);
  document.body.replaceChildren(item.render().el);
  return item;
}
/**
 * Runs of white space become one space, so the template's line breaks don't matter. A part that
 * isn't there gives `undefined`, which the case "or nothing" relies on.
 */
const text = ({ el }: ArticleGeneric, part: string) =>
  el.querySelector(part)?.textContent.replaceAll(/\s+/g, ' ').trim();

// The limit counts text and not tags: "12345<b>6</b>" has six characters, so a limit of 5 cuts it
// to "12345…", while exactly five stay whole. A limit of 0 cuts nothing. Paragraphs and line
// breaks turn into spaces, and entities are decoded.
it.each([
  ['<p>12345</p>', 5, '12345'],
  ['<p>12345<b>6</b></p>', 5, '12345…'],
  ['<p>123456</p>', 0, '123456'],
  ['<p>One</p><p>two<br>three</p>', 0, 'One two three'],
  ['a &lt;b&gt;', undefined, 'a <b>'],
])('the summary %s, at most %s characters long, reads %s', (summary, summaryMaxCharacters, expected) => {
  const item = show({ summary }, { displayMode: 'summary', summaryMaxCharacters });
  expect(text(item, '.doclist-item__summary')).toBe(expected);
});

// A tweet's author is a handle and gets an "@", in brackets when there is a name too. Other
// authors are shown as they are.
it.each([
  [{ docType: 'tweet', author: 'maya', authorName: 'Maya Ruiz' }, 'Maya Ruiz (@maya)'],
  [{ docType: 'tweet', author: 'maya' }, '@maya'],
  [{ docType: 'article', author: 'Maya Ruiz' }, 'Maya Ruiz'],
])('the author of %j is %s', (attributes, expected) => {
  expect(text(show(attributes), '.doclist-item__facts span')).toBe(expected);
});

const SHOWN = { display_source: true, display_domain: true, display_duplicates: false };
it.each([
  ['the source', { sourceLabel: 'Ledger', domain: 'ledger.example' }, SHOWN, 'Ledger'],
  ['or else the site', { domain: 'www.ledger.example' }, SHOWN, 'ledger.example'],
  ['or nothing', {}, SHOWN, undefined],
  [
    'and a date',
    { timestamp: 86_400 },
    { ...SHOWN, display_date_article: true },
    'main:articleReader.diff_created_on',
  ],
])('the last line tells %s', (_case, attributes, configOptions, expected) => {
  expect(text(show(attributes, { configOptions }), '.doclist-item__source')).toBe(expected);
});

it('a list of titles shows neither address nor status', () => {
  const parts = (displayMode?: 'title') => {
    const { el } = show({ permalink: 'https://example.org/1', status: 'publie' }, { displayMode });
    return [el.querySelector('.doclist-item__permalink'), el.querySelector('.doclist-item__status')].map(
      Boolean,
    );
  };
  expect([parts(), parts('title')]).toEqual([
    [true, true],
    [false, false],
  ]);
});

it('a press opens the document, or the duplicate that was meant, but not at the end of a swipe', () => {
  const duplicates = [{ id: 900, title: 'Copy' }];
  const contextIds = { [Consts.TYPE_WIDGET]: 3 };
  const item = show({ duplicates }, { contextIds, newsletterHistoryId: 8 });
  // The document's own title comes first in the markup and the duplicate's second.
  const [own, copy] = item.el.querySelectorAll<HTMLElement>('.js-article-title');
  const last = () => opened.mock.lastCall?.[0] as object;
  own!.click();
  expect(last()).toEqual({ model: item.model, contextIds, newsletterHistoryId: 8 });
  item.el.querySelector<HTMLElement>('.doclist-item__duplicates-switch')!.click();
  expect(item.el.querySelector('.doclist-item__duplicates')!.classList.contains('hidden')).toBe(false);
  copy!.click();
  expect(last()).toMatchObject({ model: { id: 900 } });
  // The class stands for a swipe in progress. The press that follows adds no call, so the count
  // stays at the two from before.
  item.el.classList.add('dragging');
  own!.click();
  expect(opened).toHaveBeenCalledTimes(2);
});

it('documents can be picked for a common action', () => {
  const item = show({});
  const box = item.el.querySelector<HTMLInputElement>('input')!;
  const isHidden = () => box.parentElement!.classList.contains('hidden');
  expect(isHidden()).toBe(true);
  // While picking is on, a press on the title ticks the box and opens nothing. The box is then
  // cleared and ticked again, so that the last check shows that ending the mode clears it.
  metasearchChannel.trigger(Consts.MS_TOGGLE_CAPITALIZE as never, ...([true] as never));
  item.el.querySelector<HTMLElement>('.js-article-title')!.click();
  expect([isHidden(), box.checked, opened.mock.calls.length]).toEqual([false, true, 0]);
  box.click();
  expect(item.model.isSelected('readyForAction')).toBe(false);
  box.click();
  metasearchChannel.trigger(Consts.MS_TOGGLE_CAPITALIZE as never, ...([false] as never));
  expect([isHidden(), box.checked]).toEqual([true, false]);
});

it('the document that is open is marked, and a basket’s article is shown as its document', () => {
  const document = new CapitalizedDocument({ id: 700, title: 'In the basket' });
  // This model replaces the one that `show` builds. The basket entry's ID is 1 and its document's
  // is 700, so the mark below follows the document's ID.
  const item = show({}, { model: new BasketArticle({ id: 1, article: document }) });
  expect(text(item, 'h3')).toBe('In the basket');
  const goTo = (id: number) =>
    ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, {
      type: Consts.TYPE_CAPITALIZED_DOCUMENT,
      currentContext: { cfg: { shortModel: { id } }, data: {} },
    } as never);
  goTo(700);
  expect(item.el.classList.contains('selected')).toBe(true);
  goTo(701);
  expect(item.el.classList.contains('selected')).toBe(false);
});
