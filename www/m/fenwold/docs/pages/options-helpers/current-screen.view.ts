/*
 * Lists the current values of the kit's Screen record.
 */
import Screen from '@/ui/zelk/plugins/Screen';
import { OptionListView } from './option-list.view';

export default class CurrentScreenView extends OptionListView {
  getRecord() {
    return Screen;
  }
}
