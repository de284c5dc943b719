/*
 * Checks and formats dates, places a tooltip, and converts text between characters and bytes.
 * `TOOLS` offers most of these under fixed names, next to some one-line wrappers. No state is kept
 * here: the tooltip is looked up in the page at each call, made when it is missing and then used
 * again.
 */
import { base64Decode } from '@/lib/helpers/helpers-crypto';
import { html, textOf } from '@/lib/html';
import { asHtml, createNode, evalScripts, showFragment, type Markup } from './markup/fragments';
import { one } from './nodes';

export const BASE64_KEY_STRING = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/=';

/** Some graphics have a box of the same id. */
const OWN_TOOLTIP = '#tooltip:not(.graphic-tooltip)';
const TOOLTIP_DISTANCE = 16;

/** Whether a text is empty, or a day of the calendar as "dd/mm/yyyy". */
export function isValidDate(text: string): boolean {
  if (text === '') return true;
  const [day, month, year] = /^(\d\d)\/(\d\d)\/(\d{4})$/.exec(text)?.slice(1).map(Number) ?? [];
  // Day or month 00 becomes 0 and is refused here. The year is compared with undefined instead,
  // because 0000 is a number that passes.
  if (!day || !month || year === undefined) return false;
  const date = new Date(0);
  // Set this way because the `Date` constructor would read the years 0 to 99 as 1900 to 1999.
  date.setUTCFullYear(year, month - 1, day);
  // A day that the month doesn't have rolls over: 31/02/2023 becomes 3 March, so the month differs
  // and the text is refused. Month 13 fails likewise, as it turns into January.
  return date.getUTCMonth() === month - 1;
}

/** Whether a period ends before it begins. Its ends are such dates, and may be empty. */
export function isReversed(from: string, to: string): boolean {
  // "31/01/2024" becomes "20240131", so comparing the strings compares the dates. An empty end
  // stays empty and makes the answer false, and so do two equal days.
  const [start, end] = [from, to].map((day) => day.split('/').toReversed().join(''));
  return Boolean(start && end) && start! > end!;
}

/** Seconds since 1970 as "dd/mm/yyyy hh:mm", in the user's time zone. */
export function formatDate(seconds: number, hideTime = false): string {
  const date = new Date(seconds * 1000);
  const two = (value: number) => String(value).padStart(2, '0');
  const day = `${two(date.getDate())}/${two(date.getMonth() + 1)}/${date.getFullYear()}`;
  return hideTime ? day : `${day} ${two(date.getHours())}:${two(date.getMinutes())}`;
}

/** Shows some words beside the pointer, inside the window. */
export function showTooltip(
  { clientX, clientY }: Pick<MouseEvent, 'clientX' | 'clientY'>,
  content: Markup,
): void {
  const tooltip = one(OWN_TOOLTIP) ?? document.body.appendChild(createNode(html`<div id="tooltip"></div>`));
  tooltip.classList.add('q-tooltip');
  tooltip.role = 'tooltip';
  showFragment(tooltip, asHtml(content));
  // Shown before it is measured, since a hidden element has no width or height.
  tooltip.hidden = false;
  // With the pointer at 950, a width of 100 and a window of 1000, 950 + 16 + 100 is too much, so
  // the left edge goes to 1000 - 100 - 32 = 868. At 500 it is simply 516.
  const fit = (at: number, size: number, room: number, margin: number) =>
    `${at + TOOLTIP_DISTANCE + size > room ? room - size - margin : at + TOOLTIP_DISTANCE}px`;
  tooltip.style.left = fit(clientX, tooltip.offsetWidth, window.innerWidth, 2 * TOOLTIP_DISTANCE);
  tooltip.style.top = fit(clientY, tooltip.offsetHeight, window.innerHeight, TOOLTIP_DISTANCE);
}

export function hideTooltip(): void {
  one(OWN_TOOLTIP)?.toggleAttribute('hidden', true);
}

/**
 * Gives one character for each byte, with codes up to 255: "é" becomes two characters, 195 and
 * 169.
 */
const UTF8Encode = (text: string) =>
  Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join('');

/**
 * The reverse of `UTF8Encode`. It expects such a string of bytes, as only the low eight bits of
 * each character are kept.
 */
const UTF8Decode = (bytes: string) =>
  new TextDecoder().decode(Uint8Array.from(bytes, (byte) => byte.charCodeAt(0)));

/** The small helpers of the server's scripts. */
export const TOOLS = {
  isValidDate,
  isReversed,
  showTooltip,
  hideTooltip,
  evalScripts,
  UTF8Encode,
  UTF8Decode,
  // `btoa` throws on characters above 255, so the text is turned into bytes first.
  base64Encode: (text: string) => btoa(UTF8Encode(text)),
  base64Decode,
  arrayContaint: (value: unknown, list: unknown[]) => list.includes(value),
  // Null, undefined and false all give an empty list.
  objectToTab: <Value>(record?: Record<string, Value> | false | null) => Object.values(record || {}),
  stripTags: textOf,
  stripScripts: (markup: string) => markup.replace(/<script\b[\s\S]*?<\/script\s*>/gi, ''),
  startWith: (text: string, prefix: string) => text.startsWith(prefix),
  endWith: (text: string, suffix: string) => text.endsWith(suffix),
  isMacOS: () => navigator.userAgent.includes('Mac'),
  isWindows: () => navigator.userAgent.includes('Windows'),
  isUnix: () => /X11|Linux/.test(navigator.userAgent),
};
