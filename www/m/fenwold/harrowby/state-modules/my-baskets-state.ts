/*
 * Shows the basket list, a Vue component that has to be wrapped as a view first.
 */
import BasketList from '@/corvex/components/basket/BasketList.vue';
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import { viewOfComponent } from '@/lib/component-view';
import DocumentListView from '@/fenwold/harrowby/components/document-list/views/document-list.view';

/** The reader's baskets with their documents. */
export default class MyBasketsState extends BaseStateModule {
  getMainView() {
    return viewOfComponent(BasketList);
  }

  /**
   * Hands the portal's document list to the shared basket component, which thus need not import
   * it.
   */
  getAdditionalCfg() {
    return { documentList: DocumentListView };
  }
}
