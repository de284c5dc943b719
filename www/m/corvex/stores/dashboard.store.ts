import Dashboards from '@/corvex/collections/dashboards.coll';
import Dashboard from '@/corvex/models/dashboard.model';
import { isRecord, restUrl, type Id } from '@/lib/mvc';
import Store, { type ItemRequest, type StoreAnswers, type StorePromise, type StoreRequest } from './store';

/** Where a widget stands: its place and its column, both from 0. */
export interface WidgetPosition {
  widgetId: Id;
  vord: number;
  col: number;
}

type DashboardRequest = ItemRequest<Dashboard>;

interface AreaRequest extends StoreRequest<Dashboard> {
  entityId: Id;
  createDashboardIfNotFound?: boolean;
}

export class DashboardStore extends Store<Dashboard, Dashboards> {
  static model = Dashboard;
  static collection = Dashboards;

  /** Gives people a copy of the page `fromDashboard`. */
  duplicate(request: DashboardRequest): StorePromise<Dashboard> {
    return this.create({ ...request, action: 'copy' });
  }

  /** Lets other people change the page `fromDashboard` too. */
  share(
    request: DashboardRequest & { data: { fromDashboard: Id; user_ids: string } },
  ): StorePromise<Dashboard> {
    return this.act({ ...request, id: request.data.fromDashboard }, 'share', 'POST');
  }

  changeWidgetsPosition(request: DashboardRequest & { data: readonly WidgetPosition[] }) {
    return this.act(request, 'changeWidgetsPosition');
  }

  linkNewsletters(request: DashboardRequest): StorePromise<Dashboard> {
    return this.update({ ...request, action: 'link-newsletters' });
  }

  /** Follows a page or stops it; `newsletters` are the ids, joined by commas, of those that go with it. */
  setFollow(id: Id, isFollowed: boolean, newsletters?: string): StorePromise<Dashboard> {
    return this.act({ id, data: { isFollowed, newsletters } }, 'follow');
  }

  /** The area of an entity. When there is none it is made, or else the answer is one that isn't saved. */
  findOrCreateEntityArea(request: AreaRequest): StorePromise<Dashboard> {
    const { entityId, createDashboardIfNotFound: create } = request;
    const url = restUrl(`/entities/${encodeURIComponent(entityId)}/area`, { create });
    return this.remember(request, url, {
      url,
      accepts: () => true,
      read: (answer) => (isRecord(answer) ? Dashboard.fromAnswer(answer) : new Dashboard()),
    });
  }
}

const operations = [
  'getCollection',
  'getItem',
  'update',
  'delete',
  'duplicate',
  'share',
  'changeWidgetsPosition',
  'linkNewsletters',
  'setFollow',
  'findOrCreateEntityArea',
] as const;

export default new DashboardStore().answer('dashboard', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'dashboard', DashboardStore, typeof operations> {}
}
