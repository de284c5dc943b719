import type Hashtag from '@/corvex/models/hashtag.model';
import { CollectionView, type Collection } from '@/lib/mvc';
import { holdFocus } from '@/ui/Chip/delete-icon';
import HashtagChip from './hashtag-chip.view';

interface HashtagChipSetOptions {
  /** Makes the chips removable. */
  onRemoveHashtag?(hashtag: Hashtag): void;
}

/** The chips of some hashtags. */
export default class HashtagChipSet extends CollectionView<
  HashtagChipSetOptions,
  Hashtag,
  Collection<Hashtag>,
  HashtagChip
> {
  static childView = HashtagChip;

  className() {
    return 'hashtag-chip-set';
  }

  childViewOptions() {
    return { removable: Boolean(this.options.onRemoveHashtag) };
  }

  childViewEvents() {
    return { remove: 'onRemove' };
  }

  onRemove({ detail }: CustomEvent<{ view: HashtagChip }>) {
    const passFocus = holdFocus(detail.view.el);
    this.options.onRemoveHashtag?.(detail.view.model);
    passFocus();
  }
}
