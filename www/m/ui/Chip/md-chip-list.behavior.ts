/*
 * Gives a collection view's element the classes and wrapper of a chip list, and marks it as empty
 * or not after its children are drawn or one is removed.
 */
import type { CollectionView } from '@/lib/mvc';
import MdBaseBehavior from '@/ui/behaviors/MdBaseBehavior';
import { div } from '@/ui/core/div';

const WRAPPER = 'mat-chip-list-wrapper';

/** Makes a chip list of a collection view whose children are chips. */
export default class MdChipList extends MdBaseBehavior<object, object, CollectionView> {
  preinitialize() {
    // Directs the view to put its chips into the wrapper.
    Object.assign(this.view, { childViewContainer: `.${WRAPPER}` });
  }

  normalizeUiTemplate() {
    const { el } = this;
    el.setAttribute('md-chip-list', '');
    el.classList.add('mat-chip-list');
    // An existing wrapper is kept, so they aren't nested.
    if (!el.querySelector(`.${WRAPPER}`)) el.append(div(WRAPPER, ...el.childNodes));
  }

  onRenderChildren() {
    this.showEmpty();
  }

  onRemoveChild() {
    this.showEmpty();
  }

  private showEmpty(): void {
    this.el.classList.toggle('mat-chip-list-empty', this.view.isEmpty());
  }
}
