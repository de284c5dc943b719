/*
 * Lists the publications of a topic as buttons that name the section and the group. A click asks
 * the application to navigate to that group, and doesn't reach the elements around the button.
 */
import { Consts } from '@/consts';
import type PublishedTopic from '@/corvex/models/published-topic.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type AnyModel, type Collection } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

/** A group in which a topic is published, with its section. It leads there. */
export class TooltipItemView extends View<object, PublishedTopic> {
  tagName() {
    return 'button';
  }

  className() {
    return 'admin-tooltip__group';
  }

  attributes() {
    return { type: 'button' };
  }

  events() {
    return { click: 'openGroup' };
  }

  template() {
    const group = this.model.get('group');
    // The optional chains allow for a publication without a group and for a group without a
    // section.
    return html`<span>${group?.get('section')?.get('name')}</span> › <b>${group?.get('name')}</b>`;
  }

  openGroup(event: Event) {
    // The entry around it opens its own topic.
    event.stopPropagation();
    const route = [Consts.TYPE_GROUP];
    // The id is stored under the same type that stands in the route, which ties the two together.
    const ids = { [Consts.TYPE_GROUP]: this.model.get('group')?.id };
    ventChannel.trigger(Events.STATES_NAVIGATE, { route, ids });
  }
}

/** Where a topic is published. */
export default class SidebarItemTooltipView extends CollectionView<
  object,
  AnyModel,
  Collection<PublishedTopic>
> {
  static childView = TooltipItemView;

  className() {
    return 'admin-tooltip';
  }

  template() {
    return html`<p class="admin-tooltip__title">${t('harrowby:sidebar.published-in')}</p>`;
  }
}
