import { Consts } from '@/consts';
import { html } from '@/lib/html';
import { View, type Model } from '@/lib/mvc';
import { isScreenFromBreakpoint } from '@/lib/screen';
import { mainChannel } from '@/message-channels';
import NavLink, { type NavLinkEntry } from './navlink.view';

interface NavLinksOptions {
  /** The steps, the outermost first. */
  navLinks: Model<NavLinkEntry>[];
  /** How many of them stand before those of the navigation's own path. */
  additionalNavLinksNb?: number;
}

/** The way to what is shown, as links that lead back. */
export default class NavLinksView extends View<NavLinksOptions> {
  className() {
    return 'breadcrumb-navlinks-container';
  }

  initialize() {
    for (const [index, link] of this.options.navLinks.entries()) {
      link.set({ index, clickable: this.isClickable(index) });
      this.addRegion(`navlink-${index}`, `#navlink-${index}`);
    }
  }

  template() {
    return html`${this.options.navLinks.map(
      (link, index) =>
        html`<span
          id="navlink-${index}"
          class="breadcrumb-navlink ${!link.get('clickable') && 'unclickable'}"
        ></span>`,
    )}`;
  }

  onRender() {
    const { navLinks, additionalNavLinksNb = 0 } = this.options;
    for (const [position, model] of navLinks.entries()) {
      const isWayOut = model.get('type') === Consts.TYPE_GO_BACK;
      const index = isWayOut ? -1 : position - additionalNavLinksNb;
      this.showChildView(
        `navlink-${position}`,
        new NavLink({ model, clickable: model.get('clickable') === true, index }),
      );
    }
  }

  /** A state that is on the page together with the next one has nothing to lead back to. */
  private isClickable(index: number): boolean {
    const type = this.options.navLinks[index]!.get('type');
    const next = this.options.navLinks[index + 1]?.get('type');
    if (type === Consts.TYPE_GO_BACK) return true;
    if (!next) return false;
    const graph = mainChannel.request('states:getRoutingDefinitionGraph');
    const child = graph[type]?.children?.find(({ name }) => name === next);
    const isInside = child?.displayPosition === Consts.STATES_LAYOUT_PARENT && child.replaceBreakpoint;
    return !isInside || !isScreenFromBreakpoint(isInside);
  }
}
