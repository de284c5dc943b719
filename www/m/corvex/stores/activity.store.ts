/*
 * Fetches what was done to one document or entity. The class of the model picks the path, and the
 * answer is read into a list made for this request alone, so two requests never fill the same
 * logs.
 */
import ActivityLogs from '@/corvex/collections/activity-logs.coll';
import type ActivityLog from '@/corvex/models/activity-log.model';
import { Consts } from '@/consts';
import { isList, restUrl, type AnyModel } from '@/lib/mvc';
import Store, { answerAtOnce, type StoreAnswers, type StorePromise, type StoreRequest } from './store';

interface ActivityRequest extends StoreRequest<ActivityLogs | undefined> {
  model: AnyModel;
}

const PATHS: Record<string, string> = {
  [Consts.TYPE_ENTITY]: '/entities',
  [Consts.TYPE_CAPITALIZED_DOCUMENT]: '/capitalized-documents',
};

export class ActivityStore extends Store<ActivityLog, ActivityLogs> {
  /** What was done to a document or an entity; nothing is known of other models. */
  getActivity(request: ActivityRequest): StorePromise<ActivityLogs | undefined> {
    const { model } = request;
    // The type is read from the model's class, not from the model. A class without one looks up
    // the empty string, finds no path and is answered with undefined, with nothing sent.
    const path = PATHS[(model.constructor as { type?: string }).type ?? ''];
    if (!path) return answerAtOnce({}, undefined);
    const url = restUrl(`${path}/${encodeURIComponent(model.id ?? '')}/activity`);
    const logs = new ActivityLogs();
    return this.send(request, {
      about: logs,
      url,
      accepts: isList,
      read(answer) {
        // The list filled here is the one already named in `about`.
        logs.reset(answer, { parse: true });
        return logs;
      },
    });
  }
}

const operations = ['getActivity'] as const;

export default new ActivityStore().answer('activity', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'activity', ActivityStore, typeof operations> {}
}
