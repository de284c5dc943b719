/*
 * Turns a template into a dialog and runs it from opening to destruction. Rendering wraps the
 * content in a container and a surface and adds missing parts; `open` then takes Escape, the focus
 * and the window's resizing, and `close` gives them back, waits for the motion and destroys the
 * view. The backdrop, the close icon and Escape go through `dismiss`, buttons with an action
 * through `abandon`, so a `DialogLife` stands between the user and `close`. What is held while
 * open hangs on one `AbortController`. A floating window has no scrim or focus trap, and can keep
 * its place and size in `localStorage`.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { AnyCollection, AnyModel, ViewOptions } from '@/lib/mvc';
import DialogLife from '@/ui/core/dialog-life';
import { wrapContent } from '@/ui/core/div';
import { makeDraggable, makeResizable, moveTo, type Place, type Size } from '@/ui/core/drag';
import { pressOnEnter } from '@/ui/core/enter';
import { borrowFocus, trapFocus } from '@/ui/core/focus';
import { openLayer } from '@/ui/core/layers';
import { shake } from '@/ui/core/shake';
import MDCComponent from '@/ui/mdc-base/component';
import { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';

export interface MDCDialogOptions {
  /** Takes all the room that there is. */
  isFullScreen?: boolean;
  /** Takes the whole page below its header bars. */
  isFullScreenPage?: boolean;
  /** A window that can be moved and resized, beside which the page stays usable. */
  floatingWindow?: boolean;
  /** The name under which a floating window is put back to where it stood. */
  storeWindowPosition?: string;
  /** Only an answer closes it. */
  persistent?: boolean;
  noBackdropDismiss?: boolean;
  noEscDismiss?: boolean;
  /** The action with which the close icon closes the dialog; '' leaves the icon to the caller. */
  closeIconClickAction?: string;
  /** Makes buttons that call the dialog's `cancel` and `accept`, unless the template has some. */
  createAcceptCancelActions?: boolean;
  /** A further button among these; `callback` names a method of the dialog. */
  customActionButton?: { label: string; callback: string } | false;
  initialFocusEl?: HTMLElement;
  focusTrapFactory?: typeof trapFocus;
}

/** What the event of a closed dialog tells. */
export type DialogClosing = CustomEvent<{ action?: string }>;

const STRINGS = {
  OPENING_EVENT: 'MDCDialog:opening',
  OPENED_EVENT: 'MDCDialog:opened',
  CLOSING_EVENT: 'MDCDialog:closing',
  CLOSED_EVENT: 'MDCDialog:closed',
  CLOSE_ACTION: 'close',
  ACTION_ATTRIBUTE: 'data-mdc-dialog-action',
  DEFAULT_BUTTON_SELECTOR: '.mdc-dialog__button--default',
  SCRIM_SELECTOR: '.mdc-dialog__scrim',
} as const;

/** How long it comes and goes, as its sheet has it. */
const DURATION = 220;
/**
 * In pixels: dragging a window to 400 by 10 leaves it at 400 by 300.
 */
const SMALLEST_WINDOW = { width: 260, height: 300 };
const CLOSE_ICON = '.mdc-dialog__close-icon';
/** The bars above which a full-screen page doesn't reach; each counts once. */
const PAGE_BARS = ['.home-header', '#layout_top', '.js-classic-breadcrumb'];

/**
 * A dialog, which `DialogManager` shows and `open` opens. Its template writes a title (`mdc-dialog__title`), what it is
 * about (`mdc-dialog__content`) and buttons (`mdc-dialog__actions`); a button with `data-mdc-dialog-action` closes it
 * with that action. A closed dialog is gone.
 */
export default class MDCDialog<
  O extends MDCDialogOptions = MDCDialogOptions,
  M = AnyModel,
  C = AnyCollection,
> extends MDCComponent<O, M, C> {
  /**
   * These fields are declared without being emitted, so that no field initialiser resets to
   * undefined what `preinitialize` has put on the instance.
   */
  declare readonly isFullScreen: boolean;
  declare readonly isFullScreenPage: boolean;
  declare private opened: boolean;
  declare private escapeKeyAction: string;
  declare private scrimClickAction: string;
  declare private closeIcon?: ZELKBtn;
  declare private listening?: AbortController;
  declare protected life?: DialogLife;
  declare private timer?: ReturnType<typeof setTimeout>;

  /**
   * A full-screen page counts as full screen too: `isFullScreenPage` alone sets both flags.
   */
  preinitialize(options?: O & ViewOptions<M, C>) {
    const isFullScreenPage = Boolean(options?.isFullScreenPage);
    Object.assign(this, {
      isFullScreenPage,
      isFullScreen: isFullScreenPage || Boolean(options?.isFullScreen),
      opened: false,
      escapeKeyAction: STRINGS.CLOSE_ACTION,
      scrimClickAction: STRINGS.CLOSE_ACTION,
    });
  }

  tagName() {
    return 'aside';
  }

  get strings(): typeof STRINGS {
    return STRINGS;
  }

  /**
   * Can run again when the view renders anew, so its steps look for what is there before they add:
   * the scrim, the buttons, the close icon and the resize handles come once, and a role from the
   * template stays.
   */
  normalizeUiTemplate() {
    const { el } = this;
    const { floatingWindow } = this.options;
    el.classList.add('mdc-dialog');
    el.classList.toggle('mdc-dialog--floating', Boolean(floatingWindow));
    el.role ??= 'dialog';
    // Lets a script focus the element without making it a tab stop; `firstFocus` falls back on it.
    el.tabIndex = -1;
    const container = wrapContent(el, 'mdc-dialog__container');
    const surface = wrapContent(container, 'mdc-dialog__surface');
    this.prepareTitle(surface);
    this.prepareActions(surface);
    if (floatingWindow) this.float(container, surface);
    else {
      el.classList.add('fullscreen');
      el.setAttribute('aria-modal', 'true');
      if (!el.querySelector(`:scope > ${STRINGS.SCRIM_SELECTOR}`)) {
        el.insertAdjacentHTML('beforeend', '<div class="mdc-dialog__scrim"></div>');
      }
    }
  }

  initialSyncWithDOM() {
    this.el.classList.toggle('mdc-dialog--full-screen', this.isFullScreen);
    if (this.isFullScreenPage) this.fitBelowBars();
    this.el.addEventListener('click', (event) => this.press(event));
    this.el.addEventListener('keydown', (event) => this.pressKey(event));
    this.listen('autofocus', () => this.focus());
    // Not a method: subclasses have their own.
    this.on('before:destroy', () => {
      clearTimeout(this.timer);
      this.listening?.abort();
      this.closeIcon?.destroy();
    });
  }

  isOpen(): boolean {
    return this.opened;
  }

  /**
   * Does nothing on an open or destroyed dialog. The window is put in its place before the focus
   * moves, and `before-show` comes when Escape and the focus are already held.
   */
  open(): void {
    if (this.opened || this.isDestroyed()) return;
    this.opened = true;
    this.el.classList.add('mdc-dialog--open');
    if (this.options.floatingWindow) this.restoreWindow();
    this.holdAttention();
    this.notify('before-show', STRINGS.OPENING_EVENT);
    this.timer = setTimeout(() => this.notify('show', STRINGS.OPENED_EVENT), DURATION);
  }

  /**
   * Does nothing unless open, so a second press during the motion causes no second closing. The
   * action goes into the events as `{ action: 'close' }`; without one the detail is `{}`.
   */
  close(action = ''): void {
    if (!this.opened) return;
    this.opened = false;
    // Closing 100 ms after opening cancels the pending `show`: the opened event never comes, and
    // `hide` follows at 320 ms.
    clearTimeout(this.timer);
    this.el.classList.remove('mdc-dialog--open');
    // Before the events, so that their handlers find the focus and Escape given back and can move
    // the focus on.
    this.listening?.abort();
    const detail = action ? { action } : {};
    this.notify('before-hide', STRINGS.CLOSING_EVENT, detail);
    // Destroying comes after `hide`, whose handlers may still need the view; the manager takes the
    // wrapper away on `destroy`.
    this.timer = setTimeout(() => {
      this.notify('hide', STRINGS.CLOSED_EVENT, detail);
      this.destroy();
    }, DURATION);
  }

  /** What the standard buttons call, beside closing: the dialogs that have them say what it means. */
  accept(): unknown {
    return undefined;
  }

  cancel(): unknown {
    return undefined;
  }

  /** Refuses to close. */
  shake(): void {
    if (this.options.floatingWindow) return;
    this.focus();
    shake(this.getContainerElement()[0]!);
  }

  /** Takes the focus, unless it is inside already. */
  focus(): void {
    const { activeElement } = document;
    // Focus on the dialog's own element doesn't count as inside: it moves on to the first field
    // that asks for it.
    if (activeElement !== this.el && this.el.contains(activeElement)) return;
    this.firstFocus().focus({ preventScroll: true });
  }

  /** Fits it to a window that has changed. */
  layout(): void {
    if (this.isFullScreenPage) this.fitBelowBars();
    if (!this.options.floatingWindow) return;
    const container = this.getContainerElement()[0]!;
    moveTo(container, container.getBoundingClientRect());
  }

  getEscapeKeyAction(): string {
    return this.escapeKeyAction;
  }

  /**
   * With an empty string Escape doesn't close the dialog, and it shakes only if `persistent` or
   * `noEscDismiss` is set.
   */
  setEscapeKeyAction(action: string): void {
    this.escapeKeyAction = action;
  }

  getScrimClickAction(): string {
    return this.scrimClickAction;
  }

  setScrimClickAction(action: string): void {
    this.scrimClickAction = action;
  }

  getAutoStackButtons(): boolean {
    return !this.el.classList.contains('mdc-dialog--one-line');
  }

  /** Whether buttons that don't fit side by side go below each other. */
  setAutoStackButtons(stack: boolean): void {
    this.el.classList.toggle('mdc-dialog--one-line', !stack);
  }

  getContainerElement(): JQuery {
    return this.$('.mdc-dialog__container');
  }

  getContentElement(): JQuery {
    return this.$('.mdc-dialog__content');
  }

  /**
   * Looked up anew at each call; the dialog's own element is the last resort, so there is always
   * something to focus.
   */
  private firstFocus(): HTMLElement {
    return (
      this.options.initialFocusEl ??
      this.el.querySelector<HTMLElement>('[autofocus], [data-autofocus]') ??
      this.el
    );
  }

  private holdAttention(): void {
    this.listening = new AbortController();
    const { signal } = this.listening;
    // No slip of the hand: it closes what a press beside it doesn't.
    const life = (this.life = new DialogLife(this.el, () => this.dismiss(STRINGS.CLOSE_ACTION)));
    signal.addEventListener('abort', () => life.end());
    // `openLayer` runs now and returns the function that takes the layer away, which is what
    // listens for the abort; `takeFocus` below works alike.
    signal.addEventListener('abort', openLayer({ onEscape: () => this.pressEscape() }));
    signal.addEventListener('abort', this.takeFocus());
    window.addEventListener('resize', () => this.layout(), { signal });
    window.addEventListener('orientationchange', () => this.layout(), { signal });
  }

  /**
   * Returns what gives the focus back. The trap gets a function rather than an element, so the
   * first focus can be looked up when it is needed, after later renders too.
   */
  private takeFocus(): () => void {
    const { floatingWindow, focusTrapFactory = trapFocus } = this.options;
    if (floatingWindow) return borrowFocus(this.el, this.firstFocus());
    const trap = focusTrapFactory(this.el, () => this.firstFocus());
    trap.activate();
    return () => trap.deactivate();
  }

  /**
   * Calls `triggerMethod` first, then `emit`. Both get their own copy, so a handler that alters
   * the detail of one changes nothing in the other.
   */
  private notify(state: string, event: string, detail: object = {}): void {
    this.triggerMethod(state, { ...detail });
    this.emit(event, { ...detail });
  }

  /**
   * One listener for three kinds of target, tried in order: the scrim, the close icon, then the
   * closest element with an action. An empty action closes nothing, which lets the custom button
   * run its callback and stay open.
   */
  private press(event: MouseEvent): void {
    const target = event.target as Element;
    const { closeIconClickAction = STRINGS.CLOSE_ACTION, persistent, noBackdropDismiss } = this.options;
    if (target.matches(STRINGS.SCRIM_SELECTOR)) {
      if (persistent || noBackdropDismiss) this.shake();
      else if (this.scrimClickAction) void this.dismiss(this.scrimClickAction);
    } else if (target.closest(CLOSE_ICON)) {
      if (closeIconClickAction) void this.dismiss(closeIconClickAction);
    } else {
      const action = target.closest(`[${STRINGS.ACTION_ATTRIBUTE}]`)?.getAttribute(STRINGS.ACTION_ATTRIBUTE);
      if (action) this.life?.abandon(() => this.close(action));
    }
  }

  private pressEscape(): void {
    const { persistent, noEscDismiss } = this.options;
    if (persistent || noEscDismiss) this.shake();
    else if (this.escapeKeyAction) void this.dismiss(this.escapeKeyAction);
  }

  /**
   * Hands the closing over as a callback, so that `DialogLife` decides on it, at once or through a
   * promise. Before the first opening there is no life, and the answer is true.
   */
  private dismiss(action: string): boolean | Promise<boolean> {
    return this.life?.dismiss(() => this.close(action)) ?? true;
  }

  private pressKey(event: KeyboardEvent): void {
    const target = event.target as HTMLElement;
    const button = target.matches(CLOSE_ICON)
      ? target
      : this.el.querySelector<HTMLElement>(STRINGS.DEFAULT_BUTTON_SELECTOR);
    pressOnEnter(event, target === button ? target : this.el, button);
  }

  /** Names the dialog by its title, which gets the close icon. */
  private prepareTitle(surface: HTMLElement): void {
    const titles = surface.querySelectorAll<HTMLElement>('.mdc-dialog__title');
    if (titles[0]) {
      titles[0].id ||= `${this.cid}-title`;
      this.el.setAttribute('aria-labelledby', titles[0].id);
    }
    const icons = surface.querySelectorAll<HTMLElement>(CLOSE_ICON);
    for (const icon of icons) icon.tabIndex = 0;
    // An icon from the template or an earlier render is kept, and with no title or several there
    // is no one place for a new one.
    if (icons.length || titles.length !== 1) return;
    this.closeIcon?.destroy();
    this.closeIcon = new ZELKBtn({
      className: CLOSE_ICON.slice(1),
      attributes: { 'aria-label': t('main:dialog.close') },
      icon: 'close',
      size: 'sm',
      round: true,
      flat: true,
    });
    titles[0]!.append(this.closeIcon.render().el);
  }

  private prepareActions(surface: HTMLElement): void {
    const { createAcceptCancelActions, customActionButton: custom } = this.options;
    if (!createAcceptCancelActions || surface.querySelector('.mdc-dialog__actions')) return;
    // The three differ in how they close: the custom one has an empty action and stays open,
    // cancel calls `cancel` and closes with `close`, and confirm has no action, so `accept`
    // decides.
    const actions = html`<div class="mdc-dialog__actions">
      ${
        custom &&
        html`<button
          class="mdc-dialog__button"
          data-mdc-dialog-action=""
          mdc-button
          on-click="${custom.callback}"
        >
          ${custom.label}
        </button>`
      }
      <button class="mdc-dialog__button" data-mdc-dialog-action="close" mdc-button on-click="cancel">
        ${t('main:dialog.cancel')}
      </button>
      <button class="mdc-dialog__button mdc-dialog__button--default" mdc-button on-click="accept">
        ${t('main:dialog.confirm')}
      </button>
    </div>`;
    surface.insertAdjacentHTML('beforeend', actions.text);
  }

  private fitBelowBars(): void {
    // A bar that isn't in the page counts 0: heights of 56 and 24 with the third missing give a
    // top of 80px and a height of calc(100% - 80px).
    const height = PAGE_BARS.reduce(
      (sum, bar) => sum + (document.querySelector<HTMLElement>(bar)?.offsetHeight ?? 0),
      0,
    );
    Object.assign(this.el.style, { height: `calc(100% - ${height}px)`, top: `${height}px`, zIndex: '6000' });
  }

  private float(container: HTMLElement, surface: HTMLElement): void {
    // Handles from an earlier pass mean that dragging and resizing are set up already.
    if (surface.querySelector(':scope > .resize-handle')) return;
    const handle = surface.querySelector<HTMLElement>('.mdc-dialog__title') ?? surface;
    makeDraggable(container, handle, (place) => this.remember('position', place));
    makeResizable(surface, (size) => this.remember('size', size), SMALLEST_WINDOW);
  }

  private restoreWindow(): void {
    const container = this.getContainerElement()[0]!;
    // Size before place, so that the move deals with the window as large as it will be. The size
    // goes on the surface, the container's first child, since that is what `makeResizable` was
    // given.
    const size = this.recall<Size>('size');
    if (size) {
      const { style } = container.firstElementChild as HTMLElement;
      style.width = `${size.width}px`;
      style.height = `${size.height}px`;
    }
    moveTo(container, this.recall<Place>('position') ?? container.getBoundingClientRect());
  }

  /**
   * A name of `list` gives the keys `list.position` and `list.size`; without a name nothing is
   * written.
   */
  private remember(what: 'position' | 'size', value: Place | Size): void {
    const { storeWindowPosition } = this.options;
    if (!storeWindowPosition) return;
    try {
      localStorage.setItem(`${storeWindowPosition}.${what}`, JSON.stringify(value));
    } catch {
      // A full or forbidden storage only forgets the window's place.
    }
  }

  private recall<T extends Place | Size>(what: 'position' | 'size'): T | undefined {
    const { storeWindowPosition } = this.options;
    if (!storeWindowPosition) return undefined;
    try {
      const value = JSON.parse(localStorage.getItem(`${storeWindowPosition}.${what}`) ?? 'null') as T | null;
      // Numbers such as `{"left":40,"top":30}` pass, while `{"left":"40"}` doesn't, as
      // `Number.isFinite` converts nothing. A missing key reads as null and gives undefined, as
      // broken JSON does.
      return value && Object.values(value).every(Number.isFinite) ? value : undefined;
    } catch {
      return undefined;
    }
  }
}
