import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Computed } from '@/ui/core/widget-state';
import ZELKComponent from '@/ui/zelk/core/component';
import { followClasses, readProps } from '@/ui/zelk/utils/markup';

export interface SpinnerProps {
  thickness: string | number;
  size: string | number;
  color: string;
  classes: string[];
}

/** Says that something is under way, made of an element with `zelk-spinner`. Its colour is the text's. */
export class ZELKSpinner extends ZELKComponent<SpinnerProps> {
  zelkDefaults(): SpinnerProps {
    return { thickness: 3, size: '1em', color: '', classes: [] };
  }

  zelkComputed(): Computed<SpinnerProps> {
    return { classes: { depends: ['color'], get: ({ color }) => (color ? [`text-${color}`] : []) } };
  }

  zelkData() {
    return readProps<SpinnerProps>(this.el, ['thickness', 'size', 'color']);
  }

  /** The name of the drawing, by which the style sheet moves it. */
  kind(): string {
    return 'mat';
  }

  /** What is drawn, in a square of 50 around the point 50, 50. */
  shape(): Html {
    return html`<circle
      class="path"
      cx="50"
      cy="50"
      r="20"
      fill="none"
      stroke="currentColor"
      stroke-width="${this.getProp('thickness')}"
      stroke-miterlimit="20"
    />`;
  }

  onCreated() {
    this.el.role = 'progressbar';
    this.el.ariaLabel ??= t('main:dialog.wait');
    followClasses(this.el, this.zelkModel_);
    this.zelkModel_.on('change:size', this.renderContent, this);
  }

  onBeforeMounted() {
    this.renderContent();
  }

  renderContent(): void {
    const size = this.getProp('size');
    this.el.innerHTML = html`<svg
      class="zelk-spinner zelk-spinner-${this.kind()}"
      viewBox="25 25 50 50"
      width="${size}"
      height="${size}"
    >
      ${this.shape()}
    </svg>`.text;
  }
}

/** A ball that circles. */
export class ZELKSpinnerBall extends ZELKSpinner {
  kind() {
    return 'ball';
  }

  shape() {
    return html`<circle cx="50" cy="50" r="18" fill="none" stroke="currentColor" opacity="0.25" />
      <circle cx="50" cy="32" r="5" fill="currentColor" />`;
  }
}

/** Bars that rise and fall. */
export class ZELKSpinnerBars extends ZELKSpinner {
  kind() {
    return 'bars';
  }

  shape() {
    return html`${[32, 42, 52, 62].map(
      (x) => html`<rect x="${x}" y="32" width="6" height="36" rx="2" fill="currentColor" />`,
    )}`;
  }
}

/** A light that runs along a lying eight. */
export class ZELKSpinnerInfinite extends ZELKSpinner {
  kind() {
    return 'infinite';
  }

  shape() {
    const eight = 'M50 50C44 40 30 40 30 50S44 60 50 50S70 40 70 50S56 60 50 50Z';
    return html`<path d="${eight}" fill="none" stroke="currentColor" stroke-width="3" opacity="0.25" />
      <path
        class="path"
        d="${eight}"
        pathLength="100"
        fill="none"
        stroke="currentColor"
        stroke-width="${this.getProp('thickness')}"
      />`;
  }
}

/** Rings that spread. */
export class ZELKSpinnerRings extends ZELKSpinner {
  kind() {
    return 'rings';
  }

  shape() {
    return html`${[1, 2, 3].map(
      () => html`<circle cx="50" cy="50" r="22" fill="none" stroke="currentColor" stroke-width="2" />`,
    )}`;
  }
}

/** Balls that follow each other, each one smaller. */
export class ZELKSpinnerTail extends ZELKSpinner {
  kind() {
    return 'tail';
  }

  shape() {
    return html`${[0, 1, 2, 3, 4, 5].map(
      (index) =>
        html`<circle
          cx="50"
          cy="31"
          r="${5 - index * 0.7}"
          fill="currentColor"
          transform="rotate(${index * -34} 50 50)"
        />`,
    )}`;
  }
}
