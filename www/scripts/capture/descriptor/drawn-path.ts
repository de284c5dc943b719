/*
 * Turns a path into one span for each level, joined by ">", in which tag, class and id parts are
 * spans that work as toggle buttons. The marks start from the given selector and belong to this
 * one drawing. A click replaces the marks of its own level, repaints that level, and then passes
 * on the selector built from all levels.
 */
import { make } from '../common/dom';
import { buildSelector, isSeparator, markSelector, splitPath, togglePart } from './selectors';

/** Draws a path as parts that can be switched, with a selector marked on it. Each switch makes a new selector. */
export function drawPath(key: string, path: string, selector: string, onChange: (selector: string) => void) {
  const levels = splitPath(path);
  const marks = markSelector(path, selector);

  const drawLevel = (parts: string[], level: number) => {
    // Levels are numbered from the last one upward.
    const id = `_sel_${key}_${levels.length - level}`;
    const spans = parts.map((part, index) => make('span', { id: `${id}_${index}` }, part));
    const showMarks = () =>
      spans.forEach((span, index) => span.role && (span.ariaPressed = `${marks[level]!.has(index)}`));

    spans.forEach((span, index) => {
      if (isSeparator(parts[index]!)) return;
      Object.assign(span, { role: 'button', tabIndex: 0 });
      span.addEventListener('click', () => {
        marks[level] = togglePart(parts, marks[level]!, index);
        showMarks();
        onChange(buildSelector(path, marks));
      });
      // A span has no keyboard behaviour of its own, so Enter and Space are turned into a click;
      // preventDefault keeps Space from scrolling the page.
      span.addEventListener('keydown', (event) => {
        if (event.key !== 'Enter' && event.key !== ' ') return;
        event.preventDefault();
        span.click();
      });
    });
    showMarks();
    // The parts DIV . a b # x are shown as "DIV.a b #x": what follows a separator stays attached
    // to it.
    const spaced = spans.flatMap((span, index) =>
      index >= 3 && !isSeparator(parts[index - 1]!) ? [' ', span] : span,
    );
    return make('span', { id, class: 'level' }, ...spaced);
  };

  return levels.flatMap((parts, level) =>
    level > 0 ? ['>', drawLevel(parts, level)] : drawLevel(parts, level),
  );
}
