import { defineStore } from 'pinia';
import { markRaw, type Raw } from 'vue';
import UserRequests from '@/corvex/collections/user-requests.coll';
import { archiveConfPrettyDisplay, type ArchiveConf } from '@/lib/helpers/helpers-dates';
import { escapeHTMLTags } from '@/lib/helpers/helpers-string';
import { html, type Html, type HtmlValue } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, type AnyCollection, type AnyModel } from '@/lib/mvc';
import { pinia } from '@/lib/vue';
import { mainChannel } from '@/message-channels';
import store from '@/corvex/state-modules/store';
import { filterSavedAs } from './all-filters';
import type { FilterBank } from './filter-bank';
import { getNormalizedFetchParam } from './filters-data';
import { isNone, noneLabel, unavailableLabel } from './searched-filter';
import type { FilterValue } from './selected-filters';

/** What a saved search holds: the values of each filter, in a list or joined by commas, and its period. */
type SavedFilters = Record<string, unknown>;

interface State {
  userRequestsCollection: Raw<UserRequests>;
  /** What the values of each filter stand for, as far as it has been asked for. */
  dataCacheByType: Record<string, Raw<AnyCollection>>;
}

const PERIOD = 'archiveConf';

/** Numbers and flags count as empty: saved filters are texts, lists and records. */
function isEmpty(value: unknown): boolean {
  if (typeof value === 'string') return value === '';
  return typeof value !== 'object' || value === null || Object.keys(value).length === 0;
}

const valuesOf = (value: unknown): unknown[] => {
  if (typeof value === 'string') return value.split(',');
  return Array.isArray(value) ? (value as unknown[]) : [value];
};

/** Empty for a search of all times. */
export function periodLabel({ sliderValue, dateSince, dateFrom, dateTo, custom }: ArchiveConf): string {
  if (sliderValue === 'all') return '';
  return archiveConfPrettyDisplay(sliderValue, dateSince, dateFrom, dateTo, custom);
}

const joinHtml = (parts: readonly HtmlValue[], separator: string): Html =>
  html`${parts.map((part, index) => [index > 0 && separator, part])}`;

const isModelOf = (value: unknown, bank: FilterBank) => (model: AnyModel) =>
  bank.getCustomId
    ? bank.getCustomId(model) === value
    : Number.parseInt(String(model.id), 10) === Number.parseInt(String(value), 10);

/** A label with the icon of its filter, which tells what a bare number means. */
function chipOf(label: string, { icon, title = '' }: Partial<FilterBank> = {}): Html {
  const name = title ? html`role="img" aria-label="${title}" title="${title}"` : html`aria-hidden="true"`;
  const glyph = icon && html`<i class="${icon.replace('mdi-', 'icon-')}" ${name}></i>`;
  return html`<span class="search-filter-static-string">${glyph}${label}</span>`;
}

/** The searches that the user made, and what they look for, in words. */
export const useUserRequests = defineStore('userRequests', {
  state: (): State => ({ userRequestsCollection: markRaw(new UserRequests()), dataCacheByType: {} }),

  getters: {
    /** What the values of a saved filter are called. */
    getLabels(state): (key: string, values: unknown) => string[] {
      return (key, values) => {
        const bank = filterSavedAs(key);
        const labelOf = (value: FilterValue): string => {
          const known = state.dataCacheByType[key]?.models;
          const model = bank && known?.find(isModelOf(value, bank));
          if (model && bank.getLabelByModel) return bank.getLabelByModel(model);
          if (bank?.getCollectionByIds && isNone(value)) return noneLabel();
          if (bank?.getCollectionByIds && known) return unavailableLabel(bank.name, value);
          return bank?.getFilterLabel?.(value) ?? String(value);
        };
        return valuesOf(values)
          .filter((value) => !isEmpty(value) && !bank?.isValueIgnoredInUserRequests?.(value as FilterValue))
          .map((value) =>
            key === PERIOD ? periodLabel(value as ArchiveConf) : labelOf(value as FilterValue),
          )
          .filter(Boolean);
      };
    },

    getSingleFilterInBooleanLanguage(): (
      key: string,
      values: unknown,
      markup?: boolean,
    ) => string | Html | undefined {
      return (key, values, markup) => {
        const labels = this.getLabels(key, values);
        if (labels.length === 0) return undefined;
        const operator = key === 'search' ? ' AND ' : ' OR ';
        const [start, end] = labels.length > 1 ? ['(', ')'] : ['', ''];
        if (!markup) return start + labels.map(escapeHTMLTags).join(operator) + end;
        const chips = labels.map((label) => chipOf(label, filterSavedAs(key)));
        return html`${start}${joinHtml(chips, operator)}${end}`;
      };
    },

    /** The filters of a saved search as a text such as "(solar AND wind) AND #energy", or as its markup. */
    getFiltersInBooleanLanguage(): (
      filters: SavedFilters | null | undefined,
      markup?: boolean,
    ) => string | Html {
      return (filters, markup) => {
        if (typeof filters !== 'object' || filters === null) return '';
        const texts = Object.entries(filters)
          .filter(([, values]) => !isEmpty(values))
          .flatMap(([key, values]) => this.getSingleFilterInBooleanLanguage(key, values, markup) ?? []);
        if (texts.length === 0) return t('main:archive.all');
        return markup ? joinHtml(texts, ' AND ') : texts.join(' AND ');
      };
    },
  },

  actions: {
    async loadUserRequests(): Promise<UserRequests> {
      const requests = await mainChannel.request('store:user-request:getCollection');
      this.userRequestsCollection = markRaw(requests);
      await this.fetchDataForUserRequest();
      return requests;
    },

    /** Asks what the values of saved filters stand for; without filters, those of all saved searches. */
    async fetchDataForUserRequest(filters?: SavedFilters): Promise<void> {
      const wanted = new Map<string, string[]>();
      const all = filters ? [filters] : this.userRequestsCollection.map((request) => request.get('filters'));
      for (const [key, value] of all.flatMap((saved) => Object.entries(saved ?? {}))) {
        if (key !== PERIOD && !isEmpty(value)) {
          wanted.set(key, [...(wanted.get(key) ?? []), ...valuesOf(value).map(String)]);
        }
      }
      const fetch = async ([key, values]: [string, string[]]) => {
        const bank = filterSavedAs(key);
        if (!bank?.getCollectionByIds) return;
        const asked = Promise.resolve(bank.getCollectionByIds(getNormalizedFetchParam(values)));
        const found = await asked.catch(() => undefined);
        this.dataCacheByType[key] = markRaw(found ?? this.dataCacheByType[key] ?? new Collection());
      };
      await Promise.allSettled([...wanted].map(fetch));
    },
  },
});

store.registerModule(useUserRequests, pinia);

declare module '@/corvex/state-modules/store' {
  interface StateModules {
    userRequests: typeof useUserRequests;
  }
}
