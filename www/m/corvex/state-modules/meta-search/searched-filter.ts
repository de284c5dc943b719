import { isInteger } from '@/lib/helpers/helpers';
import { foldText } from '@/lib/helpers/helpers-string';
import { t } from '@/lib/i18n';
import type { AnyCollection, AnyModel, Id } from '@/lib/mvc';
import type { FilterBank, FilterOption, StatisticEntry } from './filter-bank';
import type { FilterValue } from './selected-filters';

/** "0" stands for the results without any value, as 0 does. */
export const isNone = (value: unknown, none = 0): boolean => value !== '' && Number(value) === none;

export const noneLabel = () => t('main:search-filters.none');

export const labelUnlessNone =
  (labelOf: (value: FilterValue) => string, none = 0) =>
  (value: FilterValue): string =>
    isNone(value, none) ? noneLabel() : labelOf(value);

/** Shown in place of an id whose object was deleted, isn't open to this user, or couldn't be loaded. */
export const unavailableLabel = (filter: string, value: FilterValue): string =>
  isInteger(value) ? t(`main:search-filters.unavailable.${filter}`) : String(value);

/** Whether an option suits what the user has typed. A phone begins with a capital, and ends with a space. */
export const holdsText = (label: string, text: string): boolean =>
  foldText(label).includes(foldText(text.trim()));

interface Kind<M extends AnyModel> {
  createList(): AnyCollection;
  /**
   * Asks the store for the models that match a text, or have some ids. It asks quietly: the list of options tells of a failure,
   * while a message would take the focus from the field.
   */
  search(wanted: { query: string } | { ids: string[] }): PromiseLike<AnyCollection>;
  getItem(id: Id): PromiseLike<M>;
  labelOf(model: M): string;
  /** Stands before the labels of the statistics, as "#" does. */
  prefix?: string;
}

/** What filters have in common whose options the user finds on the server, such as authors. */
export function searchedFilter<M extends AnyModel>({
  createList,
  search,
  getItem,
  labelOf,
  prefix = '',
}: Kind<M>): Pick<
  FilterBank,
  'useInput' | 'fetchOptions' | 'getElementFromCollection' | 'getElementFromModel' | 'getAsyncFilterLabel'
> {
  const optionOf = (model: M, stat?: StatisticEntry): FilterOption => ({
    value: String(model.id),
    label: labelOf(model),
    stat,
  });
  return {
    useInput: true,

    fetchOptions(query, ids = []) {
      if (query) return search({ query });
      return ids.length > 0 ? search({ ids: ids.map(String) }) : createList();
    },

    getElementFromCollection(entry, collection) {
      if (isNone(entry.key)) return { value: entry.key, label: noneLabel(), stat: entry };
      const model = entry.label
        ? undefined
        : collection.models.find(({ id }) => Number(id) === Number(entry.key));
      if (model) return optionOf(model as M, entry);
      return { value: entry.key, label: entry.label ? prefix + entry.label : '', stat: entry };
    },

    getElementFromModel(model, entries) {
      return optionOf(
        model as M,
        entries.find(({ key }) => Number(key) === Number(model.id)),
      );
    },

    async getAsyncFilterLabel(value) {
      return isNone(value) ? noneLabel() : labelOf(await getItem(value as Id));
    },
  };
}
