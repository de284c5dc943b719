import type { Computed } from '@/ui/core/widget-state';
import ZELKComponent from '@/ui/zelk/core/component';
import { cssLength, followClasses, readProps } from '@/ui/zelk/utils/markup';

export interface InnerLoadingProps {
  dark: boolean;
  /** The size of the spinner inside. */
  size: string | number;
  classes: string[];
}

/** Covers the positioned element around it while that loads, made of an element with `zelk-inner-loading`. */
export class ZELKInnerLoading extends ZELKComponent<InnerLoadingProps> {
  zelkDefaults(): InnerLoadingProps {
    return { dark: false, size: 42, classes: [] };
  }

  zelkComputed(): Computed<InnerLoadingProps> {
    return {
      classes: { depends: ['dark'], get: ({ dark }) => (dark ? ['zelk-inner-loading--dark'] : []) },
    };
  }

  zelkData() {
    return readProps<InnerLoadingProps>(this.el, ['size'], ['dark']);
  }

  onCreated() {
    this.el.classList.add('zelk-inner-loading', 'absolute-full', 'column', 'flex-center');
    followClasses(this.el, this.zelkModel_);
    this.drawSize();
    this.zelkModel_.on('change:size', this.drawSize, this);
  }

  /** The spinner may come later: it takes its size from the style sheet. */
  private drawSize(): void {
    this.el.style.setProperty('--spinner', cssLength(this.getProp('size')));
  }
}
