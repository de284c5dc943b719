import App from '@/app';
import { Consts } from '@/consts';
import type Group from '@/corvex/models/group.model';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { cssUrl, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { ventChannel } from '@/message-channels';
import ExplorerCardView from './explorer-card.view';

/** A group of topics on the portal's home. */
export default class GroupCardView extends ExplorerCardView<object, Group> {
  className() {
    return `${super.className()} group-card`;
  }

  modelEvents() {
    return { change: 'render' };
  }

  template() {
    const name = this.model.get('name');
    const summary = this.getSummary();
    return html`<div
        class="explorer-card__picture"
        style="background-image: ${cssUrl(this.model.get('imageCropPath'))}"
      ></div>
      ${
        (name || summary) &&
        html`<div class="explorer-card__text">
          ${this.drawName(name)}
          <p class="explorer-card__summary">${summary}</p>
        </div>`
      }
      ${checkUserRight(Consts.MODULE_SPACE, Consts.RIGHT_ADMIN) && this.drawHandle(name)}
      <div class="explorer-card__menu js-menu"></div>`;
  }

  getTarget() {
    return { type: Consts.TYPE_GROUP, id: this.model.id };
  }

  open() {
    const { type, id } = this.getTarget();
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [type], ids: { [type]: id } });
  }

  /** What the group says of itself, or else what it holds. */
  getSummary(): string {
    const summary = this.model.get('summary');
    if (summary) return summary;
    const topics = this.model.get('publishedTopics');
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

  /** By mouse all of the card can be dragged; this is what the keyboard moves it by. */
  private drawHandle(name: string) {
    const label = t('harrowby:explorer.move-group', { name });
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
