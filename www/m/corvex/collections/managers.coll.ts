/*
 * Three lists of users to choose owners from, for rules, baskets and newsletters. They share one
 * model and differ in their address.
 */
import App from '@/app';
import { Collection, Model, type Id } from '@/lib/mvc';

/** A user as choices of owners name him. */
export interface ManagerAttributes {
  id: Id;
  name: string;
}

/**
 * The common base has no address and is not registered, so only its subclasses are meant to be
 * fetched.
 */
class Managers extends Collection<Model<ManagerAttributes>> {
  static model = Model;
}

export class RulesManagers extends Managers {
  static path = '/users/rules_managers';
}

export class BasketsManagersCollection extends Managers {
  static path = '/users/baskets_managers';
}

export class NewslettersManagersCollection extends Managers {
  static path = '/users/newsletters_managers';
}

App.setCollections({ RulesManagers, BasketsManagersCollection, NewslettersManagersCollection });
