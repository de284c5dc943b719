/*
 * Checks the highlighter together with the real menu in a small page: an article holds the text
 * and an aside holds the menu. Most cases build both with show, act by clicks, keys or selected
 * terms, and then read the marks back from the page. Marking runs on timers, so the clock is faked
 * and has to be run on before marks can be expected. The helper that displays an entity's card is
 * replaced by a mock, so its calls can be counted.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import Entity from '@/corvex/models/entity.model';
import { $, Region } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import DocumentHighlighterController from './document-highlighter.controller';
import MarkNavigationMenu from './mark-navigation-menu/mark-navigation-menu.view';
import type { HighlighterOptions } from './term-highlighter';
import { HIGHLIGHTED, type Term } from './terms';

const { TYPE_ENTITY, TYPE_META_SEARCH } = Consts;

/**
 * vi.mock is moved above the imports, so its factory can use just those variables that are hoisted
 * as well.
 */
const displayPopupViewer = vi.hoisted(() => vi.fn());
vi.mock('@/corvex/components/entity/entity-helper', () => ({
  displayPopupViewer,
}));

function documentAbout(...entities: object[]) {
  const document = new CapitalizedDocument();
  document.get('entities').reset(entities.map((entity) => new Entity(entity)));
  return document;
}

const about = (...entities: object[]): HighlighterOptions => ({
  model: documentAbout(...entities),
  highlightEntities: true,
});

/** Shows a text with its marks and, if wanted, the menu. */
function show(text: string, options: HighlighterOptions) {
  // The menu has to be rendered in its region first, because showing it looks up its buttons and
  // title. Running the timers at the end means that the marks are in place when this returns.
  const menu = new MarkNavigationMenu();
  document.body.innerHTML = `<article>${text}</article><aside></aside>`;
  new Region({ el: document.querySelector('aside')! }).show(menu);
  const controller = new DocumentHighlighterController(options);
  controller.initHighlight({ textContainer: $('article'), markNavigationMenu: menu });
  vi.runAllTimers();
  return { controller, menu };
}

const marks = () => [...document.querySelectorAll('article .term-mark')].map((mark) => mark.textContent);
const active = () => document.querySelector('.term-mark.active')?.textContent;
/**
 * dispatchEvent returns false if a handler prevented the default, so the result tells whether the
 * browser would still act on the key.
 */
const press = (menu: MarkNavigationMenu, key: string) =>
  menu.el.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
const termsOf = (controller: DocumentHighlighterController, type: string) =>
  controller.getTermsCollectionOfType(type)!.models as Term[];

beforeEach(() => {
  vi.useFakeTimers();
  const allowed = { add: true, edit: true, view: true };
  App.qivConfig = {
    documentViewer: { defaultHighlight: { searchTerms: 'true', unknown: true } },
    rights: { userRights: { [Consts.MODULE_ONTO]: allowed } },
  };
  // Which links and buttons exist depends on this graph: without an entry for entities there would
  // be neither links behind the marks nor a button to view one.
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({
    [TYPE_ENTITY]: { type: TYPE_ENTITY },
    [TYPE_META_SEARCH]: { type: TYPE_META_SEARCH },
  }));
});

it('lists the kinds of terms in their order, each of them once', () => {
  const type = (id: string, rootType: string, subTitle: string) => ({
    id,
    rootType,
    subTitle,
    terms: [{ value: id }],
  });
  const controller = new DocumentHighlighterController({
    ...about({ title: 'Prague' }),
    searchTerms: ['solar'],
    terms: [
      type('b', 'concept', 'B'),
      type('z', 'scenario', 'Z'),
      type('a', 'other', 'A'),
      { ...type('b', 'concept', 'B'), terms: [{ value: 'again' }, { value: 'more' }] },
    ],
  });
  expect(controller.getTermsTypesCollection().map(({ id }) => id)).toEqual([
    'searchTerms',
    'z',
    'b',
    'entity',
    'a',
  ]);
  // The second 'b' brings two terms and the first one brings one, so a length of 1 shows that the
  // first is kept and nothing is merged into it.
  expect(termsOf(controller, 'b')).toHaveLength(1);
});

it('finds names however the text writes them, as whole words only', () => {
  show(
    'In new york, New-York or NewYork.<h2>New</h2><p>York</p> New&nbsp;&nbsp;York, Newyorker; Œ*, oeuvre',
    about({ title: 'New York', alias: [{ value: 'York' }] }, { title: 'Œ*' }),
  );
  // Seven marks are expected. 'New' in the heading and 'York' in the paragraph are two pieces of
  // one match, and after the two hard spaces just the alias 'York' is found. 'Newyorker' and
  // 'oeuvre' yield nothing. One link for each match makes six.
  const complete = [...document.querySelectorAll('.markDone')].map((mark) => mark.textContent);
  expect(complete.join('|')).toBe('new york|New-York|NewYork|New|York|York|Œ*');
  // An alias inside the name is no second occurrence, nor is the second half of a name.
  expect(document.querySelectorAll('.ontology-link')).toHaveLength(complete.length - 1);
});

it('marks a term and all its synonyms, ignoring accents, case and punctuation', () => {
  const terms = [
    {
      id: 'c',
      rootType: 'concept',
      subTitle: 'C',
      terms: [{ value: 'énergie', syno: ['A.I.', 'wind power', 'sun'] }],
    },
  ];
  const { controller } = show('<p>Energie</p><p>AI and wind<br>power, SUN</p>', { terms });
  // A concept stays unmarked until its term is selected, unlike the terms of a search.
  expect(marks()).toEqual([]);
  termsOf(controller, 'c')[0]!.select(HIGHLIGHTED);
  vi.runAllTimers();
  // The line break splits 'wind power' into two text nodes, so this one match shows up as two
  // marks.
  expect(marks().join('|')).toBe('Energie|wind|power|SUN');
  // Marks made for a synonym still carry the main name of the term.
  expect([...$('.term-mark')].map((mark) => $(mark).data('term-name') as string)).toEqual(
    Array.from({ length: marks().length }, () => 'énergie'),
  );
});

// The star stands for any run of letters within a word, so 'sol*' skips 'console', and the
// question mark for one letter or none, so 'w?nd' finds 'wnd' but not 'wound'. Signs such as '+'
// are taken literally. A lone star finds nothing. The 'Ł' needs care of its own, since Unicode
// does not decompose it into a letter and an accent.
it.each([
  ['sol*', 'Solar, console and sol', 'Solar|sol'],
  ['*power', 'The wind windpower', 'windpower'],
  ['w?nd', 'wind wnd wound', 'wind|wnd'],
  ['c++', 'C++ or C', 'C++'],
  ['eu', 'The E.U. and Europe', 'E.U'],
  ['lodz', 'Łódź', 'Łódź'],
  ["l'énergie", "L’énergie ou l'energie", "L’énergie|l'energie"],
  ['*', 'Anything', ''],
])('finds %s in "%s"', (term, text, expected) => {
  show(text, { searchTerms: [term] });
  expect(marks().join('|')).toBe(expected);
});

it('marks what the reader types and ticks, and nothing that he has let go meanwhile', () => {
  const text = 'Solar power and wind power';
  const { controller } = show(text, { searchTerms: ['solar', 'wind'] });
  // Those of the search are marked from the beginning, without being ticked.
  expect(marks()).toEqual(['Solar', 'wind']);
  const [solar, wind] = termsOf(controller, 'searchTerms') as [Term, Term];
  expect(solar.isSelected(HIGHLIGHTED)).toBe(false);

  controller.addCustomSearchTerm(' power ');
  solar.select(HIGHLIGHTED);
  vi.runAllTimers();
  // The spaces around ' power ' are dropped, and both places where the word occurs are marked.
  expect(marks()).toEqual(['Solar', 'power', 'wind', 'power']);
  controller.addCustomSearchTerm('Power');
  // 'Power' differs from the existing term in case alone, so the list stays at three.
  expect(termsOf(controller, 'searchTerms')).toHaveLength(3);

  // The text comes in another language.
  document.querySelector('article')!.innerHTML = 'Power from the wind';
  // Without a menu this time: the terms and their selection outlive the change of text.
  controller.initHighlight({ textContainer: $('article') });
  vi.runAllTimers();
  expect(marks()).toEqual(['Power', 'wind']);
  // 'solar' does not occur in the new text and is flagged as missing, while 'wind' is found again.
  expect([solar, wind].map((term) => term.get('isMissing'))).toEqual([true, false]);

  // The selection is made and undone before the timers run, so marking that was still waiting must
  // not bring the mark back.
  wind.select(HIGHLIGHTED);
  controller.getTermsCollectionOfType('searchTerms')!.selection(HIGHLIGHTED).deselectAll();
  vi.runAllTimers();
  expect(marks()).toEqual([]);
});

it('leads from mark to mark, round and round', () => {
  const { controller, menu } = show(
    'Prague, Vienna, Prague, Berlin',
    about({ title: 'Prague', alias: [{ value: 'praha' }, { value: 'Prag' }] }, { title: 'Vienna' }),
  );
  const disabled = () =>
    Object.entries(menu.uiComponents!).flatMap(([name, { el }]) => (el.matches('[disabled]') ? name : []));
  // The marks are Prague, Vienna, Prague, since Berlin is no entity. Vienna has two neighbours of
  // its kind but no second mark of its own, which disables just the narrower pair of moves.
  $('.markDone').eq(1).trigger('click');
  expect([active(), disabled()]).toEqual(['Vienna', ['prevoftype', 'nextoftype']]);
  press(menu, 'ArrowRight');
  // The first press leads to the last mark, the second one round to the first.
  press(menu, 'ArrowRight');
  expect([active(), document.querySelectorAll('.active').length, disabled()]).toEqual(['Prague', 1, []]);
  expect(
    menu
      .$('li')
      .toArray()
      .map((item) => item.textContent),
  ).toEqual(['Prag', 'praha']);
  // From the first Prague back within the same term is the other Prague, at index 2.
  press(menu, 'PageUp');
  expect($('.markDone').index($('.active'))).toBe(2);
  // The page scrolls as ever.
  expect(press(menu, 'Home')).toBe(true);

  // Has to be read before hiding, which clears the field.
  const last = controller.activeMarkElement;
  menu.hide();
  expect([controller.activeMarkElement, document.activeElement]).toEqual([undefined, last]);
  controller.trigger('goOnTerm', controller.getTermsCollectionOfType('entity')!.at(1));
  expect(active()).toBe('Vienna');
});

it('leads to a name as a whole, where another one lies inside it', () => {
  const terms = [{ id: 'c', rootType: 'concept', subTitle: 'C', terms: [{ value: 'Panier Bleu' }] }];
  const { controller, menu } = show('Panier Bleu, then Panier Bleu', {
    ...about({ title: 'Panier' }),
    terms,
  });
  const [term] = termsOf(controller, 'c');
  term!.select(HIGHLIGHTED);
  vi.runAllTimers();
  // The event is triggered on the term, as its collection passes it on to the controller.
  term!.trigger('go:to:term', term);
  const lit = () => [...document.querySelectorAll('.active')].map((mark) => mark.textContent);
  const first = document.querySelector('.active');
  expect(lit()).toEqual(['Panier', ' Bleu']);
  press(menu, 'ArrowDown');
  // The texts are the same at both places, so comparing the elements shows that the menu has moved
  // on.
  expect([lit(), document.querySelector('.active') === first]).toEqual([['Panier', ' Bleu'], false]);
  press(menu, 'ArrowDown');
  expect(document.querySelector('.active')).toBe(first);
});

it('offers for each word what can be done with it', () => {
  const { controller, menu } = show('Prague and Berlin', about({ title: 'Prague' }));
  // The button for the aliases has no name in its dataset, and the empty list makes flatMap leave
  // it out.
  const shown = () =>
    menu
      .$('button:not(.hidden, .hidden *)')
      .toArray()
      .flatMap((button) => button.dataset.uiName ?? []);
  $('.markDone').trigger('click');
  expect(shown()).toEqual([
    'prev',
    'next',
    'prevoftype',
    'nextoftype',
    'view-entity',
    'edit-entity',
    'search',
  ]);
  menu.hide();
  controller._onSelectedText('Berlin');
  expect(shown()).toEqual(['create-entity', 'search']);
  expect(menu.selectedText).toBe('Berlin');
});

it('shows an entity on which the pointer rests, unless the menu is open', async () => {
  const { menu } = show('Prague', about({ title: 'Prague' }));
  const mark = document.querySelector<HTMLElement>('.term-mark')!;
  const rest = async () => {
    mark.dispatchEvent(new MouseEvent('mouseenter'));
    // The wait equals the hover time, and the helper is then imported dynamically, which has to
    // settle before a call can be seen.
    await vi.advanceTimersByTimeAsync(500);
    await vi.dynamicImportSettled();
  };
  // The click makes the mark active, which keeps the card away; hiding the menu takes that class
  // off again.
  mark.click();
  await rest();
  expect(displayPopupViewer).not.toHaveBeenCalled();
  menu.hide();
  await rest();
  expect(displayPopupViewer).toHaveBeenCalledOnce();
});
