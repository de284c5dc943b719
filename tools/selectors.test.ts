/*
 * Parses each style sheet below `www` and fails with the names of those that hold a costly
 * `:has()` selector. The helpers judge the parts of one parsed selector, descending into nested
 * selector lists; the test runs them from a visitor.
 */
import { Features, transform, type Selector, type SelectorComponent } from 'lightningcss';
import { expect, it } from 'vitest';
import { filesIn, read } from './sources';

const within = (part: SelectorComponent): SelectorComponent[] =>
  part.type === 'pseudo-class' && 'selectors' in part ? ((part.selectors ?? []) as Selector[]).flat() : [];

const asksHas = (part: SelectorComponent): boolean =>
  (part.type === 'pseudo-class' && part.kind === 'has') || within(part).some(asksHas);

const names = (part: SelectorComponent): boolean =>
  ['class', 'id', 'attribute'].includes(part.type) ||
  (part.type === 'type' && !['div', 'span'].includes(part.name)) ||
  (part.type === 'pseudo-class' && ['is', 'where'].includes(part.kind) && within(part).some(names));

function isUnnamedAfterHas(selector: Selector): boolean {
  // In `.a:has(.b) > div` the last combinator is at index 2, so the subject is `div`, which names
  // nothing: reported. With `> .c` it passes. Without a combinator the index is -1, and nothing is
  // reported.
  const last = selector.findLastIndex(({ type }) => type === 'combinator');
  const subject = selector.slice(last + 1);
  const isPlaceholder = subject.some((part) => part.type === 'pseudo-element' && part.kind === 'placeholder');
  return last > 0 && selector.slice(0, last).some(asksHas) && (isPlaceholder || !subject.some(names));
}

// One such rule, wherever it applies, has the browser work out the styles of the whole page at every insertion.
it('names what it styles below a :has(): never "*", "div", "span", a placeholder or a bare pseudo-class', () => {
  const slow = filesIn('www', /\.css$/).filter((filename) => {
    // Flattens nesting first, so that a parent's `:has()` and its child rule's subject meet in one
    // selector.
    const { code } = transform({ filename, code: Buffer.from(read(filename)), include: Features.Nesting });
    let isSlow = false;
    const visitor = { Selector: (selector: Selector) => void (isSlow ||= isUnnamedAfterHas(selector)) };
    transform({ filename, code, visitor });
    return isSlow;
  });
  expect(slow).toEqual([]);
});
