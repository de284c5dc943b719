import { html, type Html } from '@/lib/html';
import { makePressable } from '@/ui/core/press';
import UIView from '@/ui/UIView/UIView.view';

export interface HeaderOptions {
  /** Without one, the section has no header. */
  title?: string;
  expandable?: boolean;
  /** Whether the section is open. */
  show?: boolean;
  iconType?: 'default' | 'angle';
  /** What a press on the title does, in place of opening the section. */
  onTitleClick?(event: MouseEvent): void;
  /** For the template. */
  data?: unknown;
  /** Replaces the header's markup; the icon and the title keep their classes. */
  headerTemplate?(options: HeaderOptions): Html;
}

const ICONS = {
  default: { always: [], closed: ['icon-plus'], opened: ['icon-minus'] },
  angle: {
    always: ['icon-angle-down', 'icon-animated'],
    closed: [],
    opened: ['icon-rotate-180-counterclock'],
  },
};

/** The title of a section. Triggers "open" with the new state. */
export default class SideToolbarChildrenHeaderView extends UIView<HeaderOptions> {
  className() {
    return 'o-item';
  }

  template() {
    const { headerTemplate, title, expandable } = this.options;
    if (headerTemplate) return headerTemplate(this.options);
    return html`<h3 class="o-item__section o-item__section--main">${title}</h3>
      ${expandable && html`<i class="sideToolbarSection_header_icon"></i>`}`;
  }

  onRender() {
    const { expandable, iconType = 'default', onTitleClick, show, title } = this.options;
    const heading = this.el.querySelector<HTMLElement>('.o-item__section--main');
    heading?.classList.toggle('clickable', Boolean(onTitleClick || expandable));
    heading?.addEventListener('click', (event) => (onTitleClick ? onTitleClick(event) : this.toggle()));
    if (heading && onTitleClick) makePressable(heading);

    const icon = this.icon();
    if (!icon || !expandable) return;
    icon.classList.add(...ICONS[iconType].always);
    icon.ariaLabel = title ?? null;
    icon.addEventListener('click', () => this.toggle());
    makePressable(icon);
    this.showState(Boolean(show));
  }

  toggle(): void {
    if (this.options.expandable) this.triggerMethod('open', !this.options.show);
  }

  /** Shows that the section is open or closed. */
  showState(open: boolean): void {
    const icon = this.icon();
    const { opened, closed } = ICONS[this.options.iconType ?? 'default'];
    this.options.show = open;
    if (!this.options.expandable) return;
    this.el.classList.toggle('sideToolbarSection_header--expandable--opened', open);
    icon?.classList.remove(...(open ? closed : opened));
    icon?.classList.add(...(open ? opened : closed));
    if (icon) icon.ariaExpanded = String(open);
  }

  private icon(): HTMLElement | null {
    return this.el.querySelector('.sideToolbarSection_header_icon');
  }
}
