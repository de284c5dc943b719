/*
 * Gives an element the role and classes of a dividing line. Attributes become props, the computed
 * classes are derived from these, and followClasses carries them over to the element, so a later
 * setProp needs no rendering code here.
 */
import type { Computed } from '@/ui/core/widget-state';
import ZELKComponent from '@/ui/zelk/core/component';
import { followClasses, readProps } from '@/ui/zelk/utils/markup';

export interface SeparatorProps {
  dark: boolean;
  spaced: boolean;
  vertical: boolean;
  /** Keeps away from the edges, or begins where the text of rows begins. */
  inset: boolean | 'item' | 'item-thumbnail';
  color: string;
  classes: string[];
}

/** A line between things, made of an element with `zelk-separator`. */
export class ZELKSeparator extends ZELKComponent<SeparatorProps> {
  zelkDefaults(): SeparatorProps {
    return { dark: false, spaced: false, vertical: false, inset: false, color: '', classes: [] };
  }

  zelkComputed(): Computed<SeparatorProps> {
    // Every prop that the getter reads has to be listed in depends. Inset true gives
    // "zelk-separator--inset", while "item" gives "zelk-separator--item-inset".
    return {
      classes: {
        depends: ['dark', 'spaced', 'vertical', 'inset', 'color'],
        get: ({ dark, spaced, vertical, inset, color }) =>
          [
            color && `bg-${color}`,
            dark && 'zelk-separator--dark',
            spaced && 'zelk-separator--spaced',
            inset && `zelk-separator--${inset === true ? '' : `${inset}-`}inset`,
            vertical ? 'zelk-separator--vertical self-stretch' : 'zelk-separator--horizontal',
          ].filter((name) => typeof name === 'string'),
      },
    };
  }

  zelkData() {
    // The second list holds flags: an attribute that is present without a value counts as true.
    return readProps<SeparatorProps>(this.el, ['color'], ['dark', 'spaced', 'vertical', 'inset']);
  }

  onCreated() {
    this.el.classList.add('zelk-separator');
    this.el.role = 'separator';
    followClasses(this.el, this.zelkModel_);
  }
}
