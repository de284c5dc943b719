/*
 * Draws a collection of chips with one RefineChipView each, and gives their filters as texts: type
 * lang with value en becomes 'lang-en'.
 */
import { Collection } from '@/lib/mvc';
import MDCChipSet from '@/ui/mdc-chips/mdc-chip-set.view';
import type { Chip } from '@/fenwold/korvane/components/diff-chips-selector/chip-types';
import RefineChipView from './refine-chip.view';

/** The chips of a search. */
export default class RefineChipsListView extends MDCChipSet<object, Chip, Collection<Chip>, RefineChipView> {
  static childView = RefineChipView;

  initialize() {
    // A collection passed in is kept, as DiffChipsSelector shares its own.
    this.collection ??= new Collection<Chip>();
  }

  className() {
    return 'refine-chip-set';
  }

  getValues(): string[] {
    return this.collection.map((chip) => `${chip.get('type')}-${chip.get('value')}`);
  }
}
