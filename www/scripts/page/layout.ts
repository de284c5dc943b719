import { html } from '@/lib/html';
import { uiChannel } from '@/message-channels';
import { T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import type { Side } from './context';
import { Splitter } from './splitter';

export type UnitPosition = 'top' | 'left' | 'center' | 'bottom';

const LEFT = { min: 160, max: 600, width: 300 };
/** What it takes of a narrow window at first. */
const LEFT_SHARE = 0.34;
/** How wide the left pane grows by itself. */
const FITTING_LIMIT = 500;
const CHOSEN_WIDTH = 'classic-left-width';
/** What leads to a page: an entry of a menu, or of a tree in which one is chosen. Other controls in an entry don't. */
const PRESSED = '[aria-current], [aria-multiselectable="false"] [role="treeitem"], button, input';

/** The frame of a classic page: a band at the top and one at the bottom, and between them two panes. */
export class Layout {
  readonly node = createNode(html`<div id="layout-doc" class="classic-page"></div>`);
  readonly units: Record<UnitPosition, HTMLElement> = {
    top: createNode(html`<div class="classic-page__top" role="banner"></div>`),
    left: createNode(html`<div class="classic-page__left" role="complementary" tabindex="-1" hidden></div>`),
    center: createNode(html`<div class="classic-page__center" role="main" tabindex="0"></div>`),
    bottom: createNode(html`<div class="classic-page__bottom" role="contentinfo"></div>`),
  };
  private readonly splitter = new Splitter(this.units.left, {
    ...LEFT,
    width: Number(localStorage.getItem(CHOSEN_WIDTH)) || Math.min(LEFT.width, window.innerWidth * LEFT_SHARE),
    label: T('main_resize_left'),
    onResize: (width) => localStorage.setItem(CHOSEN_WIDTH, String(width)),
  });

  constructor(root: Element, markup: Record<UnitPosition, Markup>) {
    const { top, left, center, bottom } = this.units;
    this.node.append(top, left, this.splitter.node, this.createSwitch(), center, bottom);
    left.addEventListener('click', (event) => this.followEntry(event));
    uiChannel.on('page:left', () => this.showCenter());
    root.querySelector(':scope > .is-starting')?.remove();
    root.append(this.node);
    // As the front-end does when it has started, by when the page would jump.
    document.documentElement.toggleAttribute('dense', true);
    for (const position of ['top', 'left', 'center', 'bottom'] as const)
      this.fill(position, markup[position]);
  }

  fill(position: UnitPosition, markup: Markup): void {
    showFragment(this.units[position], asHtml(markup));
  }

  /** The element that holds one pane of each context. */
  holderOf(side: Side): HTMLElement {
    const unit = side === 'left' ? this.units.left : this.units.center;
    return (
      unit.querySelector(`#${side}_content`) ??
      unit.appendChild(createNode(html`<div id="${side}_content"></div>`))
    );
  }

  showLeft(visible: boolean): void {
    this.units.left.hidden = !visible;
    this.showCenter();
  }

  /** On a phone, what comes next shows in the other pane. */
  private showCenter(): void {
    this.node.scrollLeft = this.node.scrollWidth;
  }

  /** An entry of the left pane that is open already leads back to its page. */
  private followEntry({ target }: MouseEvent): void {
    const pressed = target instanceof Element && target.closest(PRESSED);
    if (!pressed) return;
    setTimeout(() => {
      if ([pressed.ariaCurrent, pressed.ariaSelected].includes('true')) this.showCenter();
    });
  }

  /** Widens the left pane to its content, unless the user has chosen a width. */
  fitLeft(): void {
    const { scrollWidth, clientWidth } = this.units.left;
    const { width } = this.splitter;
    if (scrollWidth <= clientWidth || width >= FITTING_LIMIT || localStorage.getItem(CHOSEN_WIDTH)) return;
    this.splitter.setWidth(Math.min(width + scrollWidth - clientWidth + 7, FITTING_LIMIT));
  }

  /** For phones, on which each pane has the screen. */
  private createSwitch(): HTMLElement {
    const button = createNode(
      html`<button type="button" class="classic-page__switch mdc-button">
        <i class="icon-bars" aria-hidden="true"></i>${T('main_side_menu')}
      </button>`,
    );
    button.addEventListener('click', () => {
      this.node.scrollLeft = this.node.scrollLeft > 0 ? 0 : this.node.scrollWidth;
    });
    return button;
  }
}
