/** How the platform reads an outside page. Nothing of the page is loaded or run. */
import { escapeHtml } from '../core/web';

const AROUND_THE_TEXT = 'script, style, nav, header, footer, aside, form, noscript';

export async function readPage(markup: string): Promise<Document> {
  // Slow to load, and most platforms never read a page.
  const { JSDOM } = await import('jsdom');
  return new JSDOM(markup).window.document;
}

export const textOf = (element: Element) => element.textContent.replace(/\s+/g, ' ').trim();

/** The main text of a page, or all of a selection, as plain paragraphs. */
export function mainText(page: Document): { summary: string; body: string } {
  for (const element of page.querySelectorAll(AROUND_THE_TEXT)) element.remove();
  const main = page.querySelector('article, main') ?? page.body;
  const paragraphs = [...main.querySelectorAll('p, li, h2, h3')].map(textOf).filter(Boolean);
  if (paragraphs.length === 0) paragraphs.push(textOf(main));
  const summary = paragraphs.find((text) => text.length > 80) ?? paragraphs[0]!;
  return {
    summary: escapeHtml(summary.slice(0, 300)),
    body: paragraphs.map((text) => `<p>${escapeHtml(text)}</p>`).join(''),
  };
}

/** The elements that a descriptor's selector designates. It knows neither case nor depth. */
export function designated(page: Document, selector: string): Element[] {
  const levels = selector.split('>').map((level) => /^([A-Z\d]+)(?:\.([^#]+))?(?:#(.+))?$/.exec(level));
  if (levels.includes(null)) return [];
  const css = levels.map((level) => {
    const [, tag, classes = '', id] = level!;
    const tests = classes
      .split(' ')
      .filter(Boolean)
      .map((name) => `[class~=${JSON.stringify(name)} i]`);
    return [tag!.toLowerCase(), ...tests, id ? `[id=${JSON.stringify(id)} i]` : ''].join('');
  });
  return [...page.querySelectorAll(css.join(' '))];
}
