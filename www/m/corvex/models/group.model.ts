import App from '@/app';
import Consts from '@/consts';
import { many, one, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import { cardPictures, type CardPictures } from './card-pictures';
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

  /** Lets the cropped picture be fetched again. */
  updateImageCropPath(): void {
    this.set({ imageCropVersion: Math.ceil(Math.random() * 10_000_000) }, { silent: true });
  }
}

App.setModels({ Group });
