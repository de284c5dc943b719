import type Hashtag from '@/corvex/models/hashtag.model';
import { CollectionView, type Collection } from '@/lib/mvc';
import { holdFocus } from '@/ui/Chip/delete-icon';
import HashtagChip, { type HashtagChipOptions } from './hashtag-chip.view';

interface HashtagChipSetOptions extends HashtagChipOptions {
  /** Makes the chips removable. */
  onRemoveHashtag?(hashtag: Hashtag): void;
  /** Makes the chips buttons. */
  onPickHashtag?(hashtag: Hashtag): void;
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
    const { onPickHashtag, onRemoveHashtag, showCount, totalCount } = this.options;
    return {
      removable: Boolean(onRemoveHashtag),
      pick: onPickHashtag,
      showCount,
      totalCount,
    };
  }

  childViewEvents() {
    return { remove: 'onRemove' };
  }

  onRemove({ detail }: CustomEvent<{ view: HashtagChip }>) {
    this.options.onRemoveHashtag?.(detail.view.model);
  }

  /** That may be later than the user's press: once the removal is saved. */
  onBeforeRemoveChild(_set: this, chip: HashtagChip) {
    chip.once('destroy', holdFocus(chip.el));
  }
}
