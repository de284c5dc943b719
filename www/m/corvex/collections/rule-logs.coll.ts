/*
 * Lists the runs of rules from a start date on.
 */
import App from '@/app';
import RuleLog from '@/corvex/models/rule-log.model';
import { Collection, type Id } from '@/lib/mvc';

export interface RuleLogsOptions {
  dateFrom: string | number;
  /** The rules whose runs are asked for. */
  filterIds: Id | readonly Id[];
}

export default class RuleLogs extends Collection<RuleLog, RuleLogsOptions> {
  static model = RuleLog;
  static path = '/rule-logs';

  /**
   * Names the two parameters one by one, so another option added to the interface stays out of the
   * request until it is listed here.
   */
  query() {
    return { dateFrom: this.options.dateFrom, filterIds: this.options.filterIds };
  }
}

App.setCollections({ RuleLogs });
