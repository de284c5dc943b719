import { whenStarted } from '@classic/bridges/front-end';
import { createStateView } from '@classic/bridges/state-view';
import { T } from '@classic/shell/labels';
import { Module, type SectionRecords } from '@classic/page/modules/module';
import { setCurrentModuleInView } from '@classic/page/registry';
import type { NavigationRequest } from '@classic/page/sections';
import { pageView } from '@classic/page/page-view';
import { getFeatureRight, getModuleRight } from '@classic/shell/settings';
import { widgetManager } from '@classic/shell/widget-manager';
import App from '@/app';

type StateName = 'TYPE_MY_TOPICS' | 'TYPE_SECTIONS_ALL';

const stateOf = (section?: string | false): StateName =>
  section === 'admin' ? 'TYPE_SECTIONS_ALL' : 'TYPE_MY_TOPICS';

/** The server's table of topics by owner, which the statistics open. All else that the module shows is the portal's. */
const isTable = ({ my_user: owner }: NavigationRequest) => owner !== undefined;

function sections(): SectionRecords {
  if (!getModuleRight('space', 'admin')) return {};
  return {
    myspace: { text: T('space_section_myspace'), url: 'mod=space', separator: true },
    ...(getFeatureRight('space_publish') && { admin: { text: T('space_section_admin'), isSplitted: false } }),
  };
}

/** The user's own topics, and for administrators all published ones: pages of the portal inside the classic page. */
export class SpaceModule extends Module {
  static readonly NAME = 'SpaceModule';

  currentId: string | number = 0;
  user_id: string | number = 0;

  constructor() {
    super({ key: 'space', isSplitted: false, sections: sections() });
    this.currentSection = 'space';
  }

  display(request: NavigationRequest = {}, initial = false): void {
    setCurrentModuleInView(this.key);
    pageView.setLeftContentVisible(false);
    this.currentSection = request.section ?? this.currentSection;
    this.currentId = request.id ?? this.currentId;
    this.removeModule();
    // The server's page is asked for first, since asking for a page closes the portal's.
    super.display(request, initial);
    if (!isTable(request)) this.showState(stateOf(this.currentSection));
  }

  resume(request: NavigationRequest): void {
    if (!isTable(request)) this.showState(stateOf(request.section));
  }

  navigate(type: StateName): void {
    this.removeModule();
    this.showState(type);
  }

  removeModule(isSetAside?: boolean): void {
    if (!isSetAside) widgetManager.removeWidgetsWithType('space');
    super.removeModule();
  }

  private showState(type: StateName): void {
    createStateView({ type, absolute: true });
    const { visit } = this;
    const beginEditing = () => {
      if (visit.hasEnded) return;
      App.toggleEditMode(true);
      // The portal's pages that other modules show are for reading.
      visit.onEnd(() => App.toggleEditMode(false));
    };
    // The state view tells when the front-end doesn't start.
    whenStarted().then(beginEditing, () => {});
  }
}
