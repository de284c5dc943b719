import App from '@/app';
import RuleCheckResult from '@/corvex/models/rule-check-result.model';
import { Collection, type Query } from '@/lib/mvc';
import { isVariableEmpty } from '@/lib/values';

/** Tries the rules on a document. All its options go to the server: "documentId" and what is to be assumed of it. */
export default class RuleCheckResults extends Collection<RuleCheckResult, Record<string, unknown>> {
  static model = RuleCheckResult;
  static path = '/rulechecks/simulate';

  query() {
    return Object.fromEntries(
      Object.entries(this.options).filter(([, value]) => !isVariableEmpty(value)),
    ) as Query;
  }
}

App.setCollections({ RuleCheckResults });
