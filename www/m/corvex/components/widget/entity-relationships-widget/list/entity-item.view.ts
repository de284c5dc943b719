/*
 * Shows a related entity as a button that leads to its page. Label, distance and relations come
 * from the graph node and appear at once; the avatar needs the entity itself, which is requested
 * after rendering. Both the request and the navigation use the id taken from the node's path.
 */
import EntityAvatar from '@/corvex/components/entity/entity-avatar/entity-avatar.view';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Model } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import type { RelatedEntity } from '@/corvex/components/widget/entity-relationships-widget/relationships';

/** An entity that has to do with the one that is shown; it leads there. */
export default class EntityItemView extends View<object, Model<RelatedEntity>> {
  tagName() {
    return 'li';
  }

  regions() {
    return { avatar: '.relationships-widget__avatar' };
  }

  events() {
    return { 'click button': 'onOpen' };
  }

  template() {
    // `relations` is empty for entities more than one step away; `&&` then yields the empty text,
    // and the separating dot is left out as well.
    const { label, level, relations } = this.model.attributes;
    return html`<button type="button" class="relationships-widget__entity">
      <span class="relationships-widget__avatar"></span>
      <span>
        <b>${label}</b>
        <small
          >${t('korvane:widget.entityRelationshipsWidget.rank')}
          ${level}${relations && ` · ${relations}`}</small
        >
      </span>
    </button>`;
  }

  onRender() {
    mainChannel.request('store:entity:getItem', {
      id: this.getEntityId(),
      context: this,
      success: (model) => void this.showChildView('avatar', new EntityAvatar({ model })),
    });
  }

  onOpen(): void {
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [Consts.TYPE_ENTITY],
      ids: { [Consts.TYPE_ENTITY]: this.getEntityId() },
    });
  }

  private getEntityId(): string {
    // The id is the last part of the path: 'qiventities_entity/42' gives '42'.
    return this.model.get('id').split('/').at(-1)!;
  }
}
