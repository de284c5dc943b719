import type { AnyCollection, AnyModel } from '@/lib/mvc';
import ZELKComponent from '@/ui/zelk/core/component';

/**
 * A bar with a title and commands, made of an element with `zelk-toolbar`. Its child with `zelk-toolbar-title` is the
 * title; what carries `zelk-spacer` takes the room that is left.
 */
export class ZELKToolbar<O extends object = object, M = AnyModel, C = AnyCollection> extends ZELKComponent<
  Record<string, unknown>,
  O,
  M,
  C
> {
  onCreated() {
    this.el.classList.add('zelk-toolbar');
  }

  onBeforeMounted() {
    const title = this.el.querySelector<HTMLElement>(':scope > [zelk-toolbar-title]');
    title?.classList.add('zelk-toolbar__title');
    this.$refs.title = title ?? undefined;
    for (const spacer of this.el.querySelectorAll('[zelk-spacer]')) spacer.classList.add('zelk-spacer');
  }
}
