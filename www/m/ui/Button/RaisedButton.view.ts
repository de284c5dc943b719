/*
 * Adds the class `btn-raised` to the standard button's, leaving the options type open.
 */
import StandardButton, { type StandardButtonOptions } from './StandardButton.view';

export default class RaisedButton<
  O extends StandardButtonOptions = StandardButtonOptions,
> extends StandardButton<O> {
  className() {
    return `${super.className()} btn-raised`;
  }
}
