import { T } from '@classic/shell/labels';
import { Module } from '@classic/page/modules/module';

/** The named sets of sources. The server draws them. */
export class BouquetsModule extends Module {
  static readonly NAME = 'BouquetsModule';

  constructor() {
    super({ key: 'bouquets', sections: { bouquet: { text: T('bouquets_module_name'), isSplitted: false } } });
    this.currentSection = 'main';
  }
}
