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
