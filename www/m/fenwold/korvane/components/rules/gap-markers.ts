import type Rules from '@/corvex/collections/rules.coll';
import type Rule from '@/corvex/models/rule.model';
import { div } from '@/ui/core/div';

interface Item {
  el: HTMLElement;
  model: Rule;
}

interface List {
  shadowCollection: Rules;
  /** The rules that pass the filters. */
  getFullCollection(): Rules;
}

/** A gap is marked before the item that follows it; only the last item has a marker after it. */
export function markGaps({ el, model }: Item, list: List): void {
  const [all, shown] = [list.shadowCollection.models, list.getFullCollection().models];
  const [index, place] = [all.indexOf(model), shown.indexOf(model)];
  for (const marker of el.querySelectorAll(':scope > .emptyListItem')) marker.remove();
  if (all[index - 1] !== shown[place - 1]) el.prepend(div('emptyListItem'));
  if (place === shown.length - 1 && index < all.length - 1) el.append(div('emptyListItem'));
}
