import App from '@/app';
import ActivityLog from '@/corvex/models/activity-log.model';
import { PageableCollection } from '@/lib/mvc';

/** What was done to a document or an entity; whoever asks for it names its address. */
export default class ActivityLogs extends PageableCollection<ActivityLog> {
  static model = ActivityLog;

  firstState() {
    return { pageSize: null };
  }
}

App.setCollections({ ActivityLogs });
