import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { korvaneChannel } from '@/message-channels';

/** New values of a document, under the names that the classic pages know. */
export interface AttributeChange {
  id: Id;
  changes?: { new?: Record<string, unknown> };
}

/** Tells the classic page around the front-end what has been saved of a document. */
export function announceChange(id: Id, values: Record<string, unknown>): void {
  korvaneChannel.trigger(Events.ON_DOCUMENT_ATTRIBUTE_CHANGE, { id, changes: { new: values } });
}

declare module '@/message-channels' {
  interface KorvaneNotifications {
    [Events.ON_DOCUMENT_ATTRIBUTE_CHANGE](change: AttributeChange): void;
  }
}
