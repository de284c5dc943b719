/*
 * Lists the current values of the kit's Platform record.
 */
import Platform from '@/ui/zelk/plugins/Platform';
import { OptionListView } from './option-list.view';

export default class CurrentPlatformView extends OptionListView {
  getRecord() {
    return Platform;
  }
}
