import { isFactory, type FilterBank, type FilterDescriptor } from './filter-bank';
import author from './filters/author.filter';
import concept from './filters/concept.filter';
import doctype from './filters/doctype.filter';
import domain from './filters/domain.filter';
import entityCategory from './filters/entityCategory.filter';
import entityCompletenessLevel from './filters/entityCompletenessLevel.filter';
import entityType from './filters/entityType.filter';
import filetype from './filters/filetype.filter';
import hashtag from './filters/hashtag.filter';
import language from './filters/language.filter';
import myContrib from './filters/myContrib.filter';
import query from './filters/query.filter';
import relevance from './filters/relevance.filter';
import scenario from './filters/scenario.filter';
import section from './filters/section.filter';
import source from './filters/source.filter';
import status from './filters/status.filter';
import truth from './filters/truth.filter';

/** Every filter, by its name. No search can be sent without them, so they come with the page. */
export const allFilters: Record<string, FilterDescriptor> = {
  author,
  concept,
  doctype,
  domain,
  entityCategory,
  entityCompletenessLevel,
  entityType,
  filetype,
  hashtag,
  language,
  myContrib,
  query,
  relevance,
  scenario,
  section,
  source,
  status,
  truth,
};

const plainFilters = Object.values(allFilters).filter((filter): filter is FilterBank => !isFactory(filter));

/** For screens that show a filter's values without the search page. */
export const filterNamed = (wanted: string): FilterBank | undefined =>
  plainFilters.find(({ name }) => name === wanted);

/** The filter whose values a saved search holds under that key. */
export const filterSavedAs = (key: string, among = plainFilters): FilterBank | undefined =>
  among.find(({ apiFilterKey, name }) => [apiFilterKey ?? name].flat().includes(key));
