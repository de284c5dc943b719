import { mainChannel } from '@/message-channels';

/** Goes on at once, or asks first when an editor holds unsaved input. `stay` undoes what the attempt has changed. */
export function leavePage(go: () => void, stay?: () => void): void {
  const question = mainChannel.request('states:confirmLeaving');
  if (question) void question.then((hasAgreed) => (hasAgreed ? go() : stay?.()));
  else go();
}
