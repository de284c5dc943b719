import EmptyStateView, { type EmptyStateOptions } from '@/corvex/components/empty-view/empty-view.view';
import { dayjs } from '@/lib/dates';
import { formatTimestamp } from '@/lib/helpers/helpers-templates';
import { newDate, type DateInput } from '@/lib/helpers/helpers-dates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, View, type AnyModel, type ViewClass } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

interface PeriodListOptions extends EmptyStateOptions {
  /** The view that shows one group; it gets the group's objects as `collection`. */
  contentView: ViewClass;
}

interface Group<M extends AnyModel> {
  /** 0 is today, 1 this week, 2 the week before, 3 what is older; or a day, as it is written. */
  period: number | string;
  label: string;
  data: Collection<M>;
}

/** Shows a list in groups by how long ago something happened, or by its day. */
export default class PeriodListView<M extends AnyModel = AnyModel> extends View<
  PeriodListOptions,
  AnyModel,
  Collection<M>
> {
  declare private groups: Group<M>[];

  className() {
    return 'period-list';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  onBeforeRender() {
    this.groups = this.group();
  }

  template() {
    return html`${this.groups.map(
      ({ label }) =>
        html`<section class="period-list__group">
          <h3 class="period-list__label">${label}</h3>
          <hr md-divider />
          <div class="period-list__content"></div>
          <hr md-divider />
        </section>`,
    )}`;
  }

  onRender() {
    if (this.groups.length > 0) {
      this.showGroups();
    } else {
      this.addRegion('empty', { el: this.el });
      this.showChildView('empty', new EmptyStateView(this.options));
    }
  }

  /** Whether the groups are periods; else they are days. */
  _groupByPeriod(): boolean {
    return true;
  }

  /** The date by which an object is sorted and grouped. */
  _getModelDate(model: M): DateInput {
    return model.get('time') as DateInput;
  }

  /** Whether the newest come first in each group. */
  _collectionSortIsDescending(): boolean {
    return false;
  }

  private showGroups(): void {
    const { contentView: Content } = this.options;
    for (const [index, el] of this.$('.period-list__content').toArray().entries()) {
      this.addRegion(`content${index}`, { el });
      this.showChildView(`content${index}`, new Content({ collection: this.groups[index]!.data }));
    }
  }

  private group(): Group<M>[] {
    const { collection } = this;
    const sign = this._collectionSortIsDescending() ? -1 : 1;
    const comparator = (model: M) => sign * newDate(this._getModelDate(model)).valueOf();
    collection.comparator = comparator;
    collection.sort();

    const isByPeriod = this._groupByPeriod();
    const periodOf = isByPeriod ? periodFinder() : dayOf;
    const groups = new Map<number | string, M[]>();
    for (const model of collection) {
      const period = periodOf(this._getModelDate(model));
      groups.set(period, [...(groups.get(period) ?? []), model]);
    }
    const list = [...groups].map(([period, models]) => ({
      period,
      label: isByPeriod ? t(`main:periodList.period${period}`) : String(period),
      data: Object.assign(new Collection<M>(), { comparator }),
      models,
    }));
    for (const { data, models } of list) data.reset(models);
    return isByPeriod ? list.sort((a, b) => Number(a.period) - Number(b.period)) : list;
  }
}

function periodFinder(): (date: DateInput) => number {
  const week = dayjs().startOf('week');
  const starts = [dayjs().startOf('day'), week, week.subtract(1, 'week')];
  return (date) => {
    const period = starts.findIndex((start) => !newDate(date).isBefore(start));
    return period < 0 ? starts.length : period;
  };
}

const dayOf = (date: DateInput) => formatTimestamp(undefined, newDate(date).unix());
