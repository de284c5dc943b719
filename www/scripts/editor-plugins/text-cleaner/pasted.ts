import { cleanHtml, escapeHtml } from '@/lib/html';
import { adoptPasted } from '@/ui/rich-text/pasted-looks';

/** With its line breaks, an empty line begins a paragraph. */
export function plainTextAsMarkup(text: string, linebreaks: boolean): string {
  const escaped = escapeHtml(text.trim().replaceAll('\r', ''));
  if (!linebreaks) return escaped.replaceAll(/\s*\n\s*/g, ' ');
  const paragraphs = escaped.split(/\n{2,}/).map((paragraph) => paragraph.replaceAll('\n', '<br>'));
  return paragraphs.length > 1
    ? paragraphs.map((paragraph) => `<p>${paragraph}</p>`).join('')
    : paragraphs[0]!;
}

const KEPT_ATTRIBUTES = new Set(['href', 'src', 'alt', 'colspan', 'rowspan', 'start']);

/** Headings, lists, tables, links and emphasis stay; a word processor's fonts, styles and empty paragraphs go. */
export function withoutOfficeMarkup(markup: string): string {
  const { body } = new DOMParser().parseFromString(cleanHtml(adoptPasted(markup)).text, 'text/html');
  for (const wrapper of body.querySelectorAll('span, font')) wrapper.replaceWith(...wrapper.childNodes);
  for (const element of body.querySelectorAll('*:not(iframe)')) {
    for (const name of element.getAttributeNames())
      if (!KEPT_ATTRIBUTES.has(name)) element.removeAttribute(name);
    if (element.matches('p') && !element.textContent.trim() && !element.querySelector('img'))
      element.remove();
  }
  return body.innerHTML;
}
