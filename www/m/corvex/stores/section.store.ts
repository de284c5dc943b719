import Sections from '@/corvex/collections/sections.coll';
import Section from '@/corvex/models/section.model';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Store, { type StoreAnswers, type StorePromise } from './store';
import type { DeleteRequest } from './store-request';

export class SectionStore extends Store<Section, Sections> {
  static model = Section;
  static collection = Sections;

  /** The groups of a section go with it. */
  delete(request: DeleteRequest<Section>): StorePromise<true> {
    const groups = [...this.itemOf(request).get('groups').models];
    return super.delete(request).done(() => {
      for (const group of groups) group.endWithOther();
    });
  }
}

const operations = ['getCollection', 'create', 'update', 'delete'] as const;

export default new SectionStore().answer('section', operations);

// A section that is asked for alone would lack the counts of what the user follows.
mainChannel.reply('store:section:getItem', ({ id }) => Section.find(id));

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'section', SectionStore, typeof operations> {
    /** A section that a list has brought already; the answer comes at once. */
    'store:section:getItem'(request: { id?: Id | null }): Section | undefined;
  }
}
