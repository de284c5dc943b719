/*
 * Adds the class `btn-flat` to those of the standard button.
 */
import StandardButton from './StandardButton.view';

export default class FlatButton extends StandardButton {
  className() {
    return `${super.className()} btn-flat`;
  }
}
