import { t } from '@/lib/i18n';
import Dialog from '@/ui/Dialog/Dialog.view';
import TreeViewView, { type TickedSections, type TreeViewOptions } from './treeview.view';

interface TreeviewDialogOptions extends Pick<
  TreeViewOptions,
  'values' | 'customCounts' | 'count' | 'onLoadedCallback' | 'onNodeDeployCallback'
> {
  title?: string;
  confirmLabel?: string;
  /** Leaves the page shaded for the dialog that follows at once. */
  keepOverlay?: boolean;
  /** Gets the ticked sections when the user confirms. */
  onCheck?(ticked: TickedSections): void;
}

/** Lets the user tick sections of the whole tree. It opens when it is created. */
export default class TreeviewDialog {
  private readonly dialog: Dialog;

  constructor(options: TreeviewDialogOptions = {}) {
    const { title, confirmLabel, keepOverlay = false, onCheck, ...tree } = options;
    const childView = new TreeViewView({
      ...tree,
      // They say what a search, a capture or a rule covers, and nothing saves them.
      attributes: { 'data-no-input': '' },
      storeName: 'store:rubrique:getCollection',
      storeOptions: { parentId: 0 },
      multiple: true,
      i18nTitle: 'main:form.classification',
      root: { id: '0', name: t('main:sections.classification'), hasChildren: true },
      setValue: (ticked) => onCheck?.(ticked),
    });
    this.dialog = new Dialog({
      title,
      childView,
      confirmLabel,
      keepOverlay,
      maxWidth: '40%',
    });
  }

  close(): void {
    this.dialog.close();
  }
}
