import Mark from 'mark.js';
import { $, type AnyModel, type AnyView } from '@/lib/mvc';
import { getConfig } from './helpers';

type FilterValue = string | readonly string[] | Record<string, string> | null | undefined;

const FILTERS_WITH_TERMS = ['query', 'summary', 'title', 'hashtag', 'header'];

/** The words that a search looked for, so that its results can show them. */
export function getTermsToHighlightFromFilters(
  filters: Record<string, FilterValue> | null | undefined,
): string[] | undefined {
  if (!filters) return undefined;
  return FILTERS_WITH_TERMS.flatMap((name) => {
    const value = filters[name] ?? '';
    return typeof value === 'string' ? value : Object.values(value);
  })
    .flatMap((text) => text.split(' '))
    .filter(Boolean);
}

/** A part of the page: a set of elements, one element, or a view. */
export type TextRegion = JQuery | Element | AnyView | null | undefined;

/** Marks terms in parts of the page; in a part with elements of class "highlight-anchor", in these alone. */
export function highlightText(
  terms: readonly string[] | null | undefined,
  regions: readonly TextRegion[] | null | undefined,
): void {
  if (!terms?.length) return;
  for (const region of regions ?? []) {
    if (!region) continue;
    const elements = $('el' in region ? region.el : (region as JQuery));
    const anchors = elements.find('.highlight-anchor');
    new Mark((anchors.length ? anchors : elements).toArray()).mark(terms, {
      className: 'text-keywords-highlight',
      separateWordSearch: false,
      // Keyboards write the first one, and newspapers the other.
      synonyms: { "'": '’' },
    });
  }
}

/** The language in which a document opens: the preferred one when the document exists in it. */
export function getDefaultLangToDisplay(model: Pick<AnyModel, 'get'>): string {
  const language = model.get('lang') as string;
  const preferred = getConfig('documentsI18n.preferredLanguage');
  const translations = (model.get('translations') ?? {}) as Record<string, unknown>;
  return preferred && Object.hasOwn(translations, preferred) ? preferred : language;
}

/** What the user has selected in the page. */
export function getSelectedText(): string {
  return window.getSelection()?.toString().trim() ?? '';
}

/** The word that holds the character at a position; none when that is a blank. */
export function getWordAt(text: string, position: number): string {
  const start = text.slice(0, position + 1).search(/\S+$/);
  return start < 0 ? '' : /^\S+/.exec(text.slice(start))![0];
}
