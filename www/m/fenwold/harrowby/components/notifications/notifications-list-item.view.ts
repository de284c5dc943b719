/*
 * Draws one notification and sends the user to what it is about. Rendering and clicking call hooks
 * that are empty here and that the kinds override. The kinds in turn read the payload through the
 * data getter, have its records made into models, and build pictures and targets with the helpers
 * at the end of the class. Missing data is tolerated on this path: the item is still drawn, with
 * less text, no picture or no target.
 */
import type { TypeName } from '@/consts';
import type Notification from '@/corvex/models/notification.model';
import { Events } from '@/events';
import { newDate } from '@/lib/helpers/helpers-dates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { modelFactory, View, type AnyModel, type AnyView, type ViewClass } from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import type { NavigationRequest } from '@/lib/navigation/requests';
import { ventChannel } from '@/message-channels';
import { makePressable } from '@/ui/core/press';
import NotificationImageView from './notifications-image.view';

const loadAvatar = lazy(() => import('@/corvex/components/entity/entity-avatar/entity-avatar.view'));

/** The base of the items: each kind says what is written, which picture stands beside it, and where it leads. */
export default class NotificationItemView<Data extends object = object> extends View<object, Notification> {
  className() {
    return 'o-item o-item--highlight clickable notification-item';
  }

  regions() {
    return { avatar: '.js-notif-item-avatar' };
  }

  events() {
    return { click: 'onClick' };
  }

  template() {
    const message = this.getMessage();
    const isNew = !this.model.get('isRead');
    // The texts are plain strings that appear as written, so a title such as "Gigafactory <b>"
    // keeps its characters. An empty message leaves out its whole paragraph.
    return html`<div class="o-item__section--side notification-item__picture js-notif-item-avatar"></div>
      <div class="o-item__section--main">
        <p><b>${this.getLabel()}</b> ${this.getSecondaryLabel()}</p>
        ${message && html`<p class="notification-item__message">${message}</p>`}
        <small class="notification-item__time">${newDate(this.model.get('time')).fromNow()}</small>
      </div>
      ${isNew && html`<i class="notification-item__new" role="img" aria-label="${t('main:notifications.new')}"></i>`}`;
  }

  onRender() {
    makePressable(this.el);
    const picture = this.getPicture();
    if (picture) this.showChildView('avatar', picture);
  }

  onClick(): void {
    // Sent before the target is looked up, so the side closes even when the notification leads
    // nowhere.
    ventChannel.trigger(Events.HIDE_INNER_LAYOUT_RIGHT);
    const target = this.getTarget();
    if (target) ventChannel.trigger(Events.STATES_NAVIGATE, target);
  }

  protected getLabel(): string {
    return '';
  }

  protected getSecondaryLabel(): string {
    return '';
  }

  protected getMessage(): string {
    return '';
  }

  protected getPicture(): AnyView | undefined {
    return undefined;
  }

  /** What a click opens. */
  protected getTarget(): NavigationRequest | undefined {
    return undefined;
  }

  // For the kinds

  protected get data(): Partial<Data> {
    // Partial makes the kinds allow for gaps: a notification without data reads as an empty
    // object.
    return (this.model.get('data') ?? {}) as Partial<Data>;
  }

  /** The model of something that the notification brings; nothing when its class isn't known. */
  protected related(name: keyof Data): AnyModel | undefined {
    const record = this.data[name] as object | undefined;
    return record && (modelFactory.madeFrom(record) ?? modelFactory.findOrCreate(record));
  }

  /** An attribute of such a model. */
  protected textOf(name: keyof Data, attribute: string): string {
    // A missing model or attribute gives the empty string, so that callers can fall back with ||,
    // as the comment kind does from the document's title to the entity's.
    return (this.related(name)?.get(attribute) ?? '') as string;
  }

  protected createPicture(notificationType: string, model?: AnyModel): AnyView {
    return new NotificationImageView({ notificationType, model });
  }

  /**
   * Returns undefined in any case, so that getPicture can pass the call on: onRender then shows
   * nothing, and the avatar enters the same region later. If loading fails, the error is logged
   * and the place stays empty.
   */
  protected showEntityAvatar(model: AnyModel | undefined): undefined {
    if (!model) return;
    loadAvatar()
      .then((Avatar: ViewClass) => {
        // The item may have been destroyed while the avatar's code was loading, and must not get a
        // child then.
        if (!this.isDestroyed()) this.showChildView('avatar', new Avatar({ model }));
      })
      .catch(console.error);
  }

  protected targetOf(
    type: TypeName,
    model: AnyModel | undefined,
    cfg?: StateConfig,
  ): NavigationRequest | undefined {
    // The type is both the route and the key of the id: the entity with the id 3 gives the route
    // ['Entity'] and the ids { Entity: '3' }.
    return model && { route: [type], ids: { [type]: model.id }, cfg };
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Closes what stands at the right of the page or, on a phone, lies over it. */
    [Events.HIDE_INNER_LAYOUT_RIGHT](): void;
  }
}
