/*
 * Turns an element into an icon that passes its DOM events on, with itself as last argument. The
 * listeners are attached once, at creation; the glyph's class follows when it renders.
 */
import { makePressable } from '@/ui/core/press';
import ZELKComponent from '@/ui/zelk/core/component';
import { readProps } from '@/ui/zelk/utils/markup';

export interface IconProps {
  name: string;
  disable: boolean;
}

/**
 * Only "click" is held back by disable.
 */
const EVENTS = ['click', 'mouseover', 'mouseout', 'focus', 'blur', 'keyup'];

/** An icon, made of an element with `zelk-icon`. Triggers its DOM events with the event and itself. */
export class ZELKIcon extends ZELKComponent<IconProps> {
  zelkDefaults(): IconProps {
    return { name: '', disable: false };
  }

  zelkData() {
    return readProps<IconProps>(this.el, ['name']);
  }

  onCreated() {
    const { el } = this;
    el.classList.add('zelk-icon');
    // Without on-click the icon stays a decoration that the keyboard passes by.
    if (el.hasAttribute('on-click')) makePressable(el);
    for (const type of EVENTS) {
      el.addEventListener(type, (event) => {
        // Asked at each event, so setProp('disable', …) works at once without removing listeners.
        if (type !== 'click' || !this.getProp('disable')) this.triggerMethod(type, event, this);
      });
    }
  }

  onBeforeMounted() {
    // The name "star" gives the class icon-star.
    this.el.classList.add(`icon-${this.getProp('name')}`);
  }
}
