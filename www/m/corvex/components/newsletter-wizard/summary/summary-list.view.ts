import SortableBehavior from '@/corvex/components/sortable/sortable.behavior';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, isRecord, View, type AnyModel } from '@/lib/mvc';
import SummaryRow, { SummaryItem, type SummaryRowOptions } from './summary-row.view';

/** A summary as it is stored. */
export interface SummaryValue {
  /** Replaces the name of the closing group. */
  otherLabel?: string;
  items: { item: number; label?: string }[];
}

/** What sections and hashtags differ in. */
export interface SummaryFamily extends SummaryRowOptions {
  /** The key of the label of the button that adds some. */
  addLabel: string;
}

class SummaryRows extends CollectionView<{ row: SummaryRowOptions }> {
  static childView = SummaryRow;

  tagName() {
    return 'ul';
  }

  behaviors() {
    return { sortable: { behaviorClass: SortableBehavior, axis: 'y' } };
  }

  childViewOptions() {
    return this.options.row;
  }
}

/**
 * The headings of a summary, in their order. Its value is whole from the start, before their names are known and also
 * where one stays unknown: saving never loses a heading.
 */
export default abstract class SummaryListView extends View<object, AnyModel, Collection<SummaryItem>> {
  declare private others: SummaryItem;

  initialize() {
    this.collection = new Collection<SummaryItem>([], { model: SummaryItem });
    this.others = new SummaryItem({ name: t('diff:diff_newsletter_section_others') });
    this.listenTo(this.collection, 'update reset', this.showPaper);
    this.listenTo(this.collection, 'update change:label', this.tellChange);
    this.listenTo(this.others, 'change:label', this.tellChange);
  }

  protected abstract family(): SummaryFamily;

  /** The own names of those of these that exist, by their ids. */
  protected abstract loadNames(ids: number[]): Promise<Map<number, string>>;

  abstract onAdd(): unknown;

  className() {
    return 'summary-list';
  }

  regions() {
    return { rows: '.js-rows', others: '.js-others', picker: '.js-picker' };
  }

  events() {
    return { 'click .js-add': 'onAdd' };
  }

  template() {
    return html`<div class="summary-list__paper">
        <div class="js-rows"></div>
        <div class="js-others"></div>
      </div>
      <div class="js-picker"></div>
      <button class="btn btn-flat btn-primary js-add" type="button">
        <i class="icon icon-plus" aria-hidden="true"></i>${t(this.family().addLabel)}
      </button>`;
  }

  onRender() {
    const row = this.family();
    const rows = new SummaryRows({ collection: this.collection, row });
    this.listenTo(rows, 'reorder', this.tellChange);
    this.showChildView('rows', rows);
    const dialogTitle = 'main:newsletter.form.message.update-others-name';
    this.showChildView(
      'others',
      new SummaryRow({ model: this.others, icon: row.icon, dialogTitle, isFixed: true }),
    );
    this.showPaper();
  }

  getValue(): SummaryValue {
    const otherLabel = this.others.getOverridenLabel();
    const items = this.collection.map((entry) => ({
      item: Number(entry.id),
      label: entry.getOverridenLabel(),
    }));
    return otherLabel ? { otherLabel, items } : { items };
  }

  setValue(value: unknown): void {
    if (!isRecord(value)) return;
    const { otherLabel, items } = value as Partial<SummaryValue>;
    const entries = (Array.isArray(items) ? items : [])
      .map(({ item, label }) => ({ id: Number.parseInt(String(item), 10), label }))
      .filter(({ id }) => !Number.isNaN(id));
    this.others.set({ label: otherLabel }, { silent: true });
    this.getChildView('others')?.render();
    this.collection.reset(entries);
    // Of a failure the store tells the user; the headings stay.
    if (entries.length > 0) this.learnNames(entries.map(({ id }) => id)).catch(() => {});
  }

  setOtherLabel(label: string): void {
    this.others.set({ label });
  }

  /** Appends those that aren't listed yet. */
  protected add(chosen: readonly { id: number; name: string }[]): void {
    this.collection.add(chosen.filter(({ id }) => !this.collection.get(id)));
  }

  private async learnNames(ids: number[]): Promise<void> {
    const names = await this.whileAlive(this.loadNames(ids));
    for (const id of ids) {
      this.collection.get(id)?.set({ name: names.get(id) ?? t('main:newsletter.form.message.unknown-item') });
    }
  }

  private showPaper(): void {
    this.$('.summary-list__paper').prop('hidden', this.collection.length === 0);
  }

  private tellChange(): void {
    this.trigger('change');
  }
}
