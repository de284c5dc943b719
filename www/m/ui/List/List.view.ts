import { div } from '@/ui/core/div';
import UIView from '@/ui/UIView/UIView.view';
import type ListItem from './ListItem.view';

export interface ListOptions {
  children?: ListItem[];
  condensed?: boolean;
}

/** A list of rows that code creates. A row that is deleted leaves it. */
export default class List<O extends ListOptions = ListOptions> extends UIView<O> {
  /** What is in the list now. */
  declare protected items: ListItem[];

  preinitialize({ children = [] }: O) {
    this.items = [...children];
  }

  className() {
    return 'list';
  }

  attributes(): Record<string, string> {
    return { role: 'list' };
  }

  initialize() {
    this.setCondensed(Boolean(this.options.condensed));
  }

  onBeforeRender() {
    if (!this.isRendered()) return;
    // Drawing again would destroy them.
    for (const item of this.items) this.takeOut(item);
  }

  onRender() {
    this.show(this.items);
  }

  addChild(item: ListItem): void {
    this.items.push(item);
    if (this.isRendered()) this.show([item]);
  }

  removeChild(item: ListItem): void {
    this.items = this.items.filter((other) => other !== item);
    if (!this.isRendered() || !this.hasRegion(`${item.cid}Region`)) return;
    this.takeOut(item);
    item.destroy();
  }

  setCondensed(condensed: boolean): void {
    this.options.condensed = condensed;
    this.el.classList.toggle('condensed', condensed);
  }

  /** Makes an item one of this list's. */
  protected adopt(item: ListItem): void {
    item.on('deleted', this.removeChild, this);
  }

  private show(items: ListItem[]): void {
    const role = this.el.role === 'list' ? 'listitem' : 'presentation';
    const places = items.map((item) => {
      const place = div(`r-${item.cid}`);
      place.role = role;
      return place;
    });
    this.el.append(...places);
    // All at once: the framework copies its regions each time that some are added.
    this.addRegions(
      Object.fromEntries(items.map(({ cid }, index) => [`${cid}Region`, { el: places[index]! }])),
    );
    for (const item of items) {
      this.adopt(item);
      this.showChildView(`${item.cid}Region`, item);
    }
  }

  private takeOut(item: ListItem): void {
    item.off('deleted', this.removeChild, this);
    this.detachChildView(`${item.cid}Region`);
    this.removeRegion(`${item.cid}Region`);
    this.el.querySelector(`:scope > .r-${item.cid}`)?.remove();
  }
}
