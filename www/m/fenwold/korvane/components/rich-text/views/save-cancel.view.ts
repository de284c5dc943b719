import SaveCancelView from '@/fenwold/korvane/components/editor-buttons/views/save-cancel.view';

/** Save and cancel as a row above the editor. */
export default class SaveCancelRowView extends SaveCancelView {
  className() {
    return 'rich-text__row';
  }
}
