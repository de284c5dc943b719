import { Region, type AnyView } from '@/lib/mvc';
import { lockScroll } from '@/ui/core/scroll-lock';

/** The dialogs that are held, with what takes each one's place away. */
const held = new Map<AnyView, () => void>();

const manager = {
  /** Puts a dialog at the end of the page, above all others; its caller then opens it. */
  addDialog(dialog: AnyView): void {
    if (held.has(dialog)) return;
    const place = document.createElement('div');
    place.id = `dialog-wrapper-${dialog.cid}`;
    document.body.append(place);
    const region = new Region({ el: place });
    const unlock = lockScroll();
    held.set(dialog, () => {
      region.destroy();
      place.remove();
      unlock();
    });
    dialog.on('destroy', () => manager.removeDialog(dialog));
    region.show(dialog);
  },

  /** Takes a dialog away at once, open or not. */
  removeDialog(dialog: AnyView): void {
    const remove = held.get(dialog);
    held.delete(dialog);
    remove?.();
  },
};

/** The one manager of the page's Material dialogs. */
export default function DialogManager(): typeof manager {
  return manager;
}
