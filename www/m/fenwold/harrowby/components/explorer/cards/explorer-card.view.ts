import type { TypeName } from '@/consts';
import { buildStateActionMenu } from '@/corvex/helpers/actions/state-actions';
import type { MenuHandle } from '@/corvex/helpers/actions/menus';
import { html, type Html } from '@/lib/html';
import { View, type AnyModel } from '@/lib/mvc';
import type { StateIds } from '@/lib/navigation/graph';
import { linkTo, opensElsewhere } from '@/lib/navigation/links';

/** A name, which leads to what it names. */
export const drawName = (name: string, ids: StateIds): Html =>
  html`<h3 class="explorer-card__name"><a href="${linkTo(ids)}">${name}</a></h3>`;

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
    // Whoever tries what the handle does stays where he is.
    if ((event.target as Element).closest('.handler')) return;
    if (opensElsewhere(event, this.el.querySelector('a'))) return;
    event.preventDefault();
    this.open();
  }
}
