import SaveCancelView from '../../editor-buttons/views/save-cancel.view';

/** Save and cancel as a row above the editor. */
export default class SaveCancelRowView extends SaveCancelView {
  className() {
    return 'rich-text__row';
  }
}
