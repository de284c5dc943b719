/*
 * Draws a chip from four boolean flags and gives a removable one its delete icon. The flags set on
 * the element or in code feed the computed classes, which followClasses keeps on the element. The
 * icon is added while rendering, after the content has been wrapped.
 */
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { showDeleteIcon } from '@/ui/Chip/delete-icon';
import { div, wrapContent } from '@/ui/core/div';
import type { Computed } from '@/ui/core/widget-state';
import ZELKComponent from '@/ui/zelk/core/component';
import { followClasses, readProps } from '@/ui/zelk/utils/markup';

/**
 * One list serves the props type, the attributes that are read and the class names. A flag added
 * here must get a default too, or zelkDefaults() no longer compiles.
 */
const FLAGS = ['dense', 'square', 'outline', 'removable'] as const;

export interface ChipProps extends Record<(typeof FLAGS)[number], boolean> {
  classes: string[];
}

/** A small labelled thing. Emits "remove" when its delete icon is pressed; taking it away is up to who listens. */
export class ZELKChip<O extends object = object, M = AnyModel, C = AnyCollection> extends ZELKComponent<
  ChipProps,
  O,
  M,
  C
> {
  zelkDefaults(): ChipProps {
    return { dense: false, square: false, outline: false, removable: false, classes: [] };
  }

  zelkComputed(): Computed<ChipProps> {
    return {
      classes: {
        depends: FLAGS,
        // With dense and removable set this gives zelk-chip--dense and zelk-chip--removable, in
        // the order of FLAGS.
        get: (props) => FLAGS.filter((flag) => props[flag]).map((flag) => `zelk-chip--${flag}`),
      },
    };
  }

  zelkData(): Partial<ChipProps> {
    return readProps<ChipProps>(this.el, [], FLAGS);
  }

  onCreated() {
    this.el.classList.add('zelk-chip');
    followClasses(this.el, this.zelkModel_);
  }

  onBeforeMounted() {
    // A chip that still has its icon is left as it is, so that another render doesn't add a second
    // one.
    if (this.el.querySelector(':scope > .chip_deleteIcon')) return;
    this.$refs.content = wrapContent(this.el, 'zelk-chip__content');
    // Read only while rendering: setting the prop later changes the class, but brings no icon by
    // itself.
    if (!this.getProp('removable')) return;
    const icon = div('chip_deleteIcon');
    showDeleteIcon(icon, true);
    icon.addEventListener('click', (event) => {
      // Otherwise the press would also count as one on the chip or on the row around it.
      event.stopPropagation();
      this.$emit('remove');
    });
    this.el.append(icon);
  }
}
