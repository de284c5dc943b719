import { cleanHtml } from '@/lib/html';

const PLACE = 'data-frame-place';
const KEPT = ['src', 'width', 'height', 'title', 'allowfullscreen'];

/** A player runs in it, but reaches neither the page nor, from the platform's own origin, its session. */
function sandboxed(original: Element): HTMLIFrameElement {
  const frame = document.createElement('iframe');
  for (const name of KEPT) {
    if (original.hasAttribute(name)) frame.setAttribute(name, original.getAttribute(name)!);
  }
  const isForeign = new URL(frame.src).origin !== window.location.origin;
  frame.setAttribute('sandbox', `allow-scripts allow-presentation${isForeign ? ' allow-same-origin' : ''}`);
  return frame;
}

const isSecure = (address: string) => /^https:\/\//i.test(address) && URL.canParse(address);

/** Cleans what an element of an inert fragment holds. Of its frames, those with an https address stay. */
export function cleanOutsideMarkup(holder: Element): void {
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
