/*
 * Puts a given view into a menu or a dialog, opens it and ties the two lives together. The menu
 * and dialog classes each draw a frame with one region, and show the view in it when they are
 * rendered. The two open functions make the popup, register it with the DialogManager and open it;
 * popupProxy chooses between them and binds the view's events to the result.
 */
import { html } from '@/lib/html';
import type { AnyView } from '@/lib/mvc';
import { moveFocus } from '@/ui/core/menu-keys';
import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';
import MDCMenu, { type MDCMenuOptions } from '@/ui/mdc-menu/mdc-menu.view';
import Platform from '@/ui/zelk/plugins/Platform';

interface PopupView extends AnyView {
  getDialogTitle?(): string;
}

interface PopupOptions {
  /** What it closes with; "popup:close" closes it, too. */
  view: PopupView;
  menu: Omit<MDCMenuOptions, 'onlyContainer'> & { anchorElement: Element | JQuery };
  /**
   * The caller gives a function here, unlike in MDCDialogOptions, so openDialog calls it itself.
   */
  dialog?: Omit<MDCDialogOptions, 'closeIconClickAction'> & { closeIconClickAction?(): void };
  /** A menu at its anchor, or a dialog; else what suits the device. */
  behavior?: 'desktop' | 'mobile';
}

class PopupMenu extends MDCMenu<PopupOptions['menu'] & { view: AnyView; onlyContainer: true }> {
  regions() {
    return { view: '.mdc-menu__items' };
  }

  template() {
    return html`<div class="mdc-menu__items"></div>`;
  }

  onRender() {
    // The view has to be in place first, since the items counted in the next step come from it. If
    // it has none, the container is a plain group for assistive technology.
    this.showChildView('view', this.options.view);
    if (!this.getItems().length) this.getItemsContainer().role = 'group';
    // After the view, which may have keys of its own.
    this.listen('keydown', (event) => moveFocus(event as KeyboardEvent, this.getItems()));
  }

  /**
   * A jQuery collection must not be empty; its first element is the anchor.
   */
  protected anchor(): Element {
    const { anchorElement } = this.options;
    return anchorElement instanceof Element ? anchorElement : anchorElement[0]!;
  }
}

class PopupDialog extends MDCDialog<MDCDialogOptions & { view: PopupView }> {
  regions() {
    return { view: '.mdc-dialog__content' };
  }

  template() {
    return html`<h2 class="mdc-dialog__title">${this.options.view.getDialogTitle?.()}</h2>
      <div class="mdc-dialog__content"></div>`;
  }

  onRender() {
    this.showChildView('view', this.options.view);
  }
}

function openMenu({ menu: options, view }: PopupOptions): PopupMenu {
  const menu = new PopupMenu({ ...options, view, onlyContainer: true });
  const { CANCEL_EVENT, SELECTED_EVENT } = menu.strings;
  // The others who listen come first.
  menu.on(`${CANCEL_EVENT} ${SELECTED_EVENT}`, () => queueMicrotask(() => menu.destroy()));
  DialogManager().addDialog(menu);
  menu.setAnchorCorner(menu.Corner.BOTTOM_START);
  menu.show();
  return menu;
}

function openDialog({
  dialog: { closeIconClickAction: onClose, ...options } = {},
  view,
}: PopupOptions): PopupDialog {
  // The empty string stands in for the caller's function and is passed only if there is one. The
  // function itself is called by the click listener below.
  const dialog = new PopupDialog({ ...options, view, ...(onClose && { closeIconClickAction: '' }) });
  // Listening on the root element works for a close icon that is drawn later, and for a press on
  // something inside it.
  dialog.el.addEventListener('click', ({ target }) => {
    if ((target as Element).closest('.mdc-dialog__close-icon')) onClose?.();
  });
  DialogManager().addDialog(dialog);
  dialog.open();
  return dialog;
}

/** Shows a view above the page: beside an element or, on a phone, in a dialog. It is gone when it closes. */
export default function popupProxy(options: PopupOptions & { behavior: 'desktop' }): PopupMenu;
/**
 * A caller who asks for "desktop" gets the type PopupMenu from the signature above; all others
 * have to deal with both types.
 */
export default function popupProxy(options: PopupOptions): PopupMenu | PopupDialog;
export default function popupProxy(options: PopupOptions): PopupMenu | PopupDialog {
  // A behavior that is given wins over the device: "desktop" on a phone still opens a menu.
  const { behavior = Platform.is.mobile ? 'mobile' : 'desktop', view } = options;
  const popup = behavior === 'desktop' ? openMenu(options) : openDialog(options);
  // Closing works from the inside, too: a view that is destroyed, or triggers "popup:close", takes
  // its popup along.
  view.on('destroy popup:close', () => popup.destroy());
  return popup;
}
