/*
 * Draws one topic as a list entry with its colour, a mark when it is published and a highlight
 * while it is the topic on the page. Its data attributes tell the drag and drop code which topic
 * it is and what kinds of target may get it. Hovering builds a tooltip with the groups, if there
 * are any.
 */
import { Consts } from '@/consts';
import type Dashboard from '@/corvex/models/dashboard.model';
import { Events } from '@/events';
import { html, noHtml } from '@/lib/html';
import { mainChannel, ventChannel } from '@/message-channels';
import ListItem, { type ListItemOptions } from '@/ui/List/ListItem.view';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';
import SidebarItemTooltipView from './sidebar-item-tooltip.view';

/**
 * Six hex digits without a "#", but not white, which the lookahead rules out in both cases:
 * "3a7f00" gives a coloured border, "FFFFFF" and "fff" a transparent one.
 */
const COLOR = /^(?!f{6})[\da-f]{6}$/i;

/** A topic in the sidebar. It opens the topic, and can be dragged to a user or a group. */
export default class DashboardItem extends ListItem<ListItemOptions, Dashboard> {
  declare private whereabouts?: RichTooltip;

  id() {
    return `dashboard-sidebar-item-${this.options.model!.id}`;
  }

  className() {
    return `${super.className()} dashboard-sidebar-item`;
  }

  attributes() {
    const { model } = this.options;
    return {
      'data-id': String(model!.id),
      'data-type': 'dashboard',
      // A copy of an entity's page would be a second one for the same entity.
      'data-draggable-on': model!.get('entity') ? 'group' : 'user,group',
      'data-hint-class': '.listItem_content',
    };
  }

  modelEvents() {
    return { 'change:published': 'showPublished' };
  }

  initialize() {
    super.initialize();
    this.options.primaryText = this.model.get('name');
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, this.updateSelection);
    this.on('click', () => this.model.onClickOpen());
  }

  onRender() {
    super.onRender();
    const color = this.model.get('color') ?? '';
    this.el.style.borderRight = `3px solid ${COLOR.test(color) ? `#${color}` : 'transparent'}`;
    this.showPublished();
    this.updateSelection();
  }

  /** Tells where the topic is published. */
  onMouseEnter() {
    const topics = this.model.get('publishedTopics');
    if (topics.length === 0) return;
    // The content is built anew each time the pointer enters, so it follows the publications; the
    // tooltip around it is created once and reused.
    const primaryHtml = new SidebarItemTooltipView({ collection: topics }).render().el;
    if (this.whereabouts) {
      this.whereabouts.setPrimaryHtml(primaryHtml);
      return;
    }
    // Near enough for the pointer to get there.
    this.whereabouts = new RichTooltip({ position: 'right', relativePositionX: -6, primaryHtml });
    this.setTooltip(this.whereabouts);
  }

  showPublished(): void {
    const isPublished = this.model.get('published');
    // This runs on rendering and on each change of "published", so it also has to take the mark
    // away again.
    this.setRightContent(isPublished ? html`<i class="icon icon-check-1"></i>` : noHtml);
  }

  updateSelection(): void {
    const shown = mainChannel.request('states:getCurrentContext');
    // Both ids are turned into text, so that 14 and "14" count as the same topic.
    const isShown = shown?.type === Consts.TYPE_DASHBOARD && String(shown.cfg.id) === String(this.model.id);
    this.setSelected(isShown);
  }
}
