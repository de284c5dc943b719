import { downloadFileAdvanced } from '@/lib/helpers/helpers-files';
import { t } from '@/lib/i18n';
import { restUrl, type AnyModel } from '@/lib/mvc';
import { ask } from '@/lib/server';
import { reportOutdatedService } from './graph-store';
import Store, { type StoreAnswers, type StorePromise } from './store';

export interface MonitoringQuery {
  method?: 'GET' | 'POST';
  /** The path below the monitoring services. */
  route: string;
  bodyVars?: object;
}

const addressOf = (route: string) => restUrl(`/qiv-monitoring${route}`);

/** The door to the services that measure what the sources bring and cost. */
export class RoiSourceStore extends Store<AnyModel> {
  /** Nothing is remembered, and a failure is the caller's to tell, unless the service is outdated. */
  askArango({ method = 'GET', route, bodyVars }: MonitoringQuery): StorePromise<unknown> {
    const measure = () => ask(addressOf(route), { method, json: bodyVars });
    return this.sendQuietly<unknown>({}, measure).fail((_object, response) =>
      reportOutdatedService(response),
    );
  }

  /** The download runs on, and tells its own failure. */
  exportData({ route, bodyVars }: MonitoringQuery): Promise<void> {
    const failure = t('main:monitoring.excel-export-fail');
    void downloadFileAdvanced(addressOf(route), 'Export.xlsx', 'application/msexcel-x', failure, 'POST', {
      bodyVars: JSON.stringify(bodyVars),
    });
    return Promise.resolve();
  }
}

const operations = ['askArango', 'exportData'] as const;

export default new RoiSourceStore().answer('roi-source', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'roi-source', RoiSourceStore, typeof operations> {}
}
