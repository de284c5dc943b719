/*
 * Shows one card for each page and lets a card ask for its own removal. The card's `delete` event
 * leads to a confirmation, and acceptance removes the page from the collection, nothing more.
 */
import { CollectionView, type Collection } from '@/lib/mvc';
import { t } from '@/lib/i18n';
import { noteSpot, returnFocusTo } from '@/ui/core/returning-focus';
import ConfirmationDialog from './confirmation-dialog.view';
import PageCardView, { type EntityPage } from './page-card.view';

interface PagesCardsOptions {
  canEditTitle?: boolean;
}

/** The pages of an entity, to be renamed or taken away; whoever shows them saves them. */
export default class EntityPagesCardsListView extends CollectionView<
  PagesCardsOptions,
  EntityPage,
  Collection<EntityPage>,
  PageCardView
> {
  static childView = PageCardView;

  className() {
    return 'entity-pages';
  }

  childViewOptions() {
    return { canEditTitle: this.options.canEditTitle };
  }

  childViewEvents() {
    return { delete: 'onDeletePage' };
  }

  onDeletePage(page: EntityPage) {
    ConfirmationDialog.ask(
      {
        title: t('main:entity.pages.dialog.delete-title'),
        message: t('main:entity.pages.dialog.delete-msg'),
        acceptLabel: t('main:button.delete'),
      },
      () => {
        // The spot is noted while the card still stands in the document, and looked up after the
        // removal, when the element that had the focus may be gone.
        const findSpot = noteSpot(document.activeElement as HTMLElement | null);
        this.collection.remove(page);
        returnFocusTo(findSpot());
      },
    );
  }
}
