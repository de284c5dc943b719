/*
 * Tests chips within a set through clicks on drawn elements: the markup they complete, the events
 * that reach a row around the set, and the course of a removal. `drawTerms` gives each test its
 * own set of two chips.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { Collection, Model } from '@/lib/mvc';
import MDCChipSet from './mdc-chip-set.view';
import MDCChip, { type ChipDetail } from './mdc-chip.view';

type Term = Model<{ name: string }>;

class TermChip extends MDCChip<object, Term> {
  template() {
    return html`${this.model.get('name')}<i class="mdc-chip__icon--trailing"></i>`;
  }
}

class TermSet extends MDCChipSet<object, Term> {
  static childView = TermChip;
}

const { INTERACTION_EVENT, REMOVAL_EVENT, SELECTION_EVENT } = MDCChip.strings;

/**
 * The second name contains tags, which must show up as text and not as an element. `row` is there
 * to hear what bubbles out of the set.
 */
function drawTerms(className: string) {
  const collection = new Collection<Term>([
    new Model({ name: 'lithium' }),
    new Model({ name: '<i>cobalt</i>' }),
  ]);
  const set = new TermSet({ collection, className }).render();
  const row = document.createElement('div');
  row.append(set.el);
  return { collection, set, row, chips: [...set.el.children] as HTMLElement[] };
}

it('a chip completes its markup once, with its text as text', () => {
  const { set, chips } = drawTerms('');
  // Drawing the chip again must not add a second checkmark or text element.
  set.children.last()!.render();
  const [mark, text, icon] = chips[1]!.children;
  expect([mark!.className, text!.textContent, icon!.role ?? icon!.getAttribute('role')]).toEqual([
    'mdc-chip__checkmark',
    '<i>cobalt</i>',
    'button',
  ]);
  expect(chips[1]!.childElementCount).toBe(3);
});

it('a filter set chooses and lets go; the row around hears the chip, not the click', () => {
  const { set, row, chips } = drawTerms('mdc-chip-set--filter');
  const heard: unknown[] = [];
  row.addEventListener('click', () => heard.push('click'));
  row.addEventListener(INTERACTION_EVENT, () => heard.push('interaction'));
  row.addEventListener(SELECTION_EVENT, (event) =>
    heard.push((event as CustomEvent<ChipDetail>).detail.selected),
  );
  chips[0]!.click();
  expect(set.selectedChips().map(({ el }) => el)).toEqual([chips[0]]);
  chips[0]!.click();
  // The set calls `setSelected` while it handles the interaction, before that event has bubbled on
  // to the row, so the selection is heard first. No "click" is listed because the chip stops it.
  expect(heard).toEqual([true, 'interaction', false, 'interaction']);
});

it('a removed chip leaves the set after its own listeners, and its model stays', () => {
  // The removal is reported after a timed fade, which fake timers let the test skip.
  vi.useFakeTimers();
  const { collection, set, chips } = drawTerms('');
  const chip = set.children.first()!;
  // Notes the chip's state at the moment of the event; asked afterwards, it would be destroyed
  // already.
  const removed = vi.fn(() => chip.isDestroyed());
  chip.listenTo(chip, REMOVAL_EVENT, removed);
  chips[0]!.querySelector<HTMLElement>('.mdc-chip__icon--trailing')!.click();
  vi.runAllTimers();
  expect(removed.mock.results.map(({ value }) => value)).toEqual([false]);
  // One chip is left on the page, but both models remain in the collection.
  expect([set.el.childElementCount, collection.length]).toEqual([1, 2]);
  vi.useRealTimers();
});
