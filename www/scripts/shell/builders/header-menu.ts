import { html, safeUrl } from '@/lib/html';
import { asHtml, createNode, type Markup } from '@classic/shell/markup/fragments';
import type { MenuAction } from './menu-action';

/** The head of a right pane: a title, a line below it, and a row of buttons. */
export class HeaderMenu {
  sub_title: Markup = '\u00a0';
  /** The address of a picture. */
  icon = '';
  title_class = '';
  left_menu: MenuAction | false = false;
  node: HTMLElement | null = null;

  constructor(public title: Markup) {}

  Build(): HTMLElement {
    this.node = createNode(
      html`<div class="header-barre-menu-haute">
        <div class="menu-gauche">
          ${this.icon && html`<img class="pictos" src="${safeUrl(this.icon)}" alt="" />`}
          <div class="title ${this.title_class}">
            <div class="big-title" role="heading" aria-level="1">${asHtml(this.title)}</div>
            <div class="sub-title">${asHtml(this.sub_title)}</div>
          </div>
        </div>
      </div>`,
    );
    if (this.left_menu) {
      const actions = this.left_menu.Build();
      actions.classList.add('menu-droit');
      this.node.firstElementChild!.append(actions);
    }
    return this.node;
  }
}
