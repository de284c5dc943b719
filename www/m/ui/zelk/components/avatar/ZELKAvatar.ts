/*
 * Turns an element into an avatar without replacing what is written in it. The square flag is read
 * from the markup over a default of false; before mounting, the content is wrapped in an inner
 * element, which gets the shape's class and is kept as $refs.content.
 */
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { wrapContent } from '@/ui/core/div';
import ZELKComponent from '@/ui/zelk/core/component';
import { readProps } from '@/ui/zelk/utils/markup';

export interface AvatarProps {
  square: boolean;
}

/** The face or logo of someone or something, made of an element with `zelk-avatar`. */
export class ZELKAvatar<O extends object = object, M = AnyModel, C = AnyCollection> extends ZELKComponent<
  AvatarProps,
  O,
  M,
  C
> {
  zelkDefaults(): AvatarProps {
    return { square: false };
  }

  zelkData() {
    // The empty list means that no attribute is read by its value; square counts by being there.
    return readProps<AvatarProps>(this.el, [], ['square']);
  }

  onCreated() {
    this.el.classList.add('zelk-avatar');
  }

  onBeforeMounted() {
    const content = wrapContent(this.el, 'zelk-avatar__content');
    content.classList.toggle('zelk-avatar__content--square', this.getProp('square'));
    this.$refs.content = content;
  }
}
