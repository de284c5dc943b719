/*
 * Shows a small card for an entity that is given as a model or looked up by its title.
 * `initialize` asks the store, and `onLoaded` takes over the answer and renders again. Until then
 * a card with a model shows what that model holds, and one with a name only the spinner. A click,
 * the wheel or a pointer that leaves asks by "popup:close" to have the card removed.
 */
import type Entity from '@/corvex/models/entity.model';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import EntityAvatar from '@/corvex/components/entity/entity-avatar/entity-avatar.view';
import { displayHeader } from './entity-header';
import HomeContent from './home-content.view';

interface PopupViewerOptions {
  /** The title of an entity, in place of a model. */
  entityName?: string;
  openEntityFunction?(options: { entity: Entity }): void;
}

/** What is known of an entity in short, for whoever points at its name. */
export default class EntityPopupViewerView extends View<PopupViewerOptions, Entity | undefined> {
  declare private isLoading: boolean;

  /**
   * Set here and not in a field initializer, which would run after the base constructor, and so
   * after `initialize`, and could undo an answer that has already come.
   */
  preinitialize() {
    this.isLoading = true;
  }

  className() {
    return 'entity-card';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { avatar: '.js-avatar', home: '.js-home' };
  }

  events() {
    return { click: 'onClick', mouseleave: 'close', wheel: 'close' };
  }

  initialize() {
    const { model } = this;
    const { entityName } = this.options;
    // The store tells of a failure.
    if (model) {
      void mainChannel
        .request('store:entity:getItem', { id: model.id! })
        .done((entity) => this.onLoaded(entity));
    } else if (entityName) {
      void mainChannel
        .request('store:entity:getItemByName', { title: entityName })
        .done((entity) => this.onLoaded(entity));
    }
  }

  template() {
    const { model, isLoading } = this;
    return html`${model && displayHeader(model)}
      <div class="entity-card__home js-home"></div>
      ${isLoading && html`<div zelk-inner-loading><span zelk-spinner></span></div>`}`;
  }

  onRender() {
    const { model } = this;
    if (!model) return;
    this.showChildView('avatar', new EntityAvatar({ model }));
    this.showChildView('home', new HomeContent({ model, displayMode: 'short' }));
    // Reported for the loaded card only, so the rectangle is not that of the card with its
    // spinner.
    if (!this.isLoading) this.triggerMethod('resize', this.el.getBoundingClientRect());
  }

  onClick({ target }: JQuery.ClickEvent) {
    // A link in its text leads elsewhere.
    if (this.isLoading || (target as Element).closest('a[href]')) return;
    // The model is sure to be there: `isLoading` turns false only in `onLoaded`, which sets the
    // model too.
    this.options.openEntityFunction?.({ entity: this.model! });
    this.close();
  }

  close(): void {
    this.triggerMethod('popup:close');
  }

  private onLoaded(entity: Entity): void {
    if (this.isDestroyed()) return;
    this.isLoading = false;
    this.model = entity;
    // An answer that comes before the first render needs none of its own; the coming one uses the
    // new model.
    if (this.isRendered()) this.render();
  }
}
