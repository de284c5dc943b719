import { T } from '@classic/shell/labels';
import { Module, type SectionRecords } from '@classic/shell/modules/module';
import { getFeatureRight, getModuleRight } from '@classic/shell/settings';

function sections(): SectionRecords {
  if (!getModuleRight('space', 'admin')) return {};
  return {
    myspace: { text: T('space_section_myspace'), url: 'mod=space', separator: true },
    ...(getFeatureRight('space_publish') && { admin: { text: T('space_section_admin'), isSplitted: false } }),
  };
}

/** The user's own topics. */
export class SpaceModule extends Module {
  static readonly NAME = 'SpaceModule';

  constructor() {
    super({ key: 'space', isSplitted: false, sections: sections() });
    this.currentSection = 'space';
  }
}
