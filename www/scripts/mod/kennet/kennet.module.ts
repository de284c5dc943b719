import { Module } from '@classic/page/modules/module';

/** The search for experts. The server draws it. */
export class KenNetModule extends Module {
  static readonly NAME = 'KennetModule';

  constructor() {
    super({ key: 'kennet', sections: {} });
    this.currentSection = 'main';
  }
}
