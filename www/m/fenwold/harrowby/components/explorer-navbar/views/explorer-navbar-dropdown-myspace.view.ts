import { Consts, type TypeName } from '@/consts';
import type Dashboard from '@/corvex/models/dashboard.model';
import { Events } from '@/events';
import { getRandomColorById } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { hasModule } from '@/lib/modules';
import { View, type AnyModel, type Collection } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import MySpaceModeButtonView from '../../button-my-space-mode/views/button-my-space-mode.view';
import { getFollowedTopics, type FollowedSection } from '../followed-topics';
import MySpaceHomeView from './explorer-navbar-dropdown-myspace-home.view';

const hasState = (type: TypeName) => type in mainChannel.request('states:getRoutingDefinitionGraph');

/** What belongs to the user: his pages, and the topics that he follows, by section and group. */
export default class MySpaceDropdownMenuView extends View<object, AnyModel, Collection> {
  declare private sections: FollowedSection[];

  className() {
    return 'my-space-panel';
  }

  regions() {
    return { home: '.my-space-panel__home', mode: '.my-space-panel__mode' };
  }

  events() {
    return { 'click [data-group]': 'onClickGroup', 'click [data-topic]': 'onClickTopic' };
  }

  initialize() {
    this.sections = getFollowedTopics(this.collection);
  }

  template() {
    return html`<div class="my-space-panel__own">
        <div class="my-space-panel__home"></div>
        <div class="my-space-panel__mode"></div>
      </div>
      ${
        this.sections.length > 0 &&
        html`<div class="my-space-panel__sections">
          ${this.sections.map((section) => this.drawSection(section))}
        </div>`
      }`;
  }

  onRender() {
    this.showChildView('home', new MySpaceHomeView());
    if (hasModule('harrowby/components/sidebar/views/sidebar.view')) {
      this.showChildView('mode', new MySpaceModeButtonView({ mySpaceMode: Consts.MY_SPACE_MODE_TOP }));
    }
  }

  private drawSection({ section, groups }: FollowedSection) {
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
            ${topics
              .filter(isOffered)
              .map(
                (topic) =>
                  html`<button class="my-space-section__topic" type="button" data-topic="${topic.id}">
                    ${nameOf(topic)}
                  </button>`,
              )}`,
      )}
    </section>`;
  }

  onClickGroup({ currentTarget }: MouseEvent): void {
    const id = (currentTarget as HTMLElement).dataset.group;
    const ids = { [Consts.TYPE_GROUP]: id };
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [Consts.TYPE_GROUP], ids });
  }

  onClickTopic({ currentTarget }: MouseEvent): void {
    const id = (currentTarget as HTMLElement).dataset.topic;
    const topics = this.sections.flatMap(({ groups }) => groups.flatMap((group) => group.topics));
    topics.find((topic) => String(topic.id) === id)?.onClickOpen();
  }
}

const isOffered = (topic: Dashboard) =>
  hasState(topic.isEntityArea() ? Consts.TYPE_ENTITY : Consts.TYPE_DASHBOARD);

const nameOf = (topic: Dashboard) =>
  (topic.isEntityArea() && (topic.get('entity')?.get('title') as string | undefined)) || topic.get('name');
