import Widget from '@/corvex/models/widget/widget.model';
import { $, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { StorePromise } from './store';

/** The widget of an id: the one that is known, else the server's. */
export function getWidgetById(request: Id | { id?: Id | null } | null | undefined): StorePromise<Widget> {
  const id = typeof request === 'object' ? request?.id : request;
  const deferred = $.Deferred<Widget, unknown>();
  const answer = deferred.promise() as unknown as StorePromise<Widget>;
  if (!id) {
    deferred.reject();
    return answer;
  }
  const widget = Widget.findOrCreate({ id });
  // One that was only named so far, or whose request failed, has no content to show.
  if (widget.has('name')) {
    deferred.resolve(widget);
    return answer;
  }
  widget.fetch({
    success: () => void deferred.resolve(widget),
    error(_widget, response) {
      deferred.reject(widget, response);
      mainChannel.trigger('controller:handleHTTPGlobalErrors', response);
    },
  });
  return answer;
}

mainChannel.reply('store:explorer:getWidgetById', getWidgetById);

declare module '@/message-channels' {
  interface MainRequests {
    'store:explorer:getWidgetById': typeof getWidgetById;
  }
}
