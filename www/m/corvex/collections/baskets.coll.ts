/*
 * Loads baskets from the server, narrowed to one rule when its id is given, and orders them in the
 * browser. The request joins what basketQuery makes of the options with the rule's id.
 */
import App from '@/app';
import Basket, { basketQuery, type BasketFlags } from '@/corvex/models/basket.model';
import { Consts } from '@/consts';
import { nameComparator } from '@/lib/helpers/helpers-models';
import { Collection, type Id } from '@/lib/mvc';

export interface BasketsOptions extends BasketFlags {
  /** The baskets that the actions of this rule fill, whoever owns them. */
  filterByRuleId: Id;
}

/**
 * The type may arrive as a number or as a numeric string, so it is parsed before the strict
 * comparison.
 */
const isInbox = (type: number) => Number.parseInt(String(type), 10) === Consts.BASKET_TYPE_INBOX;

export default class Baskets extends Collection<Basket, BasketsOptions> {
  static model = Basket;
  static path = '/baskets';

  query() {
    return { ...basketQuery(this.options), actions_rule: this.options.filterByRuleId };
  }

  /** The inbox comes first, the others by their names. */
  comparator(one: Basket, other: Basket): number {
    const [type, otherType] = [one.get('basketType'), other.get('basketType')];
    if (type < otherType && isInbox(otherType)) return 1;
    if (type > otherType && isInbox(type)) return -1;
    const [name, otherName] = [one, other].map(nameComparator);
    // Equal names give 0. Two inboxes also end up here, since neither strict comparison of their
    // types holds.
    return name! < otherName! ? -1 : Number(name! > otherName!);
  }
}

App.setCollections({ Baskets });
