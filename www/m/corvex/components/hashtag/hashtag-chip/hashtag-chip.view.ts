/*
 * Draws a hashtag as a chip, with document counts on request. Given a `pick` function, it can be
 * pressed and hands over its model; otherwise a click does nothing.
 */
import type Hashtag from '@/corvex/models/hashtag.model';
import { html } from '@/lib/html';
import { makePressable } from '@/ui/core/press';
import { ZELKChip } from '@/ui/zelk/components/chip/ZELKChip';

export interface HashtagChipOptions {
  /** Shows how many of the documents at hand carry the hashtag. */
  showCount?: boolean;
  /**
   * Goes with `showCount`, as the number behind the slash.
   */
  totalCount?: number;
}

interface PickableOptions extends HashtagChipOptions {
  /** Makes the chip a button. */
  pick?(hashtag: Hashtag): void;
}

/** One hashtag. */
export default class HashtagChip extends ZELKChip<PickableOptions, Hashtag> {
  className() {
    return 'hashtag-chip';
  }

  events() {
    return { click: () => this.options.pick?.(this.model) };
  }

  data() {
    return { dense: true, square: true, outline: true };
  }

  template() {
    const { showCount, totalCount } = this.options;
    const { value, docCount } = this.model.attributes;
    // With a `docCount` of 2 and a `totalCount` of 5, the value "abc" reads "#abc (2/5)".
    const counts = html`&nbsp;<span class="hashtag-chip__counts">(${docCount}/${totalCount})</span>`;
    return html`#${value}${showCount && counts}`;
  }

  onRender() {
    // A chip without `pick` must not pose as a button.
    if (this.options.pick) makePressable(this.el);
  }
}
