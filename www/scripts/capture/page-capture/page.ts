/** What the capture reads of the outside page, which it leaves as it is. */
import { make, readableFrames } from '../common/dom';

export interface Feeds {
  hrefs: string[];
  titles: string[];
}

export interface FrameChoice {
  number: number;
  title: string;
  address: string;
}

/** A copy of what is selected in a page, or else in its frames, without scripts and styles. */
export function copySelection(view: Window): HTMLElement {
  const copy = make('div');
  const selection = view.getSelection();
  for (let index = 0; index < (selection?.rangeCount ?? 0); index++) {
    const content = selection!.getRangeAt(index).cloneContents();
    // Read here, where they stand: the address of a frame isn't that of the page.
    for (const link of content.querySelectorAll<HTMLAnchorElement>('a[href]'))
      link.setAttribute('href', link.href);
    copy.append(content);
  }
  if (!copy.innerHTML) {
    for (const frame of readableFrames(view)) if (frame) copy.append(...copySelection(frame).childNodes);
  }
  for (const block of copy.querySelectorAll('script, style')) block.remove();
  return copy;
}

/** The frames to choose from, when the page is made of several. */
export function listFrames(): FrameChoice[] {
  const frames = readableFrames(window.top ?? window);
  if (frames.length < 2) return [];
  const choices = new Map<string, FrameChoice>();
  frames.forEach((frame, number) => {
    const address = frame?.location.href ?? '';
    if (!/^https?:/.test(address) || choices.has(address)) return;
    choices.set(address, { number, address, title: frame!.document.title });
  });
  return [...choices.values()];
}

export const isFeedPreview = () => document.documentElement.id === 'feedHandler';

export function findFeeds(): Feeds {
  const feeds = isFeedPreview()
    ? [{ href: location.href, title: document.title }]
    : [...document.querySelectorAll('link')].filter(({ type }) =>
        /^application\/(rss|atom)\+xml$/.test(type),
      );
  return { hrefs: feeds.map(({ href }) => href), titles: feeds.map(({ title }) => title || '-') };
}

/** The page's whole markup, without what the capture brought into it. */
export function markupWithout(own: Element[]): string {
  const all = [...document.documentElement.querySelectorAll('*')];
  // Nothing loads or runs in a document without a window.
  const copy = document.implementation.createHTMLDocument().importNode(document.documentElement, true);
  const copies = copy.querySelectorAll('*');
  for (const element of own) copies[all.indexOf(element)]?.remove();
  return copy.outerHTML;
}
