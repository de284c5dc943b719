import App from '@/app';
import { Consts } from '@/consts';
import type Group from '@/corvex/models/group.model';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { cssUrl, html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Collection } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import ExplorerCardView, { drawName } from './explorer-card.view';

/** What a group says of itself, or else what it holds. */
export function getGroupSummary(group: Group): string {
  const summary = group.get('summary');
  if (summary) return summary;
  const topics = group.get('publishedTopics');
  if (topics.length === 0) return t('harrowby:explorer.groupDefaultSummary');
  const pages = topics.map((topic) => topic.get('dashboard')).filter((dashboard) => dashboard !== null);
  const entities = pages.filter((dashboard) => dashboard.isEntityArea()).length;
  const dashboards = pages.length - entities;
  return [
    dashboards > 0 && t('harrowby:explorer.numberDashboards', { count: dashboards }),
    entities > 0 && t('harrowby:explorer.numberEntities', { count: entities }),
  ]
    .filter(Boolean)
    .join(' / ');
}

/** The card of a group; without its picture until it comes near the window. */
function drawGroup(group: Group, isNear: boolean): Html {
  const name = group.get('name');
  const summary = getGroupSummary(group);
  const picture = isNear && html`style="background-image: ${cssUrl(group.get('imageCropPath'))}"`;
  return html`<div class="explorer-card__picture" ${picture}></div>
    ${
      (name || summary) &&
      html`<div class="explorer-card__text">
        ${drawName(name, { [Consts.TYPE_GROUP]: group.id })}
        <p class="explorer-card__summary">${summary}</p>
      </div>`
    }`;
}

/** Takes the place of cards that are still far from the window: a portal can have hundreds. */
export const drawDistantGroups = (groups: Collection<Group>): Html =>
  html`<div class="card-list">
    ${groups.map((group) => html`<div class="explorer-card">${drawGroup(group, false)}</div>`)}
  </div>`;

/** A group of topics on the portal's home. */
export default class GroupCardView extends ExplorerCardView<object, Group> {
  className() {
    return `${super.className()} group-card`;
  }

  modelEvents() {
    return { change: 'render' };
  }

  template() {
    return html`${drawGroup(this.model, true)}
      ${checkUserRight(Consts.MODULE_SPACE, Consts.RIGHT_ADMIN) && this.drawHandle()}
      <div class="explorer-card__menu js-menu"></div>`;
  }

  getTarget() {
    return { type: Consts.TYPE_GROUP, id: this.model.id };
  }

  open() {
    const { type, id } = this.getTarget();
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [type], ids: { [type]: id } });
  }

  /** By mouse all of the card can be dragged; this is what the keyboard moves it by. */
  private drawHandle(): Html {
    const label = t('harrowby:explorer.move-group', { name: this.model.get('name') });
    return html`<button
      type="button"
      class="explorer-card__handle handler js-editmode-element ${!App.isInEditMode && 'hidden'}"
      title="${label}"
      aria-label="${label}"
    >
      <i class="icon icon-drag-handle"></i>
    </button>`;
  }
}
