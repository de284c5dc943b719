import { html, Html } from '@/lib/html';
import type { AnyView } from '@/lib/mvc';
import { showMarkup, type Markup } from '@/ui/core/markup';
import UIView from '@/ui/UIView/UIView.view';

export interface ExpandOptions {
  title: Markup;
  /** It is in the page from the start, also while the section is closed. */
  content?: Markup | AnyView;
  opened?: boolean;
  /** What scrolls around it: a section that opens comes into sight there. */
  parent?: unknown;
}

const isView = (content: Markup | AnyView): content is AnyView =>
  typeof content === 'object' && content !== null && !(content instanceof Html || content instanceof Element);

/** A section that opens under its title. Triggers "toggle" with whether it is open. */
export default class Expand extends UIView<ExpandOptions> {
  /** The glyphs while it is open and while it is closed. */
  declare openIconName: string;
  declare closeIconName: string;
  declare el: HTMLDetailsElement;

  preinitialize() {
    this.openIconName = 'angle-up';
    this.closeIconName = 'angle-down';
  }

  initialize() {
    let wasOpen = Boolean(this.options.opened);
    this.el.open = wasOpen;
    this.el.addEventListener('toggle', () => {
      // The browser also tells of a section that starts open.
      if (this.el.open === wasOpen) return;
      wasOpen = this.el.open;
      if (wasOpen && this.options.parent) this.el.scrollIntoView({ block: 'nearest' });
      this.triggerMethod('toggle', wasOpen);
    });
  }

  tagName() {
    return 'details';
  }

  className() {
    return 'expand';
  }

  regions() {
    return { content: '.expand__content' };
  }

  template() {
    return html`<summary class="expand__head">
        <span class="expand__title"></span>
        <i class="expand__open icon icon-${this.openIconName}"></i>
        <i class="expand__closed icon icon-${this.closeIconName}"></i>
      </summary>
      <div class="expand__content"></div>`;
  }

  onBeforeRender() {
    // Drawing again would destroy it.
    if (this.isRendered()) this.detachChildView('content');
  }

  onRender() {
    const { title, content } = this.options;
    showMarkup(this.el.querySelector('.expand__title')!, title);
    if (isView(content)) this.showChildView('content', content);
    else showMarkup(this.el.querySelector('.expand__content')!, content);
  }

  isOpen(): boolean {
    return this.el.open;
  }

  toggle(isOpen = !this.el.open): void {
    this.el.open = isOpen;
  }
}
