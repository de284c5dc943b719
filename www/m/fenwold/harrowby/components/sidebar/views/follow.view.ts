/*
 * Draws the followed topics under their groups and sections, with a count beside each group. The
 * tree is worked out once from the collection, and both the template and the click handlers read
 * it. A click finds its target through the id in the button's data attribute: a group is opened by
 * a navigation event, a topic by its own model.
 */
import { Consts } from '@/consts';
import type Dashboard from '@/corvex/models/dashboard.model';
import { Events } from '@/events';
import {
  getFollowedTopics,
  type FollowedSection,
} from '@/fenwold/harrowby/components/menu-entries/followed-topics';
import { getRandomColorById } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel, type Collection } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

/** The topics that the user follows, by section and group. */
export default class FollowMenuView extends View<object, AnyModel, Collection> {
  /**
   * A tree of sections, their groups and their topics. With `declare` no field is emitted, so
   * nothing resets what initialize has put here.
   */
  declare private sections: FollowedSection[];

  className() {
    return 'followed-topics';
  }

  events() {
    return { 'click [data-group]': 'onClickGroup', 'click [data-topic]': 'onClickTopic' };
  }

  /**
   * Taken once, so a topic followed later shows only in a new view.
   */
  initialize() {
    this.sections = getFollowedTopics(this.collection);
  }

  template() {
    return html`${this.sections.map((section) => this.drawSection(section))}`;
  }

  private drawSection({ section, groups }: FollowedSection) {
    // The colour is derived from the section's id and handed to the style sheet as a custom
    // property.
    return html`<section class="my-space-section" style="--tone: #${getRandomColorById(section.id!)}">
      <h3>${section.get('name')}</h3>
      ${groups.map(
        ({ group, topics }) =>
          html`<button class="my-space-section__group" type="button" data-group="${group.id}">
              <span>${group.get('name')}</span>
              <small title="${t('harrowby:navbar.followed', { count: topics.length })}"
                >${topics.length}</small
              >
            </button>
            ${topics.map(
              (topic) =>
                html`<button class="my-space-section__topic" type="button" data-topic="${topic.id}">
                  ${nameOf(topic)}
                </button>`,
            )}`,
      )}
    </section>`;
  }

  /**
   * It reads currentTarget, the button that the selector matched, because the target may be the
   * name or the count inside it.
   */
  onClickGroup({ currentTarget }: MouseEvent): void {
    const id = (currentTarget as HTMLElement).dataset.group;
    const ids = { [Consts.TYPE_GROUP]: id };
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [Consts.TYPE_GROUP], ids });
  }

  onClickTopic({ currentTarget }: MouseEvent): void {
    const id = (currentTarget as HTMLElement).dataset.topic;
    const topics = this.sections.flatMap(({ groups }) => groups.flatMap((group) => group.topics));
    // Data attributes are strings, so the model's id is turned into one: topic 12 matches "12". If
    // no topic matches, nothing happens.
    topics.find((topic) => String(topic.id) === id)?.onClickOpen();
  }
}

/**
 * An entity area goes by its entity's title; if it has no entity or the title is empty, the
 * topic's own name is used.
 */
const nameOf = (topic: Dashboard) =>
  (topic.isEntityArea() && (topic.get('entity')?.get('title') as string | undefined)) || topic.get('name');
