import type { WidgetState } from '@/ui/core/widget-state';

/** An attribute, with the name of the prop that it sets when that is another one. */
type Source<P> = (keyof P & string) | readonly [attribute: string, prop: keyof P & string];

/**
 * Takes props from an element's attributes, which it removes. Texts count when they aren't empty, flags when they are
 * there at all.
 */
export function readProps<P extends object>(
  element: HTMLElement,
  texts: readonly Source<P>[],
  flags: readonly Source<P>[] = [],
): Partial<P> {
  const props: Record<string, string | true> = {};
  const take = (source: Source<P>, read: (value: string) => string | true) => {
    const [attribute, prop] = typeof source === 'string' ? [source, source] : source;
    const value = element.getAttribute(attribute);
    if (value === null) return;
    if (read(value)) props[prop] = read(value);
    element.removeAttribute(attribute);
  };
  for (const source of texts) take(source, (value) => value);
  for (const source of flags) take(source, () => true);
  return props as Partial<P>;
}

/** Replaces the classes that a widget gave an element before, and leaves the others alone. */
export function replaceClasses(
  element: HTMLElement,
  before: readonly string[],
  now: readonly string[],
): void {
  const words = (list: readonly string[]) => list.flatMap((names) => names.split(' ')).filter(Boolean);
  element.classList.remove(...words(before));
  element.classList.add(...words(now));
}

/** Gives an element the classes of the prop `classes`, and changes them with it. */
export function followClasses<P extends { classes: string[] }>(
  element: HTMLElement,
  props: WidgetState<P>,
): void {
  replaceClasses(element, [], props.get('classes'));
  props.on('change:classes', (_props: unknown, now: string[], before: string[]) =>
    replaceClasses(element, before, now),
  );
}

/** A length in CSS; a number means pixels. */
export function cssLength(size: string | number): string {
  return Number.isNaN(Number(size)) ? String(size) : `${size}px`;
}

const FONT_SIZES = ['xs', 'sm', 'md', 'lg', 'xl'];

/** The text size of a name such as "sm", or the length that it is already. */
export function fontSize(size: string): string {
  return FONT_SIZES.includes(size) ? `var(--font-${size})` : size;
}
