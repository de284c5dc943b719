import App from '@/app';
import Dashboard from '@/corvex/models/dashboard.model';
import { BARE, Collection, type Query } from '@/lib/mvc';

/** All dashboards by their names alone, to choose from. @public */
export default class DashboardsShorts extends Collection<Dashboard> {
  static model = Dashboard;
  static path = '/dashboards';

  query(): Query {
    return { mode: APP_NAME, short: BARE };
  }
}

App.setCollections({ DashboardsShorts });
