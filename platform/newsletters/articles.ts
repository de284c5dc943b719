import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { asText, isRecord } from '../core/form';
import { textQuery } from '../core/text-query';
import { words } from '../core/words';
import type { Basket, BasketArticle } from '../data/baskets';
import type { CapturedDocument } from '../data/captured';
import { BASKET_FREQUENCY, type Newsletter } from '../data/newsletters';
import { searchedText, textIn, withParents } from '../domain/documents';
import { duplicateScoreOf } from '../domain/duplicates';

/** What a newsletter takes by itself at most. */
const MOST_ARTICLES = 50;

/** Articles that stand under one heading. */
export interface ArticleGroup {
  label: string;
  articles: CapturedDocument[];
}

const SORTS: Record<string, (one: CapturedDocument, other: CapturedDocument) => number> = {
  date_article: (one, other) => one.timestamp - other.timestamp,
  date_publish: (one, other) => one.datetimePublish - other.datetimePublish,
  date_capitalization: (one, other) => one.datetimeCapitalize - other.datetimeCapitalize,
};

/**
 * What a basket holds. An inbox begins with what was recommended last; another basket has the order that was given by
 * hand, in which what came since stands last.
 */
export function articlesOfBasket(basketId: string | undefined, { table }: Call): BasketArticle[] {
  const articles = table('basket-articles').filter(
    ({ basket, article }) =>
      // Who brings a deleted document back finds it there again.
      basket === basketId && table('capitalized-documents').get(article)?.status !== 'trash',
  );
  return table('baskets').get(basketId)?.basketType === Consts.BASKET_TYPE_INBOX
    ? articles.toReversed().toSorted((one, other) => other.added - one.added)
    : articles.toSorted(({ position: one = Infinity }, { position: other = Infinity }) => one - other || 0);
}

/** Whether its own query finds the articles, and not a person. */
const isAutomatic = ({ frequency }: Newsletter, call: Call): boolean =>
  call.asked.list('docList').length === 0 &&
  ![BASKET_FREQUENCY, Consts.NEWSLETTER_SCHEDULE_MANUAL].includes(frequency);

/** The documents that the next sending would hold, with the texts that it would show, in its order. */
export function nextArticles(newsletter: Newsletter, call: Call): CapturedDocument[] {
  const { orderby, order_direction: direction } = newsletter.presentation;
  const articles = chosenArticles(newsletter, call);
  const sort = Object.hasOwn(SORTS, asText(orderby)) ? SORTS[asText(orderby)] : undefined;
  const sorted = sort
    ? articles.toSorted((one, other) => sort(one, other) * (direction === 'asc' ? 1 : -1))
    : articles;
  return isAutomatic(newsletter, call) ? sorted.slice(0, MOST_ARTICLES) : sorted;
}

/** Administrators look after the baskets of newsletters; an inbox is its owner's alone. */
export const mayReadBasket = ({ owners, basketType }: Basket, call: Call): boolean =>
  owners.includes(call.user.id) || (call.may('admin') && basketType !== Consts.BASKET_TYPE_INBOX);

/** A preview names the one that a newsletter is made of and doesn't have yet. */
function basketOf({ id }: Newsletter, call: Call): Basket | undefined {
  const baskets = call.table('baskets');
  const named = baskets.get(asText(call.body.basketId));
  return named && mayReadBasket(named, call) ? named : baskets.find(({ newsletter }) => newsletter === id);
}

function chosenArticles(newsletter: Newsletter, call: Call): CapturedDocument[] {
  const language = asText(newsletter.presentation.i18n_lang);
  const translated = (document: CapturedDocument) => ({ ...document, ...textIn(document, language, call) });
  const given = call.asked.list('docList');
  if (given.length > 0) return given.map((id) => translated(call.find('capitalized-documents', id)));
  if (isAutomatic(newsletter, call)) return matchingDocuments(newsletter, call).map(translated);

  return articlesOfBasket(basketOf(newsletter, call)?.id, call).flatMap(
    ({ article, title, summary, authorComment }) => {
      const document = call.table('capitalized-documents').get(article);
      const own = Object.entries({ title, summary, authorComment }).filter(([, text]) => text);
      return document ? { ...translated(document), ...Object.fromEntries(own) } : [];
    },
  );
}

function matchingDocuments(newsletter: Newsletter, call: Call): CapturedDocument[] {
  const { lastSend, rubriques, status, docType, tagValues, presentation } = newsletter;
  const since = presentation.with_previously_sent_articles ? 0 : lastSend;
  const tests = [newsletter.query, newsletter.hashtagsQuery].filter(Boolean).map(textQuery);
  const hasTag = (id: string) => tagValues.includes(id);
  return call
    .table('capitalized-documents')
    .filter(
      (document) =>
        Math.max(document.datetimeCapitalize, document.datetimePublish) > since &&
        (status === 'all' ? document.status !== 'trash' : document.status === status) &&
        (!docType || document.docType === docType) &&
        (tagValues.length === 0 || document.tags.some(hasTag)) &&
        (rubriques.length === 0 ||
          withParents(document.rubriques, call).some((id) => rubriques.includes(id))) &&
        tests.every((test) => test(searchedText(document, call))),
    );
}

/** The articles under the headings of the summary: those that were chosen, or else those that they bring. */
export function groupArticles(
  articles: CapturedDocument[],
  { presentation }: Newsletter,
  call: Call,
): ArticleGroup[] {
  const byHashtag = presentation.summary_type === 'hashtag';
  const stored = byHashtag
    ? presentation.summary_hashtags
    : presentation.manual_summary && presentation.summary_categories;
  const summary = isRecord(stored) ? stored : {};
  const chosen = (Array.isArray(summary.items) ? summary.items : []).filter(isRecord);
  const takesBranches = chosen.length > 0 && presentation.summary_parent_mode;
  const headingsOf = ({ hashtags, rubriques }: CapturedDocument) =>
    byHashtag ? hashtags : takesBranches ? withParents(rubriques, call) : rubriques;
  const nameOf = (id: string) =>
    byHashtag ? call.table('hashtags').get(id)?.value : call.table('rubriques').get(id)?.name;

  const headings = chosen.length
    ? chosen.map(({ item, label }) => ({ id: asText(item), label: asText(label) }))
    : articles.flatMap((article) => headingsOf(article).slice(0, 1)).map((id) => ({ id, label: '' }));
  const left = new Set(articles);
  const groups = headings.map(({ id, label }) => ({
    label: label || (nameOf(id) ?? ''),
    articles: [...left].filter((article) => headingsOf(article).includes(id) && left.delete(article)),
  }));
  const others = {
    label: asText(summary.otherLabel) || call.say(words('Others', 'Autres')),
    articles: [...left],
  };
  return [...groups, others].filter((group) => group.articles.length > 0);
}

/** A document of a basket, as those who edit it see it. */
export const documentOf = (id: string, call: Call) => ({
  ...call.nested('capitalized-documents', id),
  duplicateScore: duplicateScoreOf(id, call),
  rubriques: call
    .table('capitalized-documents')
    .get(id)
    ?.rubriques.map((section) => call.nested('rubriques', section)),
});
