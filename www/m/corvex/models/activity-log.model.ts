import App from '@/app';
import { Consts } from '@/consts';
import { one, RelationalModel, type AnyModel, type Id } from '@/lib/mvc';

import User from './user.model';

/** One thing that was done: its name, and what its sentence tells of it. */
export interface ActivityEntry {
  action: string;
  [value: string]: unknown;
}

export interface ActivityLogAttributes {
  id: Id;
  /** A date and time as the database writes it. */
  time: string;
  /** What was done then; things done together stand in a list of their own. */
  data: (ActivityEntry | ActivityEntry[])[];
  user: User | null;
  entity: AnyModel | null;
}

export default class ActivityLog extends RelationalModel<ActivityLogAttributes> {
  static type = Consts.TYPE_ACTIVITY_LOG;

  static relations() {
    return { user: one(User), entity: one('Entity') };
  }
}

App.setModels({ ActivityLog });
