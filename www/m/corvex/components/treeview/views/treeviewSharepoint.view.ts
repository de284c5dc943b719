import App from '@/app';
import { Events } from '@/events';
import { loadQivClassic } from '@/lib/classic';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { ask } from '@/lib/server';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { ventChannel } from '@/message-channels';
import Chip from '@/ui/Chip/Chip.view';
import ChipList from '@/ui/Chip/ChipList.view';
import type Dialog from '@/ui/Dialog/Dialog.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import Tree, { type TreeNode } from '@/ui/Tree/Tree.view';
import { notePlace } from '@/ui/core/refusals';

interface SharepointOptions {
  docIds: Id | readonly Id[];
  /** "pushFilesAction" exports the documents when the user confirms. */
  onSubmitAction?: string;
  /** The language in which they are exported. */
  lang?: string;
  /** The paths of the folders that are chosen at the start. */
  selectedValues?: readonly string[];
  title?: string;
}

interface Folder {
  /** Its path on the server. */
  ServerRelativeUrl: string;
  Name: string;
  ItemCount: number;
}

/** Time enough to follow the export by the message's button, while the page draws its lists anew. */
const MESSAGE_TIME = 8000;

const nameOf = (path: string) => path.split('/').at(-1)!;

/** Lets the user choose folders of a SharePoint server, and sends documents there. */
export default class SharepointTreeview extends View<SharepointOptions> {
  declare parentDialog?: Dialog;
  /** The chosen paths, by the names of the folders. */
  declare private ids: string[];

  preinitialize({ selectedValues }: SharepointOptions) {
    this.ids = [...(selectedValues ?? [])];
  }

  className() {
    return 'section-tree section-tree--folders';
  }

  regions() {
    return { tree: '.js-tree', chosen: '.js-chosen' };
  }

  template() {
    return html`<div class="js-tree"></div>
      <div>
        <h3 class="text-subtitle2">${t('main:sharepoint_selected_directories')}</h3>
        <div class="js-chosen"></div>
      </div>`;
  }

  onRender() {
    const tree = new Tree({
      load: (parent) => this.loadFolders(parent),
      values: this.getNames(),
      multiple: true,
      label: this.options.title,
    });
    tree.on('check', (names: Record<string, string>) => this.setSelectedValues(Object.keys(names)));
    this.showChildView('tree', tree);
    this.setSelectedValues(this.ids);
  }

  getValue(): string[] {
    return this.ids;
  }

  onSubmit(): void {
    if (this.options.onSubmitAction === 'pushFilesAction') this.pushFilesAction();
  }

  /** Asks the platform to send the documents; it does so in the background. */
  pushFilesAction(): void {
    const { docIds, lang = 'default' } = this.options;
    // A classic page draws its lists anew on success: its dialog waits for the answer.
    const waits = this.ids.length > 0 && App.isInKORVANEContext();
    if (this.ids.length === 0) SnackBarModule().open(t('main:sharepoint-no-folder'));
    else {
      const tell = notePlace();
      const data = { f_docs: [docIds].flat().join(','), ids: this.ids.join(','), lang };
      ask(getQivRestUrl('/sharepoint/pushFiles'), { data, isUnread: true }).then(
        () => {
          this.tellExport();
          if (!waits) return;
          this.parentDialog?.close();
          ventChannel.trigger(Events.VIEW_SUCCESS);
        },
        (failure: unknown) => {
          this.trigger('errors');
          tell(failure, t('main:sharepoint_ERROR'));
        },
      );
    }
    if (waits) this.parentDialog?.setWaiting(true);
    else this.parentDialog?.close();
  }

  /** Opens the window in which the user can follow the export. */
  async launchExport(): Promise<void> {
    (await loadQivClassic()).qWindow();
  }

  setSelectedValues(paths: readonly string[]): void {
    this.ids = paths.toSorted((one, other) =>
      nameOf(one).toLowerCase().localeCompare(nameOf(other).toLowerCase()),
    );
    const chips = this.ids.map(
      (path) =>
        new Chip({
          dense: true,
          label: nameOf(path),
          tooltip: path,
          onRequestDelete: () => this.remove(path),
        }),
    );
    this.showChildView('chosen', new ChipList({ children: chips }));
  }

  private remove(path: string): void {
    this.setSelectedValues(this.ids.filter((id) => id !== path));
    (this.getChildView('tree') as Tree).setValues(this.getNames());
  }

  private getNames(): Record<string, string> {
    return Object.fromEntries(this.ids.map((path) => [path, nameOf(path)]));
  }

  private async loadFolders(parent?: TreeNode): Promise<TreeNode[]> {
    const data = parent && { ServerRelativeUrl: parent.id };
    const { value } = await ask<{ value: Folder[] }>(getQivRestUrl('/sharepoint/getFolders'), { data });
    return value.map(({ ServerRelativeUrl: id, Name: name, ItemCount }) => ({
      id,
      name,
      hasChildren: ItemCount > 0,
    }));
  }

  private tellExport(): void {
    SnackBarModule().open(t('main:sharepoint_SUCCESS'), t('main:sharepoint_TASK'), {
      type: 'success',
      duration: MESSAGE_TIME,
      onClickAction: () => void this.launchExport().catch(console.error),
    });
  }
}
