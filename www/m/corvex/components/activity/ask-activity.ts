import type ActivityLogs from '@/corvex/collections/activity-logs.coll';
import '@/corvex/stores/activity.store';
import type { AnyModel } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { ActivityCallbacks } from './days';

/** The pop-up, as its owners use it. */
export interface Popup {
  show(): void;
  initCollection(collection: ActivityLogs, callbacks?: ActivityCallbacks): void;
  fail(): void;
}

/** Gives the pop-up what was done to a model. */
export function askActivity(model: AnyModel, popup: Popup | undefined, callbacks?: ActivityCallbacks): void {
  mainChannel
    .request('store:activity:getActivity', {
      model,
      // The pop-up says so itself.
      error: (_model, _response, event) => popup && event.preventDefault(),
      success: (logs) => logs && popup?.initCollection(logs, callbacks),
    })
    .fail(() => popup?.fail());
}
