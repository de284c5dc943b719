import { openLayer } from '@/ui/core/layers';
import { Owner, ownerOf } from './owner';

/** The server's pages open some menus by the browser's own means. "Back" closes them, too. */
export function followPopovers(content: ParentNode): void {
  for (const menu of content.querySelectorAll<HTMLElement>('[popover=""], [popover="auto"]')) {
    const close = () => menu.hidePopover();
    let shown: Owner | undefined;
    // The browser tells of a menu that has closed only a moment later.
    menu.addEventListener('beforetoggle', ({ newState }) => {
      shown?.end();
      if (newState === 'closed') return;
      shown = new Owner(ownerOf(menu).signal);
      // At a press beside it the browser closes it, and knows the button that opens it.
      const onPressOutside = () => {};
      shown.onEnd(openLayer({ element: menu, isPopover: true, onEscape: close, onPressOutside }));
    });
  }
}
