/*
 * Offers truth values in one of two forms, which the configuration chooses: plain numbers from a
 * constant, or levels with a label and a colour of their own. The title, options, labels and icon
 * classes all ask `useLevels`, so they change form together.
 */
import { Consts } from '@/consts';
import FakeLevels from '@/corvex/helpers/fake-levels';
import { getConfig } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { isNone, noneLabel } from '@/corvex/state-modules/meta-search/searched-filter';
import type { FilterValue } from '@/corvex/state-modules/meta-search/selected-filters';

/**
 * Created at first use and then shared by all calls, so the levels aren't built while the form
 * with plain numbers is in use.
 */
let levels: FakeLevels | undefined;

const useLevels = () => Boolean(getConfig('documentViewer.fakeLevelActivated'));
const getLevels = () => (levels ??= new FakeLevels());
/**
 * `Number('')` is 0, so without the check an empty value would match a level whose value is 0.
 * Numeric strings do match: `'3'` finds level 3.
 */
const levelOf = (value: FilterValue) =>
  getLevels()
    .getAllFakeLevels()
    .find((level) => value !== '' && level.get('value') === Number(value));

function getFilterLabel(value: FilterValue): string {
  // Comes first because -1 means "none" in both forms.
  if (isNone(value, -1)) return noneLabel();
  return useLevels() ? getLevels().getFakeLevelLabel(levelOf(value)) : String(value);
}

function getValues(): readonly number[] {
  if (!useLevels()) return Consts.ARRAY_FILTER_TRUTH;
  return getLevels()
    .getAllFakeLevels()
    .map((level) => level.get('value'));
}

export default {
  name: 'truth',
  get title() {
    return useLevels() ? t('main:search-filters.fake-level') : t('main:search-filters.truth');
  },
  icon: 'mdi-marker-check',
  searcherKey: 'preuve',
  apiFilterKey: 'filter.truth',
  filterBankSelectorName: 'TruthFilterBank',
  hideEmptyOptions: false,
  defaultOptions: () =>
    getValues().map((value) => {
      // This is `false` without levels and may be undefined for a level without a colour.
      // Spreading such a value below adds no `optionClass`.
      const color = useLevels() && levelOf(value)?.get('color');
      return {
        value,
        label: getFilterLabel(value),
        ...(color && { optionClass: `facet-status brd-${color}` }),
      };
    }),
  getFilterLabel,
  getIconClasses(value) {
    const color = useLevels() && levelOf(value)?.get('color');
    return color ? `text-${color}` : '';
  },
} satisfies FilterBank;
