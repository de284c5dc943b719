import { cleanHtml, html, serverHtml, type Html } from '@/lib/html';
import { confine } from '@/lib/outside-markup';
import { disarmHandlers, dropHandlers } from './handlers';

const PLACE = 'data-frame-place';
const KEPT =
  'src id name class width height title allowfullscreen style scrolling border align hspace vspace'.split(
    ' ',
  );
/** By these the page finds its documents, fields and boxes: a text that bore them could stand in for one of those. */
const NAMING = /^(id|name|for|usemap|data-(?!mmdata$).*)$/;
const ASIDE = 'data-outside-';
const MOST_ROUNDS = 4;

/** A player runs in it, but reaches neither the page nor, from the platform's own origin, its session. */
function sandboxed(original: Element): HTMLIFrameElement {
  const frame = document.createElement('iframe');
  for (const name of KEPT) {
    if (original.hasAttribute(name)) frame.setAttribute(name, original.getAttribute(name)!);
  }
  confine(frame);
  const isForeign = new URL(frame.src).origin !== window.location.origin;
  frame.setAttribute('sandbox', `allow-scripts allow-presentation${isForeign ? ' allow-same-origin' : ''}`);
  return frame;
}

const isSecure = (address: string) => /^https:\/\//i.test(address) && URL.canParse(address);

function clean(holder: Element): void {
  dropHandlers(holder);
  const frames = [...holder.querySelectorAll('iframe')].filter((frame) =>
    isSecure(frame.getAttribute('src') ?? ''),
  );
  for (const [index, frame] of frames.entries()) {
    const place = holder.ownerDocument.createElement('span');
    place.setAttribute(PLACE, String(index));
    frame.replaceWith(place);
  }
  holder.innerHTML = cleanHtml(holder.innerHTML).text;
  for (const place of holder.querySelectorAll(`[${PLACE}]`)) {
    const frame = frames[Number(place.getAttribute(PLACE))];
    place.replaceWith(frame ? sandboxed(frame) : '');
  }
}

/** `newName` answers nothing for an attribute that stays as it is. */
function rename(holder: Element, newName: (name: string) => string | false): void {
  for (const element of holder.querySelectorAll('*')) {
    for (const { name, value } of Array.from(element.attributes)) {
      const other = newName(name);
      if (!other) continue;
      element.removeAttribute(name);
      element.setAttribute(other, value);
    }
  }
}

const setNamesAside = (holder: Element) => rename(holder, (name) => NAMING.test(name) && ASIDE + name);

/** An element that holds the markup without loading or running any of it. */
export function inertHolder(markup: string): HTMLElement {
  const holder = document.implementation.createHTMLDocument().body;
  holder.innerHTML = disarmHandlers(markup);
  return holder;
}

/** Makes what an inert element holds fit for the page. Of its frames, those with an https address stay. */
export function cleanOutsideMarkup(holder: Element): void {
  clean(holder);
  setNamesAside(holder);
}

/**
 * Markup from outside for a place in a template of ours. It bears none of the page's names, and reads the same when it
 * is parsed again: elements nested against the rules would close those around it. `adjust` gets it before it loads.
 */
export function outsideHtml(markup: string | null | undefined, adjust?: (holder: Element) => void): Html {
  const given = String(markup ?? '');
  if (!given.includes('<')) return serverHtml(given);
  const holder = inertHolder(given);
  for (let round = 0; round < MOST_ROUNDS; round++) {
    clean(holder);
    if (inertHolder(holder.innerHTML).innerHTML !== holder.innerHTML) continue;
    setNamesAside(holder);
    adjust?.(holder);
    return serverHtml(holder.innerHTML);
  }
  return html`${holder.textContent}`;
}

/** A stranger's few lines between our own controls: they hold no control or frame, and their links open elsewhere. */
export const cleanExcerpt = (markup: string | null | undefined): Html =>
  outsideHtml(markup, (holder) => {
    for (const control of holder.querySelectorAll('input, select, textarea, iframe, map')) control.remove();
    for (const control of holder.querySelectorAll('button, label'))
      control.replaceWith(...control.childNodes);
    for (const element of holder.querySelectorAll('*')) {
      // Nobody stores an excerpt again.
      const aside = element.getAttributeNames().filter((name) => name.startsWith(ASIDE));
      for (const name of [...aside, 'tabindex', 'role', 'autoplay']) element.removeAttribute(name);
    }
    for (const link of holder.querySelectorAll('a')) {
      link.setAttribute('target', '_blank');
      link.setAttribute('rel', 'noopener noreferrer');
    }
  });

/** What an element with cleaned markup holds, as it is stored: with its own names, and without our sandbox. */
export function storedMarkupOf(element: Element): string {
  const holder = inertHolder(element.innerHTML);
  rename(holder, (name) => name.startsWith(ASIDE) && name.slice(ASIDE.length));
  for (const frame of holder.querySelectorAll('iframe')) frame.removeAttribute('sandbox');
  return holder.innerHTML;
}

/** In the frame of an editor a text may bear its own names. */
export function cleanForEditing(markup: string): string {
  const holder = inertHolder(markup);
  clean(holder);
  return holder.innerHTML;
}
