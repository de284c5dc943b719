import { Consts, type TypeName } from '@/consts';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id, type Model } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { makePressable } from '@/ui/core/press';

/** A step of the way to what is shown. */
export interface NavLinkEntry {
  type: TypeName;
  id?: Id;
  name?: string;
  icon?: string;
  /** The key of a text before the name. */
  subtitle?: string;
  prefix?: string;
  index?: number;
  clickable?: boolean;
}

interface NavLinkOptions {
  clickable: boolean;
  /** The step's place in the path of the states; -1 for the way back to the classic page. */
  index: number;
}

/** The server's names may hold entities; tags in them are text like any other. */
const decodeEntities = (text: string) =>
  new DOMParser().parseFromString(text.replaceAll('<', '&lt;'), 'text/html').body.textContent;

export default class NavLink extends View<NavLinkOptions, Model<NavLinkEntry>> {
  tagName() {
    return 'span';
  }

  className() {
    return 'navlink';
  }

  events() {
    return { click: 'onClick' };
  }

  initialize() {
    this.model.set('name', decodeEntities(this.model.get('name') ?? ''));
  }

  template() {
    const { icon, subtitle, prefix, name } = this.model.attributes;
    return html`${icon && html`<i class="navlink-icon icon ${icon}"></i>`}
      ${subtitle && html`<span class="navlink-subtitle">${t(subtitle)}</span>`} ${prefix}
      <span class="navlink-name">${name}</span>`;
  }

  onRender() {
    this.el.title = this.model.get('name') ?? '';
    if (this.options.clickable) makePressable(this.el);
    else this.el.setAttribute('aria-current', 'page');
  }

  onClick(event: Event) {
    event.stopPropagation();
    const { clickable, index } = this.options;
    const { type, id } = this.model.attributes;
    if (!clickable) return;
    if (type === Consts.TYPE_SECTION || type === Consts.TYPE_SECTIONS_ALL) {
      const cfg = { anchor: `#section-${id}` };
      ventChannel.trigger(Events.STATES_NAVIGATE, { route: [Consts.TYPE_SECTIONS_ALL], cfg });
    } else if (index === -1) ventChannel.trigger(Events.STATES_GO_BACK_TO_KORVANE);
    else ventChannel.trigger(Events.STATES_GO_BACK, index, true);
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The user leaves what a classic page shows of the portal. */
    [Events.STATES_GO_BACK_TO_KORVANE](): void;
  }
}
