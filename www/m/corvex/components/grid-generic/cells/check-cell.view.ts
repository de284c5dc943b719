import type { AnyModel } from '@/lib/mvc';
import CheckAvatarCell from './check-avatar-cell.view';

/** The check box of a row, which waits for the pointer until some row is selected. */
export default class CheckCell<M extends AnyModel = AnyModel> extends CheckAvatarCell<M> {
  className() {
    return `${super.className()} tableCell-show-on-hover`;
  }
}
