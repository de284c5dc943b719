/*
 * Draws the way to the current page, a menu of pages visited before, and a switch to edit mode for
 * administrators. Path, history and routing graph are requested from the main channel on every
 * refresh, which runs at rendering and after the two navigation events. Each refresh builds the
 * entries first, because the links view, the count of added links and the label all read what that
 * step stored. Clicks on links are handled by the links themselves; the history menu navigates
 * from here.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { createActionsBtnMenu, type MenuHandle } from '@/corvex/helpers/actions/menus';
import type Group from '@/corvex/models/group.model';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Model, View } from '@/lib/mvc';
import type { ContextEntry } from '@/lib/navigation/context';
import { mainChannel, ventChannel } from '@/message-channels';
import EditModeSwitchView from './editmode-switch.view';
import type { NavLinkEntry } from './navlink.view';
import NavLinksView from './navlinks.view';

export interface BreadcrumbOptions {
  /** The page stands in a frame, which shows the way and nothing else. */
  iframeMode?: boolean;
  /** False leaves out the menu of the pages that the user comes from. */
  displayHistory?: boolean;
}

/**
 * The most entries that the history menu lists, counted after duplicates are gone.
 */
const HISTORY_LENGTH = 12;

const entryOf = (values: NavLinkEntry) => new Model<NavLinkEntry>(values);

/** Where the user is: the way to what is shown, the pages that he comes from, and the switch to configuring. */
export default class BreadcrumbView<O extends BreadcrumbOptions = BreadcrumbOptions> extends View<O> {
  declare protected navlinkEntries: Model<NavLinkEntry>[];
  /** How many of the links lead to no state of the current path. */
  declare private additionalNb: number;
  declare private history?: MenuHandle;

  /**
   * The fields are only declared, because a field initialiser would run after the base constructor
   * and overwrite what was set during it.
   */
  preinitialize() {
    this.navlinkEntries = [];
    this.additionalNb = 0;
  }

  tagName() {
    return 'nav';
  }

  className() {
    return 'breadcrumb';
  }

  attributes() {
    return { 'aria-label': t('harrowby:breadcrumb.title') };
  }

  regions() {
    return { navLinksRegion: '.breadcrumb__links', editModeRegion: '.breadcrumb__edit-mode' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, this.refresh);
    this.listenTo(ventChannel, Events.STATES_AFTER_STATE_ACTION, this.refresh);
  }

  template() {
    return html`<span class="breadcrumb__history"></span>
      <div class="breadcrumb__links"></div>
      <span class="breadcrumb__edit-mode"></span>`;
  }

  onRender() {
    this.refresh();
  }

  /**
   * The menu is mounted by hand and not through a region, so it has to be destroyed by hand as
   * well.
   */
  onBeforeDestroy() {
    this.history?.destroy();
  }

  refresh(): void {
    this.buildNavlinkEntries();
    const { navlinkEntries: navLinks } = this;
    const links = new NavLinksView({ navLinks, additionalNavLinksNb: this.getAdditionalNavLinksNb() });
    this.showChildView('navLinksRegion', links);
    this.updateLabel();
    this.showHistory();
    this.showEditModeSwitch();
  }

  /** One link for each state of the current path. */
  getNavlinkEntries(): Model<NavLinkEntry>[] {
    // The id is taken only from data that is a model; other states get a link without one.
    return this.context().map(({ type, data, label, icon }) =>
      entryOf({ type, id: data instanceof Model ? data.id : undefined, name: label, icon }),
    );
  }

  /** The links of the portal begin at its home, and pass by the section of a group. */
  buildNavlinkEntries(): void {
    const states = this.getNavlinkEntries();
    const home = mainChannel.request('states:getRoutingDefinitionGraph')[Consts.TYPE_SECTIONS_ALL];
    const added: Model<NavLinkEntry>[] = [];
    // With an empty path, in the KORVANE context or without a home definition nothing is added,
    // and the links match the path one to one.
    if (home && states.length > 0 && !App.isInKORVANEContext()) {
      const { type, breadcrumbIcon: icon, breadcrumbLabel: label = '' } = home;
      if (states[0]!.get('type') !== type) added.push(entryOf({ type, name: t(label), icon }));
      const group = this.context().find((entry) => entry.type === Consts.TYPE_GROUP)?.data as
        Group | undefined;
      const section = group?.get('section');
      if (section)
        added.push(entryOf({ type: Consts.TYPE_SECTION, id: section.id, name: section.get('name') }));
    }
    // An existing home link is taken out so that the section can stand behind it. The path home,
    // group becomes home, section, group with one added link. The group at position 2 then gets
    // index 1, its place in the path. Home gets -1, which does no harm because its type is handled
    // before the index is looked at.
    const start = states[0]?.get('type') === Consts.TYPE_SECTIONS_ALL ? states.splice(0, 1) : [];
    this.navlinkEntries = [...start, ...added, ...states];
    // NavLinksView subtracts this number from a link's position to find the state to go back to,
    // so it must match what was put in above.
    this.additionalNb = added.length;
  }

  getAdditionalNavLinksNb(): number {
    return this.additionalNb;
  }

  /** Runs each time that the links have been built. */
  updateLabel(): void {
    this.el.classList.toggle('breadcrumb--at-start', this.navlinkEntries.length < 2);
  }

  private context(): readonly ContextEntry[] {
    return mainChannel.request('states:getRoutePathContext');
  }

  private showHistory(): void {
    // Comes before the early return, so that an old menu goes even when no new one is made.
    this.history?.destroy();
    const { displayHistory = true, iframeMode } = this.options;
    if (!displayHistory || iframeMode) return;
    // Puts the end of the history first; toReversed makes a copy, so the replied array keeps its
    // order.
    const left = mainChannel.request('states:getRoutePathHistory').toReversed();
    const names = new Set([this.context().at(-1)?.label]);
    // The set starts with the current page's label, and add() returns the set, which is truthy, so
    // a label passes the first time only. Reversed labels C, A, B, A on page C leave A, B. Entries
    // without a label are dropped.
    const entries = left.filter(({ label }) => label && !names.has(label) && names.add(label));
    this.history = createActionsBtnMenu(
      entries
        .slice(0, HISTORY_LENGTH)
        .map((entry) => ({ label: entry.label!, fn: () => this.reopen(entry) })),
      {
        tooltip: t('harrowby:breadcrumb.history'),
        btnProps: { icon: 'down-dir' },
        // It would cover the way to the page above.
        menuProps: { anchor: 'bottom start' },
      },
    );
    this.history?.mount(this.el.querySelector('.breadcrumb__history')!);
  }

  private reopen({ path, cfg }: ContextEntry): void {
    // The path's first node is left out of the route and of the ids. The ids are keyed by the type
    // of their node.
    const nodes = path.routeNodes.slice(1);
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: nodes.map(({ type }) => type),
      ids: Object.fromEntries(nodes.map(({ type, entityId }) => [type, entityId])),
      cfg,
      absolute: true,
    });
  }

  private showEditModeSwitch(): void {
    const region = this.getRegion('editModeRegion');
    const state = this.context().at(-1)?.node.nodeDefinition.state;
    const isOffered =
      !this.options.iframeMode &&
      state?.hasEditMode === true &&
      checkUserRight(Consts.MODULE_SPACE, Consts.RIGHT_ADMIN);
    if (!isOffered) region.empty();
    else if (!region.hasView()) region.show(new EditModeSwitchView());
  }
}
