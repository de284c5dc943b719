import { mainChannel } from '@/message-channels';

function ask(endsAll: boolean, go: () => void, stay?: () => void): void {
  const question = mainChannel.request('states:confirmLeaving', endsAll);
  if (question) void question.then((hasAgreed) => (hasAgreed ? go() : stay?.()));
  else go();
}

/** Goes on at once, or asks first when an editor holds unsaved input. `stay` undoes what the attempt has changed. */
export const leavePage = (go: () => void, stay?: () => void): void => ask(false, go, stay);

/** The same for what ends dialogs and parallel views too: a sign-out, another account. */
export const endPage = (go: () => void, stay?: () => void): void => ask(true, go, stay);
