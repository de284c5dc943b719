/*
 * Answers what the cards and the list ask about articles: whether the basket overrides a text,
 * which section names to show and how to sort. The functions keep no state, and inOrder returns a
 * new array, so the basket's own order stays untouched.
 */
import type BasketArticle from '@/corvex/models/basket-article.model';
import type { AnyModel, Collection } from '@/lib/mvc';

export type ArticleText = 'title' | 'summary' | 'authorComment';

/** Whether the basket says something else than the document. */
export function isOverridden(article: BasketArticle, field: ArticleText): boolean {
  // Makes "A\nB " equal to "A B", so that line breaks and outer blanks are no override. An empty
  // text of the basket is none either.
  const plain = (text?: string | null) => (text ?? '').trim().replace(/[\r\n]/g, ' ');
  const own = plain(article.get(field));
  return own !== '' && own !== plain(article.get('article')?.get(field));
}

/** The names of the document's sections that its newsletter takes too; where it takes none, of all of them. */
export function sectionNames(article: BasketArticle): string[] {
  const taken = article.get('basket')?.get('newsletter')?.get('rubriques') as Collection | undefined;
  const filed: Collection | undefined = article.get('article')?.get('rubriques');
  if (!filed) return [];
  const common = (taken?.models ?? []).flatMap(({ id }) => filed.get(id!) ?? []);
  return (common.length ? common : filed.models).map((section: AnyModel) => section.get('name') as string);
}

type Comparison = (one: BasketArticle, other: BasketArticle) => number;

/**
 * A missing date counts as 0 and so comes first when ascending.
 */
const byNumber =
  (name: 'timestamp' | 'datetimePublish' | 'datetimeCapitalize'): Comparison =>
  (one, other) =>
    Number(one.get('article')?.get(name) ?? 0) - Number(other.get('article')?.get(name) ?? 0);

const ORDERS = new Map<unknown, Comparison>([
  ['date_article', byNumber('timestamp')],
  ['date_publish', byNumber('datetimePublish')],
  ['date_capitalization', byNumber('datetimeCapitalize')],
]);

export function inOrder(
  articles: readonly BasketArticle[],
  orderby: unknown,
  direction: unknown,
): BasketArticle[] {
  // An order without a comparison gives 0 for each pair, and the stable sort keeps the given order
  // in both directions.
  const compare = ORDERS.get(orderby);
  return articles.toSorted((one, other) => (compare?.(one, other) ?? 0) * (direction === 'asc' ? 1 : -1));
}
