/*
 * Lists the sections chosen as headings of a summary, on top of the shared list view. The names
 * come from the section store, and new headings from a tree in a dialog, whose code is loaded on
 * demand.
 */
import { openForm } from '@/corvex/helpers/model-dialogs';
import '@/corvex/stores/rubrique.store';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { mainChannel } from '@/message-channels';
import SummaryListView from './summary-list.view';

const loadTreeView = lazy(() => import('@/corvex/components/treeview/views/treeview.view'));

export default class SummarySections extends SummaryListView {
  protected family() {
    return {
      icon: 'folder',
      dialogTitle: 'main:newsletter.form.message.update-category-name',
      addLabel: 'main:newsletter.form.action.add-rubrique',
    };
  }

  protected async loadNames(ids: number[]) {
    const sections = await mainChannel.request('store:rubrique:getCollection', { ids });
    return new Map(sections.map((section) => [Number(section.id), section.get('name')]));
  }

  onAdd() {
    return openForm(loadTreeView, {
      title: t('main:newsletter.form.message.add-categories'),
      childViewOptions: {
        allow_create: 0,
        allow_root: false,
        condensed: true,
        multiple: true,
        values: Object.fromEntries(this.collection.map(({ id }, position) => [id, position])),
        // The tree answers with names by id. JavaScript goes through integer keys in ascending
        // order, so new sections 12 and 5 are appended as 5, 12, whatever order they were picked
        // in; headings already listed keep their place.
        setValue: (names: Record<string, string>) =>
          this.add(Object.entries(names).map(([id, name]) => ({ id: Number(id), name }))),
      },
    });
  }
}
