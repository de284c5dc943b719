import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { byId, toNode, type NodeOrSelector } from '@classic/shell/nodes';
import type { DialogPanel } from './dialog-panel';

/** Knows the open classic dialogs. Escape reaches them through the kit's layers, Enter where the focus is. */
export class QivDialogManager {
  readonly dialogOpened: Record<string, DialogPanel> = {};
  /** In the order in which they were asked for, those that still wait for their body too. */
  private readonly asked = new Map<string, DialogPanel>();

  /** Whether the dialog's id is free. */
  tryRegisterDialog({ id }: DialogPanel): boolean {
    return !this.asked.has(id);
  }

  /** Keeps the id from the moment of asking, so that a second press opens nothing. */
  reserve(dialog: DialogPanel): boolean {
    if (!this.tryRegisterDialog(dialog)) return false;
    this.asked.set(dialog.id, dialog);
    return true;
  }

  /** Whoever asks for something else while a dialog still loads means that. */
  dropLoading(id: string | null | undefined, path: string): void {
    for (const loading of this.asked.values()) {
      const isSame = loading.id === id && loading.path === path;
      if (isSame) loading.isWanted = true;
      else if (!this.getDialogWithId(loading.id) && loading.isClosable) loading.destroy();
    }
  }

  registerDialog(dialog: DialogPanel): void {
    this.asked.delete(dialog.id);
    this.asked.set(dialog.id, dialog);
    this.dialogOpened[dialog.id] = dialog;
  }

  unRegisterDialog(dialog: DialogPanel): void {
    if (this.asked.get(dialog.id) !== dialog) return;
    this.asked.delete(dialog.id);
    delete this.dialogOpened[dialog.id];
  }

  getDialogWithId(id: string): DialogPanel | undefined {
    return this.dialogOpened[id];
  }

  getLastDialog(): DialogPanel | null {
    return [...this.asked.values()].findLast(({ id }) => id in this.dialogOpened) ?? null;
  }

  findDialogAncestor(inside: NodeOrSelector): DialogPanel | false {
    const container = toNode(inside)?.closest('.dialogQIV');
    return (container && this.getDialogWithId(container.id.slice(0, -'_c'.length))) ?? false;
  }

  resizeActive(): void {
    this.getLastDialog()?.updateSizeAndPosition();
  }

  enterPressed(): void {
    if (!document.activeElement?.closest('textarea, .nosubmit')) this.getLastDialog()?.handleSubmit();
  }

  escapePressed(): void {
    this.getLastDialog()?.handleClose();
  }

  addListenerEvent(): void {
    hub.listen(ClassicEvents.ON_DISPLAYED_TREE, (anchor) => {
      const tree = byId(anchor);
      const dialog = tree && this.findDialogAncestor(tree);
      if (dialog) dialog.updateSizeAndPosition();
    });
    window.addEventListener('resize', () => {
      for (const dialog of Object.values(this.dialogOpened)) dialog.updateSizeAndPosition();
    });
  }
}

export const dialogManager = new QivDialogManager();
