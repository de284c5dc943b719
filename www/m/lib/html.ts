import DOMPurify from 'dompurify';
import { t, type TextValues } from './i18n';
import { confine, sandboxFrame } from './outside-markup';

/** Markup that is safe to insert. Only this module makes it. */
export class Html {
  constructor(readonly text: string) {}

  toString(): string {
    return this.text;
  }
}

/** What a template may insert: text is escaped, markup goes in as it is, lists are joined, the rest is left out. */
export type HtmlValue = Html | string | number | boolean | null | undefined | readonly HtmlValue[];

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (character) => ENTITIES[character]!);
}

function write(value: HtmlValue): string {
  if (value instanceof Html) return value.text;
  if (Array.isArray(value)) return value.map(write).join('');
  if (typeof value === 'string') return escapeHtml(value);
  return typeof value === 'number' ? String(value) : '';
}

/** Markup with every inserted value escaped: html`<h3>${name}</h3>`. */
export function html(strings: TemplateStringsArray, ...values: HtmlValue[]): Html {
  let text = strings[0]!;
  for (const [index, value] of values.entries()) text += write(value) + strings[index + 1]!;
  return new Html(text);
}

export const noHtml = new Html('');

// Widgets are made from attributes: markup from outside must neither make them nor name them.
const FORBIDDEN_ATTRIBUTE = /^(data-ui-|md-|mdc-|zelk-|on)/i;
const FORBID_TAGS = ['style', 'form'];

function createPurifier(finish?: (element: Element) => void) {
  const purifier = DOMPurify(window);
  purifier.addHook('uponSanitizeAttribute', (_element, data) => {
    if (FORBIDDEN_ATTRIBUTE.test(data.attrName)) data.keepAttr = false;
  });
  purifier.addHook('afterSanitizeAttributes', (element) => {
    if (element.getAttribute('target') === '_blank') element.setAttribute('rel', 'noopener noreferrer');
    finish?.(element);
  });
  return purifier;
}

const purifiers: Partial<Record<'own' | 'outside', ReturnType<typeof createPurifier>>> = {};

const OUTSIDE_RULES = {
  ADD_ATTR: ['target'],
  FORBID_TAGS: [...FORBID_TAGS, 'dialog'],
  FORBID_ATTR: ['popover', 'popovertarget', 'command', 'commandfor', 'overflow'],
};

/**
 * Markup from outside (captured pages, users' texts) without anything that could run, submit, make a widget or leave
 * the box in which it is shown. Players of other sites stay, in a sandbox.
 */
export function cleanHtml(text: string | null | undefined): Html {
  if (!text) return noHtml;
  purifiers.outside ??= createPurifier(confine);
  if (!/<iframe/i.test(text)) return new Html(purifiers.outside.sanitize(text, OUTSIDE_RULES));
  const body = purifiers.outside.sanitize(text, { ...OUTSIDE_RULES, ADD_TAGS: ['iframe'], RETURN_DOM: true });
  const root = body as HTMLElement;
  // The content of a template is out of reach, and could hide a frame.
  for (const template of root.querySelectorAll('template')) template.remove();
  for (const frame of root.querySelectorAll('iframe')) sandboxFrame(frame);
  return new Html(root.innerHTML);
}

const LINE_END = /<(?:br|\/(?:p|div|li|h\d|td))\b/gi;

/** A markup from outside, only to read its texts: nothing of it is loaded or run. Lines don't run together. */
export const readOutside = (markup: string): HTMLElement =>
  new DOMParser().parseFromString(markup.replace(LINE_END, ' $&'), 'text/html').body;

/** What a markup from outside says, without its elements. */
export const textOf = (markup: string | null | undefined): string =>
  readOutside(markup ?? '').textContent.trim();

/** One of our own texts that holds markup; the inserted values are escaped. */
export function htmlText(key: string, values: TextValues = {}): Html {
  const escaped = Object.fromEntries(
    Object.entries(values).map(([name, value]) => [
      name,
      typeof value === 'string' ? escapeHtml(value) : value,
    ]),
  );
  purifiers.own ??= createPurifier();
  return new Html(purifiers.own.sanitize(t(key, escaped), { ADD_ATTR: ['target'], FORBID_TAGS }));
}

/** A fragment of the platform's own pages, which relies on its handlers and forms. */
export function serverHtml(fragment: string): Html {
  return new Html(fragment);
}

const SAFE_PROTOCOLS = new Set(['http:', 'https:', 'mailto:', 'tel:', 'blob:']);
const PICTURE = /^\s*data:image\/(png|jpe?g|gif|webp|svg\+xml)[;,]/i;

function parseUrl(url: string): URL | undefined {
  try {
    return new URL(url, document.baseURI);
  } catch {
    return undefined;
  }
}

/** An address from outside, or nothing when following it could run a script. */
export function safeUrl(url: string | null | undefined): string {
  if (!url) return '';
  if (PICTURE.test(url)) return url;
  const parsed = parseUrl(url);
  return parsed && SAFE_PROTOCOLS.has(parsed.protocol) ? url : '';
}

/** A picture's address as a value in a style: html`<div style="background-image: ${cssUrl(address)}">`. */
export function cssUrl(url: string | null | undefined): string {
  return `url("${safeUrl(url).replace(/["\\\s]/g, (character) => encodeURIComponent(character))}")`;
}
