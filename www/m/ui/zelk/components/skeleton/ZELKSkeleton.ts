/*
 * Shapes an element as a placeholder by classes and inline lengths. Type, animation and the two
 * flags feed the computed classes, which followClasses puts on the element. The lengths take their
 * own way through drawSize, once at creation and again when one of them changes.
 */
import type { Computed } from '@/ui/core/widget-state';
import ZELKComponent from '@/ui/zelk/core/component';
import { followClasses, readProps } from '@/ui/zelk/utils/markup';

/**
 * Compared with capitals and all, since the name becomes part of the class: "btn" isn't found and
 * is drawn as "rect".
 */
const TYPES = [
  'text',
  'rect',
  'circle',
  'Btn',
  'Badge',
  'Chip',
  'Toolbar',
  'Checkbox',
  'Radio',
  'Toggle',
  'Slider',
  'Range',
  'Input',
  'Avatar',
];
const ANIMATIONS = ['wave', 'pulse', 'pulse-x', 'pulse-y', 'fade', 'blink', 'none'];

export interface SkeletonProps {
  type: string;
  animation: string;
  square: boolean;
  bordered: boolean;
  /** Both width and height, as a CSS length. */
  size: string;
  width: string;
  height: string;
  classes: string[];
}

/** The shape of something that is being loaded, made of an element with `zelk-skeleton`. */
export class ZELKSkeleton extends ZELKComponent<SkeletonProps> {
  zelkDefaults(): SkeletonProps {
    return {
      type: 'rect',
      animation: 'wave',
      square: false,
      bordered: false,
      size: '',
      width: '',
      height: '',
      classes: [],
    };
  }

  zelkComputed(): Computed<SkeletonProps> {
    return {
      classes: {
        depends: ['type', 'animation', 'square', 'bordered'],
        // Unknown names fall back to the defaults instead of making a class of their own. An
        // animation of "none" adds no class at all.
        get: ({ type, animation, square, bordered }) =>
          [
            'zelk-skeleton--light',
            `zelk-skeleton--type-${TYPES.includes(type) ? type : 'rect'}`,
            animation !== 'none' &&
              `zelk-skeleton--anim-${ANIMATIONS.includes(animation) ? animation : 'wave'}`,
            square && 'zelk-skeleton--square',
            bordered && 'zelk-skeleton--bordered',
          ].filter((name) => name !== false),
      },
    };
  }

  zelkData(): Partial<SkeletonProps> {
    const { square, bordered, ...props } = readProps<Record<string, string>>(this.el, [
      'type',
      'animation',
      'square',
      'bordered',
      'size',
      'width',
      'height',
    ]);
    // Any text that isn't empty turns a flag on, even "false"; a bare attribute is an empty text
    // and leaves it off.
    return { ...props, square: Boolean(square), bordered: Boolean(bordered) };
  }

  onCreated() {
    this.el.classList.add('zelk-skeleton');
    // A placeholder says nothing, so screen readers pass over it.
    this.el.ariaHidden = 'true';
    followClasses(this.el, this.zelkModel_);
    this.drawSize();
    this.zelkModel_.on('change:size change:width change:height', this.drawSize, this);
  }

  private drawSize(): void {
    const { size, width, height } = this.zelkModel_.values;
    // The single length goes before the common one: size 80px with width 50% gives 50% by 80px.
    // Where neither is set, the element's own style stays untouched.
    if (width || size) this.el.style.width = width || size;
    if (height || size) this.el.style.height = height || size;
  }
}
