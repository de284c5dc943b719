import type Hashtag from '@/corvex/models/hashtag.model';
import { html } from '@/lib/html';
import { ZELKChip } from '@/ui/zelk/components/chip/ZELKChip';

interface HashtagChipOptions {
  /** Shows how many of the documents at hand carry the hashtag. */
  showCount?: boolean;
  totalCount?: number;
}

/** One hashtag. */
export default class HashtagChip extends ZELKChip<HashtagChipOptions, Hashtag> {
  className() {
    return 'hashtag-chip';
  }

  data() {
    return { dense: true, square: true, outline: true };
  }

  template() {
    const { showCount, totalCount } = this.options;
    const { value, docCount } = this.model.attributes;
    const counts = html`&nbsp;<span class="hashtag-chip__counts">(${docCount}/${totalCount})</span>`;
    return html`#${value}${showCount && counts}`;
  }
}
