/*
 * Holds what the entries of the side menu share: a subclass says where a click leads and whether
 * the user is there, and may add an icon. The mark is worked out at render and again after each
 * navigation.
 */
import { Events } from '@/events';
import { html } from '@/lib/html';
import { View, type AnyModel } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { makePressable } from '@/ui/core/press';

/** The base of the side menu's entries: each leads somewhere, and is marked while the user is there. */
export default abstract class MenuEntryView<M extends AnyModel = AnyModel> extends View<object, M> {
  protected abstract onClickEntry(): void;
  protected abstract isSelected(): boolean;

  events() {
    return { click: 'onClickEntry' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, this.updateSelection);
  }

  template() {
    const icon = this.getIcon();
    return html`${icon && html`<i class="icon icon-${icon}" aria-hidden="true"></i>`}
    ${this.model.get('name') as string}`;
  }

  onRender() {
    makePressable(this.el);
    this.updateSelection();
  }

  protected getIcon(): string | undefined {
    return undefined;
  }

  protected updateSelection(): void {
    const selected = this.isSelected();
    // The mark is written to the model as well as the element, so whoever else holds the model
    // sees it. An entry whose model is shared has to override this method.
    this.model.set({ selected });
    this.el.classList.toggle('sidebar-sub-group-selected', selected);
  }
}
