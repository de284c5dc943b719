/** What the measurement of list items runs in the browser. */
import { html, serverHtml, type Html } from '@/lib/html';
import { Region, View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

export interface Timing {
  name: string;
  /** Milliseconds. */
  widgets: number;
  plain: number;
}

declare global {
  interface Window {
    /**
     * Optional, because it exists only after this module has run.
     */
    measureRows?(): Timing[];
  }
}

/**
 * Odd, so that the sorted times have one in the middle: index 10 of 21.
 */
const ROUNDS = 21;
const NAMES = Array.from({ length: 1000 }, (_, index) => `Item ${index + 1}`);

/**
 * Each key is the name in the report, and each function draws one row. The rows refer to
 * `onPress`, which the view around them has to offer.
 */
const KINDS: Record<string, (name: string) => Html> = {
  'Material look': (name) =>
    html`<div md-list-item on-click="onPress">
      <span md-icon>pencil</span>
      <span md-line>${name}</span>
      <span md-line>Yesterday</span>
      <button md-icon-button title="Share" on-click="onPress"><span md-icon>share</span></button>
    </div>`,
  Material: (name) =>
    html`<div mdc-list-item>
      ${name}
      <button mdc-icon-button on-click="onPress"><i class="icon-share"></i></button>
    </div>`,
  'In-house': (name) =>
    html`<div class="zelk-item">
      ${name}
      <button zelk-btn flat round icon="share" on-click="onPress"><span zelk-tooltip>Share</span></button>
    </div>`,
};

class Widgets extends View<{ row(name: string): Html }> {
  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`${NAMES.map(this.options.row)}`;
  }

  /**
   * Does nothing, but the rows name it in `on-click`.
   */
  onPress() {}
}

/** The markup that the widgets have made, without them. */
class Plain extends View<{ markup: string }> {
  template() {
    return serverHtml(this.options.markup);
  }
}

window.measureRows = () => {
  const region = new Region({ el: document.body.appendChild(document.createElement('main')) });
  // The old rows are removed before the clock starts, while creating the view counts. Without any
  // height the answer would be 0 rather than a time.
  const time = (create: () => View) => {
    region.empty();
    const start = performance.now();
    region.show(create());
    // Reading a size lets the browser lay everything out.
    return region.el.offsetHeight && performance.now() - start;
  };
  // Expects exactly as many times as there are rounds. A single slow round hardly moves the middle
  // one.
  const median = (times: number[]) => times.toSorted((a, b) => a - b)[(ROUNDS - 1) / 2]!;

  // The first drawing isn't timed. Its finished markup is what the plain view shows, so both ways
  // put the same elements in the page.
  return Object.entries(KINDS).map(([name, row]) => {
    region.show(new Widgets({ row }));
    const markup = region.currentView!.el.innerHTML;
    // In turns: what else the computer does then slows both down.
    const rounds = Array.from({ length: ROUNDS }, () => ({
      plain: time(() => new Plain({ markup })),
      widgets: time(() => new Widgets({ row })),
    }));
    return {
      name,
      widgets: median(rounds.map((round) => round.widgets)),
      plain: median(rounds.map((round) => round.plain)),
    };
  });
};
