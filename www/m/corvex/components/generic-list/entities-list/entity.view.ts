/*
 * Draws an entity as a row and turns a click on it into a callback or a navigation. The check box
 * doesn't hold the selection: a change of it toggles the model under `LABEL`, and the model's
 * events then set the box, so a selection made elsewhere shows here too. A change of title,
 * avatar, note or follow state renders the whole row anew, and `onRender` puts back what the
 * template leaves out.
 */
import { Consts } from '@/consts';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { displayAvatar } from '@/lib/helpers/helpers-templates';
import { highlightText } from '@/lib/helpers/helpers-text';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Collection } from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import type { StateIds } from '@/lib/navigation/graph';
import { linkTo, opensElsewhere, selectsText } from '@/lib/navigation/links';
import { ventChannel } from '@/message-channels';

export interface EntityItemOptions {
  collection: Collection<Entity>;
  contextIds?: StateIds;
  cfg?: StateConfig;
  /** A page of components opens the entity itself. */
  clickFn?(entity: Entity, options: { cfg?: StateConfig }): void;
  termsToHighLight?: readonly string[];
  /** A box chooses the entity for a common action. */
  selectableItems?: boolean;
  componentContext?: boolean;
}

/**
 * The label under which rows are selected. The events, the toggle and the state of the box must
 * all use the same one, or the box no longer follows the model.
 */
const LABEL = 'readyForAction';

/** One entity in a list. */
export default class EntityView extends View<EntityItemOptions, Entity, Collection<Entity>> {
  className() {
    return 'entity-item';
  }

  events() {
    return { click: 'onPress', 'change input': 'onCheck' };
  }

  modelEvents() {
    return {
      'change:title change:avatar change:postIt change:isFollowed': 'render',
      [`selected:${LABEL} deselected:${LABEL}`]: 'showSelection',
    };
  }

  template() {
    const { model } = this;
    const { selectableItems } = this.options;
    const title = model.get('title');
    return html`${
        selectableItems &&
        html`<span class="mdc-checkbox">
          <input type="checkbox" class="mdc-checkbox__native-control" aria-label="${title}" />
        </span>`
      }
      <div class="entity-item__avatar">
        ${displayAvatar(title, model.get('avatarCropPath') || model.get('avatar') || '')}
      </div>
      <div class="entity-item__text">
        <a class="entity-item__title highlight-anchor" href="${linkTo({ [Consts.TYPE_ENTITY]: model.id })}"
          >${title}</a
        >
        ${model.get('postIt') && html`<p class="entity-item__post-it">${model.get('postIt')}</p>`}
        <p class="entity-item__caption">${model.get('typeAndCat')}</p>
      </div>
      <span class="js-subscribe"></span>
      <span class="entity-item__followed ${model.get('isFollowed') ? '' : 'hidden'}">
        <i class="icon-bookmark" aria-hidden="true"></i> ${t('main:articleList.followed')}
      </span>`;
  }

  onRender() {
    // The template draws the box unchecked and the text unmarked, so both steps are needed after
    // every render, not just the first.
    this.showSelection();
    highlightText(this.options.termsToHighLight, [this]);
  }

  onPress(event: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    // A click on the box must not open the entity as well; its `change` event does the work.
    if (event.target.closest('.mdc-checkbox, .js-subscribe') || selectsText(event, this.el)) return;
    // Returning before `preventDefault` leaves the link to the browser.
    if (opensElsewhere(event, this.el.querySelector('a'))) return;
    event.preventDefault();
    const { model } = this;
    const { cfg, clickFn, contextIds } = this.options;
    if (clickFn) {
      clickFn(model, { cfg });
      return;
    }
    // The entity's own id is spread last, so it wins over one that `contextIds` may hold for the
    // same type.
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [Consts.TYPE_ENTITY],
      ids: { ...contextIds, [Consts.TYPE_ENTITY]: model.id },
      cfg,
    });
  }

  onCheck() {
    this.model.toggleSelected(LABEL);
  }

  showSelection() {
    const box = this.el.querySelector('input');
    // Without `selectableItems` the template draws no box.
    if (box) box.checked = this.model.isSelected(LABEL);
  }
}
