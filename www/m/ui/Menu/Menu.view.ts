import { html } from '@/lib/html';
import type { AnyView } from '@/lib/mvc';
import { uiChannel } from '@/message-channels';
import { div } from '@/ui/core/div';
import { trapFocus } from '@/ui/core/focus';
import InputGuard from '@/ui/core/input-guard';
import { openLayer } from '@/ui/core/layers';
import { moveFocus } from '@/ui/core/menu-keys';
import { place } from '@/ui/core/place';
import { lockScroll } from '@/ui/core/scroll-lock';
import { WidgetState } from '@/ui/core/widget-state';
import UIView from '@/ui/UIView/UIView.view';
import Platform from '@/ui/zelk/plugins/Platform';

export interface MenuOptions {
  content?: AnyView | AnyView[] | null;
  /** The element beside which it opens. */
  referenceElement?: HTMLElement | JQuery | null;
  /** Covers the reference element instead of starting at its edge. */
  overlapReferenceElement?: boolean;
  /** Extends to the right from the reference's left edge, or to the left from its right edge. */
  positionX?: 'after' | 'before';
  positionY?: 'below' | 'above';
  /** A CSS width, or "fill" for the reference's own. */
  width?: string;
  /** The user fills something in there: the browser's "back" closes the menu alone, as it does on a phone. */
  takesInput?: boolean;
}

interface MenuState extends MenuOptions {
  opened: boolean;
}

const ITEMS = '.listItem, .mat-list-item, .mdc-list-item, .zelk-item';
const NO_SCROLL = 'cdk-overlay-body-no-scroll';
const FIRST = '[autofocus], [data-autofocus], input, select, textarea';

/** Where menus lie. It goes to the page's end, above what is open there, unless a menu is still open in it. */
function menuLayer(): HTMLElement {
  const layers = document.querySelectorAll<HTMLElement>('body > .cdk-overlay-container');
  let layer = [...layers].find((found) => !found.hasChildNodes() || !found.nextElementSibling);
  if (layer && !layer.nextElementSibling) return layer;
  layer ??= div('cdk-overlay-container');
  document.body.append(layer);
  return layer;
}

/**
 * Any view in a pane beside an element, until the user turns to something else. Triggers "opened", "closed" and its
 * state's changes.
 */
export default class Menu extends UIView<MenuOptions, MenuState> {
  declare componentModel: WidgetState<MenuState>;
  /** What is in the menu now. */
  declare private views: AnyView[];
  declare private release: (() => void)[];

  preinitialize(options: MenuOptions) {
    this.views = [options.content ?? []].flat();
    this.componentModel = new WidgetState<MenuState>({ ...options, opened: false });
    this.release = [];
  }

  defaultOptions(): MenuOptions {
    return {
      content: null,
      overlapReferenceElement: true,
      positionX: 'after',
      positionY: 'below',
      referenceElement: null,
      width: '300px',
    };
  }

  className() {
    return 'menu';
  }

  attributes() {
    return { tabindex: '-1' };
  }

  template() {
    return html`<div class="menu_content"></div>`;
  }

  initialize() {
    this.listenTo(this.componentModel, 'all', this.trigger);
    this.listenTo(this.componentModel, 'change:opened', (_state: unknown, opened: boolean) => {
      if (opened) this.open();
      else this.close();
    });
    if (!this.coversPage()) this.listenTo(uiChannel, 'page:back', this.closeMenu);
    this.el.addEventListener('keydown', (event) => moveFocus(event, this.getItems()));
  }

  onBeforeRender() {
    if (!this.isRendered()) return;
    this.closeMenu();
    // Drawing again would destroy them.
    for (const view of this.views) this.detachChildView(`${this.cid}-${view.cid}`);
  }

  onRender() {
    const { positionX, positionY } = this.componentModel.values;
    for (const view of this.views) this.showChildViewInContainer(this.$('.menu_content'), view);
    for (const position of ['before', 'after', 'above', 'below']) {
      this.el.classList.toggle(`menu--${position}`, position === positionX || position === positionY);
    }
  }

  onBeforeDestroy() {
    this.closeMenu();
  }

  openMenu(): void {
    this.set('opened', true);
  }

  closeMenu(): void {
    this.set('opened', false);
  }

  toggleMenu(): void {
    this.set('opened', !this.get('opened'));
  }

  addChild(view: AnyView): void {
    this.views.push(view);
    if (this.isRendered()) this.showChildViewInContainer(this.$('.menu_content'), view);
  }

  private coversPage(): boolean {
    return this.get('takesInput') === true || Platform.is.mobile === true;
  }

  private getItems(): HTMLElement[] {
    return [...this.el.querySelectorAll<HTMLElement>(ITEMS)];
  }

  private open(): void {
    const { el } = this;
    const backdrop = div(
      'cdk-overlay-backdrop cdk-overlay-transparent-backdrop cdk-overlay-backdrop-showing',
    );
    const pane = div('cdk-overlay-pane');
    backdrop.addEventListener('click', () => void InputGuard.leave(pane, () => this.closeMenu()));
    menuLayer().append(backdrop, pane);
    const home = document.createComment('menu');
    el.before(home);
    pane.append(el);
    document.body.classList.add(NO_SCROLL);
    el.classList.add('menu--opening');
    const timer = setTimeout(() => el.classList.replace('menu--opening', 'menu--opened'), 1);

    const items = this.getItems();
    el.role = items.length ? 'menu' : 'dialog';
    for (const item of items) item.role = 'menuitem';
    const trap = trapFocus(el, () => el.querySelector<HTMLElement>(FIRST) ?? items[0] ?? el);
    this.release = [
      openLayer({ element: pane, onEscape: () => this.closeMenu(), coversPage: this.coversPage() }),
      lockScroll(),
      this.place(pane),
      () => {
        clearTimeout(timer);
        el.classList.remove('menu--opening', 'menu--opened');
        // Before the pane goes, which would take the element's listeners with it.
        home.replaceWith(el);
        trap.deactivate();
        pane.remove();
        backdrop.remove();
        const others = document.querySelector('.cdk-overlay-transparent-backdrop');
        document.body.classList.toggle(NO_SCROLL, others !== null);
      },
    ];
    trap.activate();
    this.triggerMethod('opened', this.componentModel);
  }

  private close(): void {
    for (const release of this.release) release();
    this.release = [];
    this.triggerMethod('closed', this.componentModel);
  }

  private place(pane: HTMLElement): () => void {
    const { overlapReferenceElement, positionX, positionY, referenceElement, width } =
      this.componentModel.values;
    const reference = referenceElement instanceof HTMLElement ? referenceElement : referenceElement![0]!;
    pane.style.width = width === 'fill' ? `${reference.clientWidth}px` : width!;
    return place(pane, reference, {
      placement: `${positionY === 'above' ? 'top' : 'bottom'}-${positionX === 'before' ? 'end' : 'start'}`,
      distance: 0,
      cover: overlapReferenceElement,
    });
  }
}
