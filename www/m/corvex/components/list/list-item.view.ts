import { html } from '@/lib/html';
import { Collection, type AnyModel } from '@/lib/mvc';
import ListItem, { type ListItemOptions } from '@/ui/List/ListItem.view';

export interface ItemOptions {
  /** The attribute that names the object; "name" when none is given. */
  name?: string;
  /** The attribute with the collection that is counted. */
  relatedCollection?: string;
  /** The attribute that holds the count, in place of a collection. */
  countAttribute?: string;
  /** `false` shows no count. */
  displayPrimaryAsideText?: boolean;
}

/** A row with the name of its model and, beside it, how much belongs to it. */
export default class ListItemView<M extends AnyModel = AnyModel> extends ListItem<
  ListItemOptions & ItemOptions,
  M
> {
  initialize() {
    super.initialize();
    this.listenTo(this.model, 'change add', this.refresh);
    const counted = this.getCounted();
    if (counted) this.listenTo(counted, 'change update reset', this.refresh);
  }

  onRender() {
    super.onRender();
    this.refresh();
  }

  getCount(): number {
    const { countAttribute } = this.options;
    if (countAttribute) return Number(this.model.get(countAttribute) || 0);
    return this.getCounted()?.length ?? 0;
  }

  private getCounted(): Collection | undefined {
    const { relatedCollection } = this.options;
    const counted = relatedCollection && this.model.get(relatedCollection);
    return counted instanceof Collection ? counted : undefined;
  }

  private refresh(): void {
    const { name = 'name', displayPrimaryAsideText = true } = this.options;
    this.setPrimaryHtml(html`${this.model.get(name) as string}`);
    this.setPrimaryAsideText(displayPrimaryAsideText ? `(${this.getCount()})` : '');
    this.setSelected(Boolean(this.model.get('selected')));
  }
}
