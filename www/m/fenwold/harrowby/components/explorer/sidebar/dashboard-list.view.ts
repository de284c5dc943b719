import SortableCollectionView from '@/corvex/components/sortable/sortable-collection.view';
import type Dashboard from '@/corvex/models/dashboard.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { AnyModel, Collection } from '@/lib/mvc';
import DashboardItem from './sidebar-item.view';

/** What the dragged thing says would happen, and what would with the Ctrl key. */
export function getHintTexts(isCopy: boolean): { action: string; help: string } {
  return {
    action: t(isCopy ? 'main:widget.copy-to' : 'main:widget.move-to'),
    help: t(isCopy ? 'main:widget.move-to-help' : 'main:widget.copy-to-help'),
  };
}

/** The topics of one owner. They can be dragged out of the list, which keeps its order. */
export default class DashboardListView extends SortableCollectionView<
  object,
  AnyModel,
  Collection<Dashboard>,
  DashboardItem
> {
  static childView = DashboardItem;

  tagName() {
    return 'div';
  }

  className() {
    return 'list o-list o-list--highlight o-list--link';
  }

  childViewOptions() {
    return { dense: true };
  }

  getHintElement(element: HTMLElement) {
    const hint = super.getHintElement(element);
    const { hintClass, draggableOn = '' } = element.dataset;
    if (!draggableOn.includes('user')) return hint;
    const { action, help } = getHintTexts(false);
    const content = hint.querySelector(hintClass!)!;
    content.insertAdjacentHTML(
      'beforeend',
      html` <span class="js-hint-action hintAction">${action}</span>
        <span class="js-hint-copy text-secondary">${help}</span>`.text,
    );
    return hint;
  }

  onMove() {
    return false;
  }

  onChange() {}

  onMoveKey() {}
}
