import { CollectionView, type AnyCollection, type AnyModel } from '@/lib/mvc';
import type Chip from './Chip.view';

interface ChipListOptions {
  children?: Chip[];
}

/** Chips that code creates. One that is destroyed leaves the list. */
export default class ChipList extends CollectionView<ChipListOptions, AnyModel, AnyCollection, Chip> {
  className() {
    return 'chipList';
  }

  // Its chips are all it shows: drawing again would only destroy them.
  render(): this {
    return this.isRendered() ? this : super.render();
  }

  onRender() {
    for (const chip of this.options.children ?? []) this.addChild(chip);
  }

  addChild(chip: Chip): void {
    this.addChildView(chip);
  }
}
