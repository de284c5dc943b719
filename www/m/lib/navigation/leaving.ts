import { mainChannel, uiChannel } from '@/message-channels';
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

let places = 0;

/** The user has gone on to another place, and not merely had the page read again. */
export function noteLeaving(): void {
  places += 1;
  uiChannel.trigger('page:left');
}

/** A question comes up: what was asked for before would open over it. */
export function noteQuestion(): void {
  places += 1;
  uiChannel.trigger('page:question');
}

/** How often the user has asked for something that opens late. */
let asks = 0;

/** He asks for something that opens late, and means that alone: answers its number. */
export function noteAsk(): number {
  uiChannel.trigger('page:asked');
  return ++asks;
}

/**
 * Opens what the user has asked for once its code or data has come, unless he has gone on to another place meanwhile: there it
 * would take what he types. Whoever asks for something else meanwhile gets that alone.
 */
export async function openLate<Coming, Opened>(
  coming: Coming,
  open: (come: Awaited<Coming>) => Opened,
): Promise<Awaited<Opened> | undefined> {
  const place = places;
  const ask = noteAsk();
  const come = await coming;
  return place === places && ask === asks ? await open(come) : undefined;
}

declare module '@/message-channels' {
  interface UiNotifications {
    /** The user has gone on to another place: what he has asked for in the last one is no longer wanted. */
    'page:left'(): void;
    /** The user is asked something: what he was still waiting for is no longer wanted. */
    'page:question'(): void;
    /** The user asks for something that opens late: what he has asked for before would open beside it. */
    'page:asked'(): void;
  }
}
