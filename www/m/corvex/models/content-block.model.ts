import App from '@/app';
import { RelationalModel } from '@/lib/mvc';

/** A part of a newsletter that can be chosen. */
export default class ContentBlock extends RelationalModel<{ selected: boolean }> {
  static type = 'blocks';

  defaults() {
    return { ...super.defaults(), selected: false };
  }
}

App.setModels({ ContentBlock });
