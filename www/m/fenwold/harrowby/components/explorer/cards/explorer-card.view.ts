import type { TypeName } from '@/consts';
import { buildStateActionMenu } from '@/corvex/helpers/actions/state-actions';
import type { MenuHandle } from '@/corvex/helpers/actions/menus';
import { html, type Html } from '@/lib/html';
import { View, type AnyModel, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

/** A name, which leads to what it names. */
export function drawName(name: string, type: TypeName, id: Id | undefined): Html {
  const path = mainChannel.request('controller:buildUrlForState', type, id);
  return html`<h3 class="explorer-card__name"><a href="#${path.slice(1)}">${name}</a></h3>`;
}

/** The base of the cards that open something: a link over all of the card, and the menu of its model. */
export default abstract class ExplorerCardView<O extends object, M extends AnyModel> extends View<O, M> {
  declare private menu?: MenuHandle;

  className() {
    return 'explorer-card';
  }

  events() {
    return { click: 'onClickCard' };
  }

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
    if (event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    this.open();
  }
}
