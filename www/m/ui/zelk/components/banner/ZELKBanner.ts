import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { wrapContent } from '@/ui/core/div';
import ZELKComponent from '@/ui/zelk/core/component';

/** Something that the user should know about the page, above its content. */
export class ZELKBanner<O extends object = object, M = AnyModel, C = AnyCollection> extends ZELKComponent<
  Record<string, unknown>,
  O,
  M,
  C
> {
  onCreated() {
    this.el.classList.add('zelk-banner');
  }

  onBeforeMounted() {
    this.$refs.content = wrapContent(this.el, 'zelk-banner__content');
  }
}
