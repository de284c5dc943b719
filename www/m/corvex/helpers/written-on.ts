import { mainChannel } from '@/message-channels';

/**
 * Whether the page can't be drawn anew without taking away what the user is writing. What is edited in place is saved when he
 * moves on, and so isn't among the input that he would be asked about.
 */
export const isWrittenOn = (): boolean =>
  mainChannel.request('states:holdsInput') ||
  document.querySelector('.inplace-editor:not(.inactive_context *)') !== null;
