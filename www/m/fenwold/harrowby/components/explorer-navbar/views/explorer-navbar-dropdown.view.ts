import App from '@/app';
import type { TypeName } from '@/consts';
import { Events } from '@/events';
import { html, safeUrl } from '@/lib/html';
import { View, type AnyModel, type ViewOptions } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

export interface TabOptions {
  /** The segment of the address by which the tab is known. */
  type: string;
  icon?: string;
  label?: string;
  /** Names a tab that shows its icon alone. */
  title?: string;
  /** Whether the tab has a panel. */
  toggleable?: boolean;
}

const TURNED = 'icon-rotate-180-counterclock';

/** A tab of the bar: it leads to its page, and opens a panel while the pointer is on it. */
export default class ExplorerNavbarDropdownView extends View<TabOptions, AnyModel | undefined> {
  constructor(options: TabOptions & ViewOptions<AnyModel | undefined>) {
    super({ toggleable: true, ...options });
  }

  tagName() {
    return 'button';
  }

  className() {
    return 'navbar-tab';
  }

  attributes() {
    const { title, toggleable } = this.options;
    return {
      type: 'button',
      'aria-label': title,
      title,
      'aria-expanded': toggleable ? 'false' : undefined,
    };
  }

  events() {
    return { click: 'onClickTab', mouseenter: 'onPointerEnter' };
  }

  modelEvents() {
    return { 'change:name change:avatarCropPath': 'render' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, () => this.updateSelected());
    this.listenTo(ventChannel, Events.TOGGLE_NAVBAR_DROPDOWN, (type?: string, state?: boolean) => {
      const isTurned = type === this.options.type && (state ?? !this.isOpen());
      this.el.querySelector('.icon-angle-down')?.classList.toggle(TURNED, isTurned);
    });
  }

  template() {
    const { icon, toggleable } = this.options;
    const label = (this.model?.get('name') as string | undefined) || this.options.label;
    const picture = this.model?.get('avatarCropPath') as string | undefined;
    return html`${
      picture
        ? html`<img class="navbar-tab__picture" src="${safeUrl(picture)}" alt="" />`
        : icon && html`<i class="icon ${icon}"></i>`
    }
    ${label && html`<span class="navbar-tab__label">${label}</span>`}
    ${toggleable && html`<i class="icon icon-angle-down icon-animated"></i>`}`;
  }

  onRender() {
    this.updateSelected();
  }

  /** Marks the tab while the user is on one of its pages. */
  updateSelected(): void {}

  setSelected(isSelected: boolean): void {
    this.el.classList.toggle('navbar-dropdown-menu-selected', isSelected);
  }

  /** The page that a click leads to. */
  protected getTarget(): TypeName | undefined {
    return undefined;
  }

  onClickTab(): void {
    const { type, toggleable } = this.options;
    const target = this.getTarget();
    if (toggleable && App.isMobile()) {
      ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN, type);
    } else if (target) {
      ventChannel.trigger(Events.STATES_NAVIGATE, { route: [target] });
      if (toggleable) ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN);
    } else if (toggleable && !this.isOpen()) {
      // The pointer has opened it already; the keyboard hasn't.
      ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN, type, true);
    }
  }

  onPointerEnter(): void {
    const { type, toggleable } = this.options;
    if (toggleable && !App.isMobile()) ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN, type, true);
  }

  private isOpen(): boolean {
    return this.el.querySelector(`.${TURNED}`) !== null;
  }
}
