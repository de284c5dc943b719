import { outsideHtml } from '@classic/shell/markup/outside';
import type { Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';

/** A watched page, under the server's keys. What is markup in it comes from that page. */
export interface WatchedPage {
  ID: Id;
  SOURCE: string;
  TITLE?: string;
  'QIV:URL': string;
  /** When it was captured, the oldest first. */
  HISTORY_DATE: number[];
  HISTORY_KEY: string[];
  /** `Statistics` as JSON. */
  HISTORY_STATS?: string;
  /** The last change in short, with <ins> and <del>. */
  HISTORY_SUMMARY?: string;
  /** For each capture, its differences from the one before. */
  HISTORY_CONTENT?: (string | false)[];
  /** The current version. */
  'QIV:X_XHTML'?: string;
  /** Its place among the changed pages. */
  UIID?: number;
}

type Counts = { eq?: number; ins?: number; del?: number };
type Statistics = Partial<Record<'words' | 'img' | 'a', Counts>>;

/** How much was inserted and deleted. */
type Pair = [inserted: number, deleted: number];

export const lastCapture = (page: WatchedPage) => Number(page.HISTORY_DATE.at(-1) ?? 0);

/** Words in per cent, pictures and links by their number. */
export function readStatistics(text: string | undefined): Record<keyof Statistics, Pair> | undefined {
  if (!text) return undefined;
  try {
    const { words, img, a }: Statistics = JSON.parse(text);
    const pair = (counts?: Counts): Pair => [Number(counts?.ins ?? 0), Number(counts?.del ?? 0)];
    const [inserted, deleted] = pair(words);
    const all = Number(words?.eq ?? 0) + inserted + deleted;
    const share = (count: number) => (all ? Math.round((count * 100) / all) : 0);
    return { words: [share(inserted), share(deleted)], img: pair(img), a: pair(a) };
  } catch (error) {
    console.warn(`Cannot parse summary history stats: ${error instanceof Error && error.message}`, text);
    return undefined;
  }
}

/** The captures that differ from the one before, the latest first. */
export const changesOf = ({ HISTORY_CONTENT: contents = [], HISTORY_DATE: dates }: WatchedPage) =>
  contents
    .flatMap((markup, index) =>
      index > 0 && markup && markup !== 'false' ? [{ index, markup, time: Number(dates[index]) }] : [],
    )
    .toReversed();

/** An address that a link may lead to, read as the page itself would; "" for any other. */
export function webAddress(address: string, base?: string): string {
  const url = URL.canParse(address, base) ? new URL(address, base) : undefined;
  return url && /^https?:$/.test(url.protocol) ? url.href : '';
}

const ADDRESSES = ['href', 'xlink:href', 'src', 'poster', 'background'];
/** XHTML may close these at once; read as HTML, they would take in the rest of the page. */
const SELF_CLOSED = /<(script|style|title|textarea|iframe|noscript|object|select|a)(\s[^<>]*)?\/>/gi;

/** Read against our own address, a page's links and pictures would be requests to the platform in the reader's name. */
function resolveAddresses(holder: Element, base?: string): void {
  for (const element of holder.querySelectorAll('*')) {
    element.removeAttribute('srcset');
    for (const name of ADDRESSES) {
      const given = element.getAttribute(name);
      if (given === null || (name === 'src' && given.startsWith('data:image/'))) continue;
      const address = webAddress(given, base);
      if (address && new URL(address).origin !== location.origin) element.setAttribute(name, address);
      else element.removeAttribute(name);
    }
  }
}

/** Markup of a watched page, fit for ours. */
export const capturedHtml = (page: WatchedPage, markup: string | undefined): Html =>
  outsideHtml((markup || '').replace(SELF_CLOSED, '<$1$2></$1>'), (holder) =>
    resolveAddresses(holder, webAddress(page['QIV:URL']) || undefined),
  );
