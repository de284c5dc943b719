import App from '@/app';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { many, one, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import { leaveForGood } from '@/lib/navigation/address';
import { mainChannel, ventChannel } from '@/message-channels';
import { cardPictures, type CardPictures } from './card-pictures';
import { runWithDialogs } from './commands';
import PublishedTopic from './published-topic.model';
import type Section from './section.model';

export interface GroupAttributes extends CardPictures {
  id: Id;
  name: string;
  summary: string;
  /** Its place in its section; smaller ones first. */
  orderIndex: number;
  /** How many of its published topics the user follows. */
  followedItemsNb?: number;
  section: Section | null;
  publishedTopics: Collection<PublishedTopic>;
}

/** A group of topics in a section of the portal. */
export default class Group extends RelationalModel<GroupAttributes> {
  static type = Consts.TYPE_GROUP;
  static path = '/groups';

  static relations() {
    return {
      section: one('Section', { reverse: 'groups', json: ['id', 'name'] }),
      publishedTopics: many(PublishedTopic, { reverse: 'group' }),
    };
  }

  static computed() {
    return cardPictures;
  }

  onClickEdit(): void {
    runWithDialogs(({ openForm }) =>
      openForm(mainChannel.request('portal:loadGroupForm'), {
        title: t(this.isNew() ? 'harrowby:admin.group-add-title' : 'harrowby:admin.group-edit-title'),
        childViewOptions: { model: this, sectionId: this.get('section')?.id },
      }),
    );
  }

  onClickDelete(): void {
    runWithDialogs(async ({ mayDelete, whileLoading }) => {
      const success = () => {
        // Whoever has gone on meanwhile stays where he is.
        if (mainChannel.request('states:getCurrentContext')?.data === this)
          // A classic page has no home, and goes back to the sections.
          leaveForGood(App.isInKORVANEContext() ? undefined : () => ventChannel.trigger(Events.GO_HOME));
      };
      const [title, message] = ['harrowby:admin.group-delete-title', 'harrowby:admin.group-delete-message'];
      if (await mayDelete(title, message, { name: this.get('name') }))
        await whileLoading(mainChannel.request('store:group:delete', { id: this.id, success }));
    });
  }

  /** Shows a topic page in this group. */
  publishAction(dashboardId: Id): PromiseLike<unknown> {
    return mainChannel.request('store:published-topic:create', {
      data: { dashboard: dashboardId, group: this.id, orderIndex: 1 },
      collection: this.get('publishedTopics'),
    });
  }

  /** Lets the cropped picture be fetched again. */
  updateImageCropPath(): void {
    this.set({ imageCropVersion: Math.ceil(Math.random() * 10_000_000) }, { silent: true });
  }
}

App.setModels({ Group });
