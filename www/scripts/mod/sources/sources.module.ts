import { Qiv } from '@classic/shell/controller';
import { change } from '@classic/shell/io/ask';
import { T } from '@classic/shell/labels';
import { Module, type SectionRecords } from '@classic/shell/modules/module';
import { removeClosableBridgedViews } from '@classic/shell/modules/registry';
import type { NavigationRequest } from '@classic/shell/modules/sections';
import { getModuleRight, isOn, settings } from '@classic/shell/settings';
import { widgetManager } from '@classic/shell/widget-manager';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** Administrators may add many sources at once. */
    SOURCES_MASSIVE_SAVE?: Flag;
  }
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    /** Tells the server which module is in view. */
    'main.set_current_path': { fields: { module: string } };
  }
}

const KEY = 'sources';

function sectionsOfUser(): SectionRecords {
  const manages = (getModuleRight(KEY, 'access') && getModuleRight(KEY, 'edit')) || Qiv.isCairnel();
  if (!manages) return {};
  const administers = getModuleRight(KEY, 'admin');
  const serverPage = (key: string, text: string) => ({
    [key]: { text, url: `mod=${KEY}&section=${key}`, isSplitted: false },
  });
  return {
    navigate: { text: T('sources_section_navigate'), url: `mod=${KEY}&section=navigate`, isSplitted: true },
    monitoring: { text: T('sources_section_monitoring'), separator: true },
    ...(administers && !Qiv.isQivCloud() && serverPage('descriptor', T('sources_section_descriptor'))),
    ...(administers && serverPage('databases', T('sources_section_databases'))),
    ...(administers &&
      isOn(settings.SOURCES_MASSIVE_SAVE) &&
      serverPage('mass_save', T('sources_section_save'))),
  };
}

/** Where documents come from. The client draws the explorer and the monitoring, the server all else. */
export class SourcesModule extends Module {
  static readonly NAME = 'SourcesModule';

  constructor() {
    super({ key: KEY, sections: sectionsOfUser() });
    this.fullClientSideModule = true;
    this.currentSection = 'navigate';
  }

  /** Without a section, or with the module's own key as the administration passes it, the current one shows again. */
  display(given: NavigationRequest = {}, initial = false): void {
    const asked = given.section === KEY ? undefined : given.section;
    const section = [asked, this.currentSection].find((key) => key && key !== KEY) || 'navigate';
    this.currentSection = section;
    const request = { ...given, mod: KEY, section };
    // Nothing on the screen depends on it.
    change('main.set_current_path', { module: KEY }).catch(() => {});
    super.display(request, initial);
  }

  removeModule(): void {
    super.removeModule();
    widgetManager.removeWidgetsWithType('dataTable');
    removeClosableBridgedViews();
  }
}
