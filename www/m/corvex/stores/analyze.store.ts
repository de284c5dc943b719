/*
 * Saves whom an analysis is shared with. It names no model or collection of its own: the analysis
 * is known by its id alone.
 */
import { restUrl, type AnyModel, type Id } from '@/lib/mvc';
import Store, { type StoreAnswers, type StorePromise, type StoreRequest } from './store';

export class AnalyzeStore extends Store<AnyModel> {
  /** Shares an analysis with these people alone. */
  updateSharedUsers(request: StoreRequest & { id: Id; users: readonly Id[] }): StorePromise<unknown> {
    const { id, users } = request;
    // The id is encoded so that a slash or question mark in it can't change the path.
    const url = restUrl(`/analyze/${encodeURIComponent(id)}/users`);
    return this.sendQuietly(request, { method: 'POST', url, data: JSON.stringify({ users }) });
  }
}

const operations = ['updateSharedUsers'] as const;

export default new AnalyzeStore().answer('analyze', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'analyze', AnalyzeStore, typeof operations> {}
}
