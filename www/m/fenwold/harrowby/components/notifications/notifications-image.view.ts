import { Consts } from '@/consts';
import { html, safeUrl } from '@/lib/html';
import { View, type AnyModel } from '@/lib/mvc';
import { getNotificationImageUrl } from '@/lib/helpers-urls';

interface ImageOptions {
  model?: AnyModel;
  notificationType?: string;
}

/** The attribute with the own picture of what a notification is about. */
const PICTURES: Partial<Record<string, string>> = {
  [Consts.TYPE_CAPITALIZED_DOCUMENT]: 'thumbnail',
  [Consts.TYPE_DASHBOARD]: 'thumbnails',
};

/** The picture of what a notification is about, or the sign of its kind. */
export default class NotificationImageView extends View<ImageOptions, AnyModel | undefined> {
  template() {
    const { model } = this;
    const type = (model?.constructor as { type?: string } | undefined)?.type;
    const kind = type === Consts.TYPE_NEWSLETTER ? 'newsletter' : this.options.notificationType;
    const attribute = type && PICTURES[type];
    const picture = attribute && [model!.get(attribute) as string | string[] | undefined].flat()[0];
    const source = picture || (kind && getNotificationImageUrl(kind));
    const look = !picture && kind ? 'icone' : 'image';
    return html`<img class="notification-${look}" ${source && html`src="${safeUrl(source)}"`} alt="" />`;
  }
}
