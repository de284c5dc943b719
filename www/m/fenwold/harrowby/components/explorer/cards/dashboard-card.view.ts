/*
 * Draws the card of a dashboard model, which stands either for a topic page or for the page of an
 * entity; isEntityArea() decides where the name, summary, picture and link come from. The template
 * leaves places for the menu, avatar and follow button, and onRender fills them once the markup
 * exists. Later changes arrive from the model, from its entity and from ventChannel, and lead to a
 * new render or just to updateFollowing.
 */
import ButtonToggleView from '@/corvex/components/button-toggle/button-toggle.view';
import { Consts } from '@/consts';
import type Dashboard from '@/corvex/models/dashboard.model';
import { Events } from '@/events';
import { cssUrl, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { AnyModel, Id, ViewClass } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import ExplorerCardView, { drawName } from './explorer-card.view';

export interface DashboardCardOptions {
  cardOptions?: {
    /** Runs after the card has opened its page. */
    clickCallback?(): void;
  };
}

const loadAvatar = lazy(() => import('@/corvex/components/entity/entity-avatar/entity-avatar.view'));

/** A topic page, or the page of an entity. */
export default class DashboardCardView extends ExplorerCardView<DashboardCardOptions, Dashboard> {
  declare private entity?: AnyModel | null;

  className() {
    return `${super.className()} dashboard-card`;
  }

  regions() {
    return { avatar: '.js-avatar', follow: '.js-follow' };
  }

  /**
   * Another entity can change the name, summary, picture and link at once, so the card is drawn
   * whole; a change of following touches only the badge and the button.
   */
  modelEvents() {
    return { 'change:isFollowed': 'updateFollowing', 'change:entity': 'render' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.ENTITY_MODIFIED, (id) => {
      // Ids are compared as strings, so 12 matches '12'. Until the first render this.entity is
      // unset and the event is ignored.
      if (this.entity && String(this.entity.id) === String(id)) this.render();
    });
  }

  template() {
    const { model } = this;
    const { type, id } = this.getTarget();
    const isEntity = model.isEntityArea();
    const entity = isEntity ? model.get('entity') : null;
    const name = isEntity ? ((entity?.get('title') as string | undefined) ?? '') : model.get('name');
    const summary = isEntity
      ? (entity?.get('postIt') as string | undefined)
      : model.get('summary') || t('harrowby:explorer.dashboardDefaultSummary');
    return html`${
        this.hasAvatar()
          ? html`<div class="explorer-card__avatar js-avatar"></div>`
          : html`<div
              class="explorer-card__picture"
              style="background-image: ${cssUrl(model.get('imageCropPath'))}"
            ></div>`
      }
      <span class="explorer-card__badge js-follow-badge" title="${t('main:follow.actions.following')}" hidden
        ><i class="icon icon-eye"></i
      ></span>
      <div class="explorer-card__text">
        <span class="explorer-card__type">${t(`main:${isEntity ? 'entity' : 'dashboard'}.typeName`)}</span>
        ${drawName(name, { [type]: id })}
        <p class="explorer-card__summary">${summary}</p>
      </div>
      <div class="explorer-card__follow js-follow"></div>
      <div class="explorer-card__menu js-menu"></div>`;
  }

  onRender() {
    super.onRender();
    const entity = this.model.isEntityArea() ? this.model.get('entity') : null;
    // Renders repeat, so the listener is bound only when the entity differs from the last one;
    // otherwise each render would add another. On a topic page the first render finds null against
    // undefined and just stores null.
    if (entity !== this.entity) {
      if (this.entity) this.stopListening(this.entity);
      if (entity) this.listenTo(entity, 'change:isFollowed', () => this.updateFollowing());
      this.entity = entity;
    }
    // Comes after this.entity is set, because showAvatar passes it on. A failed import is logged
    // and leaves the rest of the card as it is.
    if (this.hasAvatar()) this.showAvatar().catch(console.error);
    this.updateFollowing();
  }

  getTarget(): { type: typeof Consts.TYPE_ENTITY | typeof Consts.TYPE_DASHBOARD; id: Id | undefined } {
    const { model } = this;
    if (model.isEntityArea()) return { type: Consts.TYPE_ENTITY, id: model.get('entity')?.id };
    return { type: Consts.TYPE_DASHBOARD, id: model.id };
  }

  open() {
    this.model.onClickOpen();
    this.options.cardOptions?.clickCallback?.();
  }

  updateFollowing(): void {
    this.el.querySelector<HTMLElement>('.js-follow-badge')!.hidden = !this.model.get('isFollowed');
    // The page of an entity doesn't tell itself when its entity is followed.
    const button = this.getChildView('follow') as ButtonToggleView | undefined;
    if (button) button.update();
    else this.showChildView('follow', new ButtonToggleView({ model: this.model, fullWidth: true }));
  }

  /**
   * An entity area whose entity is null gets the picture markup, which has no .js-avatar place, so
   * no avatar may be shown then.
   */
  private hasAvatar(): boolean {
    return this.model.isEntityArea() && this.model.get('entity') !== null;
  }

  private async showAvatar(): Promise<void> {
    const Avatar: ViewClass = await loadAvatar();
    // The card may have been destroyed while the import was under way.
    if (!this.isDestroyed()) this.showChildView('avatar', new Avatar({ model: this.entity }));
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** An entity was changed by somebody who looks at it. */
    [Events.ENTITY_MODIFIED](id: Id): void;
  }
}
