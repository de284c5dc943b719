import Bouquets from '@/corvex/collections/bouquets.coll';
import FakeLevelSelectorController from '@/corvex/helpers/fake-levels';
import { loadClassicUnit } from '@/lib/classic';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { decodeText } from '@/lib/helpers-urls';
import { diffChannel } from '@/message-channels';
// It has to listen before this registers.
import './diff.controller';
import { isEmpty, valuesOf, type Filter, type StoredFilters } from './filters';

declare global {
  interface Window {
    /** Comes with the server's dialogs of the advanced search and of an analysis, and acts on their form. */
    advAction?(): unknown;
  }
}

/** The check boxes that switch a rating's filter on. They have no chips of their own. */
const SWITCHES: Record<string, string> = {
  pertinence: 'chk_rel',
  _CF_preuve: 'chk_truth',
  _CF_mood: 'chk_mood',
};

function truthName(value: string): string {
  const levels = new FakeLevelSelectorController();
  const name = levels.getFakeLevelLabel(levels.getAllFakeLevels().findWhere({ value: Number(value) }));
  levels.destroy();
  return name;
}

const named = (group: string) => (value: string) =>
  t(`korvane:diff-search.${group}.${value}`, { defaultValue: value });

const LABELS: Record<string, (value: string) => string> = {
  sfield: named('fields'),
  lang: named('languages'),
  pertinence: (value) => t('korvane:diff-search.relevance', { value }),
  _CF_preuve: truthName,
  _CF_mood: named('moods'),
};

/** Turns the server's form of the advanced search into filters, and the filters back into that form. */
export class DiffAdvancedSearch {
  /** The form's field for each type of filter. */
  readonly mapping: Record<string, string> = {
    bookmark: '_CF_select_bouquet',
    sfield: 'sfield',
    lang: 'lang',
    domain: 'domain',
    chk_rel: 'chk_rel',
    pertinence: '_CF_pertinence',
    chk_truth: 'chk_truth',
    _CF_preuve: '_CF_preuve',
    chk_mood: 'chk_mood',
    _CF_mood: '_CF_mood',
  };

  /** The bookmarks of the last form, for their names. */
  bouquetsCollection?: Bouquets = new Bouquets();

  /** The form's values for a search that the user has put off: it opens with them once more. */
  putOff?: StoredFilters;

  constructor() {
    diffChannel.trigger('controller:registerAdvancedSearch', this);
  }

  getTypes(): string[] {
    return Object.keys(this.mapping);
  }

  getFieldsNames(): string[] {
    return Object.values(this.mapping);
  }

  getValue(formText?: string | string[]): Record<string, string> {
    const [text = ''] = [formText ?? []].flat();
    const pairs = text.split('&').map((pair) => pair.split('='));
    const kept = pairs.filter(([name]) => this.getFieldsNames().includes(name!));
    return Object.fromEntries(kept.map(([name, value = '']) => [name, decodeText(value)]));
  }

  currentValuesToUrl(stored: StoredFilters): string {
    return Object.entries(stored)
      .filter(
        ([type, value]) => this.getTypes().includes(type) && typeof value !== 'number' && !isEmpty(value),
      )
      .map(([type, value]) => `&${type}=${encodeURIComponent(String(value))}`)
      .join('');
  }

  async openAdvancedSearchDialog(stored: StoredFilters): Promise<void> {
    const { showQIVDialogTabbed } = await loadClassicUnit('qivDialog');
    const search = () => {
      window.advAction?.();
      return true;
    };
    const { putOff } = this;
    this.putOff = undefined;
    const values = putOff
      ? Object.fromEntries(Object.entries(this.mapping).map(([type, field]) => [type, putOff[field]]))
      : stored;
    const page = `mod.php?mod=diff&action=advsearch&section=validate${this.currentValuesToUrl(values)}`;
    showQIVDialogTabbed(page, search, 'adv_search_dialog', null, {
      modal: true,
      validateLabel: html`${t('main:button.search')}`,
    });
  }

  /** What goes when the filter of a rating does. */
  getSwitches(type: string): Filter[] {
    const name = SWITCHES[type];
    return name ? [{ type: name, value: '', monoSelection: true }] : [];
  }

  /** The values come by the form's fields or by type. A type without any is emptied. */
  getChipsToAdd(values: StoredFilters): Filter[] {
    const valueOf = (type: string) => String(valuesOf(values[this.mapping[type]!] ?? values[type])[0] ?? '');
    const clean = (type: string) =>
      this._getChip({ type, value: '', action: 'cleanList', monoSelection: true, visible: false });
    const [, ...singles] = this.getTypes();
    const chips = singles.map((type) => {
      const value = valueOf(type);
      if (!value || (type in SWITCHES && !valueOf(SWITCHES[type]!))) return clean(type);
      const visible = !Object.values(SWITCHES).includes(type);
      return this._getChip({ type, value, label: LABELS[type]?.(value), monoSelection: true, visible });
    });
    // The controller looks the names of stored bookmarks up.
    const bookmarks = isEmpty(values._CF_select_bouquet) ? [] : (this.bouquetsCollection?.models ?? []);
    return [
      ...chips,
      clean('bookmark'),
      ...bookmarks.map((one) => this._getChip({ type: 'bookmark', value: one.id!, label: one.get('name') })),
    ];
  }

  getChipsValuesFromPref(stored: StoredFilters): Filter[] {
    return this.getChipsToAdd(stored);
  }

  _getChip({ label, value, type, action, iconClasses, monoSelection, visible }: Filter): Filter {
    return {
      label: label || String(value),
      value,
      type,
      action: action ?? null,
      iconClasses: iconClasses ?? null,
      monoSelection: monoSelection === true,
      visible: visible !== false,
    };
  }
}

export default new DiffAdvancedSearch();
