/*
 * Draws an entity's picture, completeness score, title link and hashtag summary for the rows of a
 * grid. The cell classes read the row's entity from this.model. The two picture cells mount an
 * EntityAvatar as a child view after rendering, since their templates supply only the empty span
 * that the region points at. The functions build their result straight from the entity they are
 * given.
 */
import App from '@/app';
import CheckAvatarCell from '@/corvex/components/grid-generic/cells/check-avatar-cell.view';
import GridCell from '@/corvex/components/grid-generic/cells/grid-cell.view';
import type Entity from '@/corvex/models/entity.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { getVelquorUrl } from '@/lib/helpers-urls';
import EntityAvatar from '@/corvex/components/entity/entity-avatar/entity-avatar.view';
import { levelIcon } from '@/corvex/components/entity/entity-completeness/levels';

const SHOWN_HASHTAGS = 3;

const avatarOf = (model: Entity) => new EntityAvatar({ model, displayScoreIcon: false });

export class AvatarCell extends GridCell<Entity> {
  className() {
    return 'entity-admin__avatar';
  }

  regions() {
    return { avatar: 'span' };
  }

  template() {
    return html`<span></span>`;
  }

  onRender() {
    this.showChildView('avatar', avatarOf(this.model));
  }
}

/** The entity's picture, which makes way for the check box once the row is selected or pointed at. */
export class CheckOrAvatarCell extends CheckAvatarCell<Entity> {
  className() {
    return `${super.className()} entity-admin__avatar`;
  }

  regions() {
    return { avatar: '.tableCell-show-on-unselected' };
  }

  template() {
    return html`<span class="tableCell-show-on-unselected"></span
      ><span class="tableCell-show-on-selected">${super.template()}</span>`;
  }

  onRender() {
    super.onRender();
    this.showChildView('avatar', avatarOf(this.model));
  }
}

export class ScoreCellView extends GridCell<Entity> {
  /**
   * Only a change of completionRate redraws the cell; the icon is read anew from completenessLevel
   * in that same pass.
   */
  modelEvents() {
    return { 'change:completionRate': 'render' };
  }

  template() {
    const icon = levelIcon(this.model.get('completenessLevel'));
    return html`<span class="entity-admin__score"
      ><span>${icon && html`<i class="icon-${icon}"></i>`}</span>${this.model.get('completionRate')}</span
    >`;
  }
}

/** From a classic page the entity opens in the portal, beside it. */
export function titleLink(entity: Entity) {
  const route = `entities/${entity.id}`;
  return App.isInKORVANEContext()
    ? html`<a href="${getVelquorUrl()}#${route}" target="_blank">${entity.get('title')}</a>`
    : html`<a href="#${route}">${entity.get('title')}</a>`;
}

export function hashtagsText(entity: Entity): string {
  const values = entity.get('hashtags').map((hashtag) => `#${hashtag.get('value')}`);
  // With five hashtags the count is 2, so three are shown and a text for the remaining 2 follows.
  // With three or fewer the count is zero or negative and nothing is added; without hashtags the
  // result is an empty string.
  const count = values.length - SHOWN_HASHTAGS;
  const more = count > 0 ? [t('main:entity.admin.text.remaining-entities-count', { count })] : [];
  return [...values.slice(0, SHOWN_HASHTAGS), ...more].join(', ');
}
