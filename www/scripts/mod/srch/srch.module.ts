import { T } from '@classic/shell/labels';
import { Module } from '@classic/page/modules/module';

/** The search for documents. The server draws it. */
export class SrchModule extends Module {
  static readonly NAME = 'SrchModule';

  constructor() {
    super({ key: 'srch', sections: { srch: { text: T('srch_module_name'), isSplitted: false } } });
    this.currentSection = 'main';
  }
}
