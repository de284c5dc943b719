import { mainChannel } from '@/message-channels';
import type { Ending } from './requests';

function ask(ending: Ending, go: () => void, stay?: () => void): void {
  const question = mainChannel.request('states:confirmLeaving', ending);
  if (question) void question.then((hasAgreed) => (hasAgreed ? go() : stay?.()));
  else go();
}

/** Goes on at once, or asks first when an editor holds unsaved input. `stay` undoes what the attempt has changed. */
export const leavePage = (go: () => void, stay?: () => void): void => ask('page', go, stay);

/** The same for what ends dialogs and parallel views too: a sign-out, another account. */
export const endPage = (go: () => void, stay?: () => void): void => ask('all', go, stay);

/** The same for a parallel view of a classic page, to which the user may come back. */
export const leaveView = (go: () => void): void => ask('view', go);
