/*
 * Keeps a list of folder paths as one string and shows each path as a chip. The button loads the
 * folder tree, opens it in a dialog with the present paths and, on confirmation, replaces the
 * whole list with the tree's. Choosing and removing both go through choose, which reports the
 * change and then draws the chips again from the current value.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { chosenChips } from '@/ui/form/chosen-chips';
import NestedEditor from '@/ui/form/nested-editor';
import Dialog from '@/ui/Dialog/Dialog.view';

const loadFolderTree = lazy(() => import('@/corvex/components/treeview/views/treeviewSharepoint.view'));

/** The folders of a SharePoint server that documents are sent to: their paths, with commas between them. */
export default class SharepointFolders extends NestedEditor<string> {
  className() {
    return 'form-tree';
  }

  regions() {
    return { chosen: '.form-tree__chosen' };
  }

  events() {
    return { 'click .js-open': 'openTree' };
  }

  template() {
    return html`<div class="form-tree__chosen"></div>
      <button class="btn btn-raised js-open" type="button">
        <i class="icon icon-treeview" aria-hidden="true"></i>${t('korvane:rules.field-folders')}
      </button>`;
  }

  async openTree(): Promise<void> {
    const FolderTree = await this.whileAlive(loadFolderTree());
    const title = t('korvane:rules.choose-folders');
    const childView = new FolderTree({ docIds: [], selectedValues: this.paths(), title });
    const dialog = new Dialog({
      title,
      childView,
      confirmLabel: t('main:dialog.choose'),
      onConfirm: () => {
        this.choose(childView.getValue());
        dialog.close();
      },
    });
  }

  protected showValue(): void {
    // Drawing the chips again replaces the one that had the focus, so the focus is moved to the
    // button, which stays.
    const remove = (path: unknown) => {
      this.choose(this.paths().filter((other) => other !== path));
      this.el.querySelector<HTMLElement>('.js-open')!.focus();
    };
    const chosen = this.paths().map((path) => ({ id: path, name: path }));
    this.showChildView('chosen', chosenChips(chosen, remove));
  }

  private paths(): string[] {
    // No value and an empty string both give an empty list. The comma separates, so it can't be
    // part of a path.
    return (this.current ?? '').split(',').filter(Boolean);
  }

  private choose(paths: readonly string[]): void {
    this.change(paths.join(','));
    this.showValue();
  }
}
