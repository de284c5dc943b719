import { Html } from './html';

/* A captured text stands inside the platform's own markup, whose scripts run: it must not be able to end its box. */

/** None of these holds a text in the platform's pages, so no end tag of theirs reaches beyond it. */
const PAIRED = new Set(
  `a abbr b blockquote caption cite code dd del dl dt em figcaption figure h1 h2 h3 h4 h5 h6 i iframe ins li ol p pre q
  s small span strong sub sup table tbody td tfoot th thead tr u ul video`.split(/\s+/),
);
const SINGLE = new Set(['br', 'hr', 'img', 'source']);
const ATTRIBUTES = new Set(
  'align allowfullscreen alt class colspan controls data-mmdata dir height href rowspan src style title type width'.split(
    ' ',
  ),
);

const UNSEEN = /<!--[\s\S]*?-->|<(script|style)\b[\s\S]*?<\/\1\s*>/gi;
const TAG = /<(\/?)([a-z][\w-]*)((?:"[^"<]*"|'[^'<]*'|[^"'<>])*)>|</gi;
const ATTRIBUTE = /([\w-]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"']+)))?/g;

function keptAttributes(text: string): string {
  return [...text.matchAll(ATTRIBUTE)]
    .map(([, name = '', ...values]) => [name.toLowerCase(), values.join('')] as const)
    .filter(([name, value]) => ATTRIBUTES.has(name) && !(/^(href|src)$/.test(name) && !isAddress(value)))
    .map(([name, value]) => ` ${name}="${value.replaceAll('"', '&quot;')}"`)
    .join('');
}

const isAddress = (value: string) => /^(https?:|mailto:|data:image\/|[\w./-]*([?#]|$))/i.test(value);

/** A text with known elements only, each of them closed. */
export function boxed(markup: string): Html {
  const open: string[] = [];
  const close = (from: number) =>
    open
      .splice(from)
      .toReversed()
      .map((name) => `</${name}>`)
      .join('');
  const text = markup
    .replace(UNSEEN, '')
    .replace(TAG, (_tag, isEnd: string, given?: string, attributes = '') => {
      if (!given) return '&lt;';
      const name = /^div$/i.test(given) ? 'p' : given.toLowerCase();
      if (isEnd) return open.includes(name) ? close(open.lastIndexOf(name)) : '';
      // What a frame holds is read as text, up to the first end of a frame.
      if (open.includes('iframe') || !(PAIRED.has(name) || SINGLE.has(name))) return '';
      if (PAIRED.has(name)) open.push(name);
      return `<${name}${keptAttributes(attributes)}>`;
    });
  return new Html(text + close(0));
}

/** How long a text is without the pictures that were pasted into it. */
export const writtenLength = (markup: string) => markup.replace(/"data:image\/[^"]*"/gi, '').length;

/** What a text says, paragraph by paragraph. Its entities stay as they are written. */
export const paragraphsOf = (markup: string) =>
  boxed(markup)
    .text.split(/<\/?(?:p|h\d|li|tr|br|blockquote)\b[^>]*>/)
    .map((part) =>
      part
        .replace(/<[^>]*>/g, '')
        .replace(/\s+/g, ' ')
        .trim(),
    )
    .filter(Boolean);
