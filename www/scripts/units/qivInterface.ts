/*
 * Publishes the page's Interface, which the controller unit loads first.
 */
import { Interface } from '@classic/page/page-view';
import { publish } from '@classic/shell/publish';

export default publish({ Interface });
