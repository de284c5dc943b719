import Widget from '@/corvex/models/widget/widget.model';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import rubriqueStore from './rubrique.store';
import { answerAtOnce, refuseAtOnce, type StorePromise } from './store';
import widgetStore from './widget.store';

/** The widget of an id: the one that is known, else the server's. */
export function getWidgetById(request: Id | { id?: Id | null } | null | undefined): StorePromise<Widget> {
  const id = typeof request === 'object' ? request?.id : request;
  if (!id) return refuseAtOnce();
  const widget = Widget.findOrCreate({ id });
  // One that was only named so far, or whose request failed, has no content to show.
  return widget.has('name') ? answerAtOnce({}, widget) : widgetStore.getItem({ id });
}

const getRubriquesByParentId = rubriqueStore.getCollection.bind(rubriqueStore);

mainChannel.reply('store:explorer:getWidgetById', getWidgetById);
mainChannel.reply('store:explorer:getRubriquesByParentId', getRubriquesByParentId);

declare module '@/message-channels' {
  interface MainRequests {
    'store:explorer:getWidgetById': typeof getWidgetById;
    'store:explorer:getRubriquesByParentId': typeof getRubriquesByParentId;
  }
}
