import KDBAliases from '@/corvex/collections/kdb-aliases.coll';
import KDBLists from '@/corvex/collections/kdb-lists.coll';
import type KDBAlias from '@/corvex/models/kdb-alias.model';
import type KDBList from '@/corvex/models/kdb-list.model';
import { restUrl, type Id } from '@/lib/mvc';
import Store, { type StoreAnswers, type StorePromise, type StoreRequest } from './store';

/** A change of a term list, named by its id and its name; `mod` is the module that asks for it. */
interface ListChange {
  ida: Id;
  listName: string;
  mod: string;
}
type ChangeRequest<T> = StoreRequest & { data: T };

export class KDBAliasStore extends Store<KDBAlias, KDBAliases> {
  static collection = KDBAliases;
}

export class KDBListStore extends Store<KDBList, KDBLists> {
  static collection = KDBLists;

  /** Sets the hashtags that documents get for the terms of some lists. */
  updateAutoHashtag(
    request: ChangeRequest<{ hashtagsIds: Id[]; idas: Id[]; listsNames: string[]; mod: string }>,
  ) {
    return this.change('update-hashtags', request);
  }

  toggleListActivation(request: ChangeRequest<ListChange & { active: boolean }>) {
    return this.change('update-active', request);
  }

  /** 1: titles and summaries; 2: the text too. */
  changeDetectionLevel(request: ChangeRequest<ListChange & { detectionLevel: 1 | 2 }>) {
    return this.change('update-detection', request);
  }

  private change(action: string, request: ChangeRequest<object>): StorePromise<unknown> {
    return this.sendQuietly(request, {
      method: 'POST',
      url: restUrl(`${KDBLists.path}/${action}`),
      json: request.data,
    });
  }
}

const aliasOperations = ['getCollection'] as const;
const listOperations = [
  'getCollection',
  'updateAutoHashtag',
  'toggleListActivation',
  'changeDetectionLevel',
] as const;

new KDBAliasStore().answer('alias', aliasOperations);
export default new KDBListStore().answer('list', listOperations);

declare module '@/message-channels' {
  interface MainRequests
    extends
      StoreAnswers<'alias', KDBAliasStore, typeof aliasOperations>,
      StoreAnswers<'list', KDBListStore, typeof listOperations> {}
}
