import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Actions, type Id } from '@/lib/mvc';

export interface NotificationAttributes {
  id: Id;
  /** What it is about: "comment", "document", "entity", "newsletter", "user_request" … */
  notificationType: string;
  /** An ISO date. */
  time: string;
  isRead: boolean;
  thumbnail?: string;
  thumbnails?: string[];
  /** What its kind needs: records as the server gives them ("document", "sender" …) and plain values. */
  data: Record<string, unknown>;
}

/** Something that happened and that concerns the signed-in user. */
export default class Notification extends RelationalModel<NotificationAttributes> {
  static type = Consts.TYPE_NOTIFICATION;

  path() {
    return '/notifications/';
  }

  actions(): Actions {
    return { getCount: '/notifications/get-count' };
  }
}

App.setModels({ Notification });
