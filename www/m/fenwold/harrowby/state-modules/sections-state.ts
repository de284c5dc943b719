/*
 * Shows the sections as the home page, and lets the first one be created when there are none.
 */
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import Section from '@/corvex/models/section.model';
import { Events } from '@/events';
import SectionListView from '@/fenwold/harrowby/components/explorer/dashtree/section-list.view';

/** The portal's home: its sections with their groups. */
export default class SectionsState extends BaseStateModule {
  getMainView() {
    return SectionListView;
  }

  emptyViewButtonCallback() {
    // The edit method is stored under the name of an event, hence the brackets. Once the section
    // is saved, the whole page is loaded anew, which also fetches the sections again.
    new Section()[Events.CALLBACK_EDIT]({ successCallback: () => window.location.reload() });
  }
}
