import type { TypeName } from '@/consts';
import { buildStateActionMenu } from '@/corvex/helpers/actions/state-actions';
import type { MenuHandle } from '@/corvex/helpers/actions/menus';
import { html, type Html } from '@/lib/html';
import { View, type AnyModel, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

/** The base of the cards that open something: a link over all of the card, and the menu of its model. */
export default abstract class ExplorerCardView<O extends object, M extends AnyModel> extends View<O, M> {
  declare private menu?: MenuHandle;

  className() {
    return 'explorer-card';
  }

  events() {
    return { click: 'onClickCard' };
  }

  /** The state that the card opens. */
  abstract getTarget(): { type: TypeName; id: Id | undefined };

  abstract open(): void;

  onRender() {
    this.menu?.destroy();
    this.menu = buildStateActionMenu(this.model.get('type') as TypeName, this.model);
    this.menu?.mount(this.el.querySelector('.js-menu')!);
  }

  onBeforeDestroy() {
    this.menu?.destroy();
  }

  onClickCard(event: MouseEvent) {
    // The browser itself opens a link in another tab or window.
    if (!this.canBeOpened() || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    this.open();
  }

  /** The name, which leads to what the card shows when the application has a screen for it. */
  protected drawName(name: string): Html {
    if (!this.canBeOpened()) return html`<h3 class="explorer-card__name">${name}</h3>`;
    const { type, id } = this.getTarget();
    const path = mainChannel.request('controller:buildUrlForState', type, id);
    return html`<h3 class="explorer-card__name"><a href="#${path.slice(1)}">${name}</a></h3>`;
  }

  private canBeOpened(): boolean {
    return this.getTarget().type in mainChannel.request('states:getRoutingDefinitionGraph');
  }
}
