import StandardButton from './StandardButton.view';

export default class RaisedButton extends StandardButton {
  className() {
    return `${super.className()} btn-raised`;
  }
}
