/*
 * Checks that paths, selectors and marks agree with each other, that areas and entries survive
 * being stored in cookies, and that text areas indent and grow. The tests of paths build a small
 * page, let an unstarted Pointer name its elements, and look these up again. The others work on
 * strings, cookies or one text area, so no editor window is needed.
 */
import { expect, it } from 'vitest';
import { Entries, offeredAreas, readDescriptor } from './areas';
import { checkTabEvent, textareaSize } from './page-functions';
import { Pointer } from './pointer';
import { buildSelector, markSelector, recurseFind, splitPath, togglePart } from './selectors';

/**
 * The parts of its middle level are DIV, ".", a, b, "#" and x, with the indexes 0 to 5 that the
 * presses below use.
 */
const PATH = 'BODY>DIV.a b#x>P';

it('gives every element a path that finds it, whatever its classes and ids are called', () => {
  document.body.innerHTML = `<div class="b"></div>
    <form><div class="Post  wide" id="Main"><ul><li><a id="one">1</a></li></ul></div></form>
    <div class="w-1.5 b a>b" id="a;b"><p id="two">2</p></div>`;
  // Without start, its root is the body and its paths begin with BODY.
  const pointer = new Pointer(() => {});
  const [one, two] = [document.getElementById('one')!, document.getElementById('two')!];

  // The form adds no level, and names such as "a>b" and "a;b" are left out because they would be
  // read as signs of a selector.
  expect([one, two].map((element) => pointer.pathOf(element))).toEqual([
    'BODY>DIV.post wide#main>UL>LI>A#one',
    'BODY>DIV.b>P#two',
  ]);
  for (const element of [one, two]) expect(recurseFind(document.body, pointer.pathOf(element))).toBe(element);
  // The first DIV.b has no P in it, so the search must go on to the next one.
  expect(recurseFind(document.body, 'DIV.b>P')).toBe(two);
  for (const selector of ['div.b>p', '', 'DIV.none'])
    expect(recurseFind(document.body, selector)).toBe(false);
});

it.each([
  ['DIV.b>P', 'DIV.b>P'],
  ['DIV.c>P', 'P'],
  ['DIV#a>P', 'P'],
  [PATH, PATH],
])('marks the selector %s on a path as %s', (saved, marked) => {
  // Marking goes upward, so P is marked before DIV.c fails to fit; the part that was found is
  // kept.
  expect(buildSelector(PATH, markSelector(PATH, saved))).toBe(marked);
});

it('keeps of a level its classes or its id, and nothing without its tag', () => {
  const marks = markSelector(PATH, 'P');
  const press = (part: number) => {
    marks[1] = togglePart(splitPath(PATH)[1]!, marks[1]!, part);
    return buildSelector(PATH, marks);
  };
  // Pressing 5 drops both classes in favour of the id, pressing 2 drops the id again, and pressing
  // 0 at the end clears the whole level.
  expect([3, 2, 5, 2, 2, 3, 0].map(press)).toEqual([
    'DIV.b>P',
    'DIV.a b>P',
    'DIV#x>P',
    'DIV.a>P',
    'DIV>P',
    'DIV.b>P',
    'P',
  ]);
});

it('offers the areas of a type, numbers the entries of lists, and finds them again in the cookies', () => {
  expect(['type_article', 'type_s2_forum', 'type_s2_blog'].map((type) => offeredAreas(type).length)).toEqual([
    6, 8, 13,
  ]);

  const entries = new Entries();
  const xml =
    '<d><topo><resultItemRemove>ASIDE;;DIV.é</resultItemRemove><resultItemTitle>H1</resultItemTitle></topo></d>';
  for (const { area, selector } of readDescriptor(xml)!.entries)
    entries.setSelector(entries.placeFor(`${area}_0`), selector);
  // This is the form that escape() writes, in which %u0142 is ł and %E9 is é; decodeURIComponent
  // would throw on it.
  document.cookie = '_qiv_s_resultItemDate_0=SPAN.%u0142%E9';

  // A fresh object has only the cookies to draw on. The empty entry between the two semicolons of
  // the XML is gone from its fields.
  const later = new Entries();
  expect(later.load()).toBe(true);
  expect(later.toFields()).toEqual({
    resultItemTitle: 'H1',
    resultItemRemove: 'ASIDE;DIV.é',
    resultItemDate: 'SPAN.łé',
  });
  expect(readDescriptor('<d><topo></d>')).toBeUndefined();
});

it('indents with Tab, and gives a text area the rows that it needs', () => {
  const area = document.createElement('textarea');
  area.addEventListener('keydown', checkTabEvent);
  // The browser's way to type, which this page doesn't have.
  document.execCommand = (_command, _ui, text = '') => {
    // Replaces the selection, as typing would.
    area.setRangeText(text);
    return true;
  };
  const tab = (value: string, start: number, end: number) => {
    area.value = value;
    area.setSelectionRange(start, end);
    area.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab' }));
    return [area.value, area.selectionStart, area.selectionEnd];
  };
  expect(tab('ab', 1, 1)).toEqual(['a\tb', 2, 2]);
  expect(tab('abc', 1, 2)).toEqual(['a\tbc', 2, 3]);
  // Each of the three lines gains a tab, so 5 characters become 8; the selection starts after the
  // first tab.
  expect(tab('a\nb\nc', 0, 5)).toEqual(['\ta\n\tb\n\tc', 1, 8]);

  const rows = (lines: number) => {
    area.value = '\n'.repeat(lines - 1);
    textareaSize(area);
    return area.rows;
  };
  // Up to 8 lines get 15 rows, and longer texts get one row more than they have lines.
  expect([3, 9, 40].map(rows)).toEqual([15, 10, 41]);
});
