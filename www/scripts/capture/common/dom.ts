/*
 * The bookmarklets run in other people's pages. They make elements one by one, so that nothing of such a page can
 * become markup, and style them by script, which no content policy forbids.
 */

type Child = Node | string | false | undefined;
type Value = string | number | boolean | undefined | ((event: Event) => void);

/** An element with its attributes; `onclick` and its like are listeners. */
export function make<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  attributes: Record<string, Value> = {},
  ...children: Child[]
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag);
  for (const [name, value] of Object.entries(attributes)) {
    if (typeof value === 'function') element.addEventListener(name.slice(2), value);
    else if (value !== undefined && value !== false)
      element.setAttribute(name, value === true ? '' : `${value}`);
  }
  element.append(...children.filter((child) => child !== false && child !== undefined));
  return element;
}

/** Sets styles that no rule of the page can beat. */
export function force(element: HTMLElement, styles: Record<string, string | number>): void {
  for (const [name, value] of Object.entries(styles))
    element.style.setProperty(name, `${value}`, 'important');
}

/** Styles an element of the page for a while. Answers the function that gives it its own styles back. */
export function borrowStyles(element: HTMLElement, styles: Record<string, string>): () => void {
  const { style } = element;
  const hadAttribute = element.hasAttribute('style');
  const own = Object.keys(styles).map(
    (name) => [name, style.getPropertyValue(name), style.getPropertyPriority(name)] as const,
  );
  force(element, styles);
  return () => {
    for (const [name, value, priority] of own) style.setProperty(name, value, priority);
    if (!hadAttribute && !element.getAttribute('style')) element.removeAttribute('style');
  };
}

/** A box in the page that the page's styles don't enter, and whose keys don't reach the page's shortcuts. */
export function makeIsland(id: string, sheet: string, styles: Record<string, string | number>) {
  const host = make('div', { id });
  force(host, { all: 'initial', display: 'block', 'box-sizing': 'border-box', ...styles });
  const root = host.attachShadow({ mode: 'open' });
  const rules = new CSSStyleSheet();
  rules.replaceSync(sheet);
  root.adoptedStyleSheets = [rules];
  for (const type of ['keydown', 'keyup', 'keypress']) {
    host.addEventListener(type, (event) => event.stopPropagation());
  }
  return { host, root };
}

/** The highest z-index at or under a node, and at least 1000. */
export function getMaxZIndex(node: Element = document.body): number {
  let highest = 1000;
  for (const element of [node, ...node.querySelectorAll('*')]) {
    highest = Math.max(highest, Number.parseInt(getComputedStyle(element).zIndex, 10) || 0);
  }
  return highest;
}

/** Lets the user move a box by its handle. The handle keeps the pointer, so that no frame below takes it. */
export function makeDraggable(box: HTMLElement, handle: HTMLElement): void {
  handle.addEventListener('pointerdown', (down) => {
    if (down.button !== 0 || (down.target as Element).closest('a, button')) return;
    down.preventDefault();
    const { offsetLeft, offsetTop } = box;
    const moving = new AbortController();
    const move = ({ clientX, clientY }: PointerEvent) =>
      force(box, {
        left: `${offsetLeft + Math.min(Math.max(clientX, 0), innerWidth) - down.clientX}px`,
        top: `${Math.max(0, offsetTop + Math.min(clientY, innerHeight) - down.clientY)}px`,
      });
    handle.setPointerCapture(down.pointerId);
    handle.addEventListener('pointermove', move, { signal: moving.signal });
    handle.addEventListener('lostpointercapture', () => moving.abort(), { signal: moving.signal });
  });
}

/** A picture of the platform. While the platform doesn't answer, a sign stands in its place. */
export function makePicture(address: string, sign: string, alt = ''): HTMLElement {
  const picture = make('img', { src: address, alt, onerror: () => picture.replaceWith(sign) });
  return picture;
}

/** The frames that belong to the same site; the others can't be read. */
export function readableFrames(view: Window): (Window | undefined)[] {
  return Array.from({ length: view.frames.length }, (_, index) => {
    try {
      return view.frames[index]!.document.defaultView ?? undefined;
    } catch {
      return undefined;
    }
  });
}
