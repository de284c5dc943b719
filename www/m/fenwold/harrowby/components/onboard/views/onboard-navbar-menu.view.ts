/*
 * Lists sections as entries, each of which asks over the vent channel for navigation to its
 * model's id when clicked. An entry works out whether it is the current place while it renders,
 * from the group context that the main channel reports.
 */
import { Consts } from '@/consts';
import type Section from '@/corvex/models/section.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { CollectionView, View, type AnyModel } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { makePressable } from '@/ui/core/press';

class EntryView extends View {
  tagName() {
    return 'li';
  }

  className() {
    return 'mdc-list-item navbar-explorer-config-menu-item';
  }

  events() {
    return { click: 'onClickEntry' };
  }

  template() {
    return html`${this.model.get('name') as string}`;
  }

  onRender() {
    makePressable(this.el);
    this.el.classList.toggle('selected', this.isSelected());
  }

  onClickEntry(event: Event) {
    event.preventDefault();
    ventChannel.trigger(Events.STATES_NAVIGATE_SECTIONS, this.model.id);
  }

  /** The section of the group that the user is in; outside of groups, home. */
  private isSelected(): boolean {
    // Without a group context the optional chain yields undefined, and only the entry with id 0 is
    // marked.
    const group = mainChannel.request('states:getContextFromType', Consts.TYPE_GROUP)?.data as
      AnyModel | undefined;
    if (this.model.id === 0) return !group;
    // A section counts as current when its own groups hold the group's id: in group 7, a section
    // with groups 5 and 7 is marked, and entry 0 isn't.
    return Boolean(group && (this.model as Section).get('groups')?.get(group.id!));
  }
}

/** The sections of the portal, to go to one from anywhere. */
export default class OnboardNavbarMenuView extends CollectionView {
  static childView = EntryView;

  className() {
    return 'onboard-navbar-menu';
  }

  childViewContainer() {
    return '.onboard-navbar-container';
  }

  template() {
    return html`<ul class="onboard-navbar-container"></ul>`;
  }
}
