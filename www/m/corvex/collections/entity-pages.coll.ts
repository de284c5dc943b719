import Dashboard from '@/corvex/models/dashboard.model';
import { Collection } from '@/lib/mvc';

/** The pages of an entity, in their order; one of them is shown at a time. */
export default class EntityPages extends Collection<Dashboard> {
  static model = Dashboard;
  static comparator = 'position';

  initialize() {
    this.selection('selected', { single: true });
    this.on('change:position', () => this.sort());
  }
}
