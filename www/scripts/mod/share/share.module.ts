import { T } from '@classic/shell/labels';
import { Module } from '@classic/page/modules/module';

/** What leaves the platform as feeds. The server draws it. */
export class ShareModule extends Module {
  static readonly NAME = 'ShareModule';

  constructor() {
    super({
      key: 'share',
      sections: { rss: { text: T('share_feed_section'), url: 'mod=share&section=rss' } },
    });
    this.currentSection = 'main';
  }
}
