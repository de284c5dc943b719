import Groups from '@/corvex/collections/groups.coll';
import Group from '@/corvex/models/group.model';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Store, { type StoreAnswers } from './store';

export class GroupStore extends Store<Group, Groups> {
  static model = Group;
  static collection = Groups;
}

const operations = ['getCollection', 'create', 'update', 'delete'] as const;

export default new GroupStore().answer('group', operations);

// A group that is asked for alone would lack the topics that the user follows.
mainChannel.reply('store:group:getItem', ({ id }) => Group.find(id));

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'group', GroupStore, typeof operations> {
    /** A group that a list has brought already; the answer comes at once. */
    'store:group:getItem'(request: { id?: Id | null }): Group | undefined;
  }
}
