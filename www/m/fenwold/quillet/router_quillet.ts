import { Router } from '@/lib/mvc';
import routes from './constants/routes';
import FeedController from './controller_quillet';

const LIST = `${routes.DOC_LIST_GROUP}/:dashboard/${routes.DOC_LIST}/:widget`;
const INBOX_LIST = `${routes.INBOX}/${routes.INBOX_LIST}`;

/** Each address with the operation that gets its parameters. The framework tries the last one first. */
const OPERATIONS = [
  ['*address', 'onRouteNotFound'],
  ['', 'showDocumentListByFolder'],
  [`${LIST}(/:state)`, 'showDocumentListByFolder'],
  [`${LIST}/:state/${routes.DOC_CAPITALIZED}/:id`, 'showCapitalizedDocumentReader'],
  [`${LIST}/:state/${routes.DOC_INDEXED}/:id`, 'showIndexedDocumentReader'],
  [routes.INBOX, 'showInboxDocumentList'],
  [`${INBOX_LIST}(/:state)`, 'showInboxDocumentList'],
  [`${INBOX_LIST}/:state/${routes.DOC_CAPITALIZED}/:id`, 'showBasketArticleCapitalizedDocumentReader'],
] as const;

class FeedRouter extends Router {
  readonly controller = new FeedController();

  constructor() {
    super();
    for (const [address, operation] of OPERATIONS) {
      // The last value is the address's query.
      this.route(address, operation, (...values) => this.controller[operation](...values.slice(0, -1)));
    }
  }
}

export default new FeedRouter();
