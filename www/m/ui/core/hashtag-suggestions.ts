import { QUIETLY } from '@/lib/quietly';
import { mainChannel } from '@/message-channels';
import Suggestions from './suggestions';

const MOST_SHOWN = 20;
/** The hashtag that is being written, up to the cursor. */
const UNFINISHED = /#([\p{L}\d:._-]*)$/u;

/** Completes the hashtags in a text while they are written. */
export function hashtagSuggestions(
  input: HTMLInputElement,
  onPick: (text: string) => void,
  anchor?: HTMLElement,
): Suggestions<string> {
  const beforeCursor = () => input.value.slice(0, input.selectionStart ?? undefined);
  return new Suggestions<string>(input, {
    anchor,
    async search() {
      const query = UNFINISHED.exec(beforeCursor())?.[1];
      if (!query) return undefined;
      // Whoever writes can do without.
      const hashtags = await mainChannel.request('store:hashtag:getCollection', { query, ...QUIETLY });
      return hashtags.models.slice(0, MOST_SHOWN).map((hashtag) => `#${hashtag.get('value')}`);
    },
    labelOf: String,
    pick(hashtag) {
      const before = beforeCursor();
      const start = before.replace(UNFINISHED, hashtag);
      input.value = start + input.value.slice(before.length);
      input.setSelectionRange(start.length, start.length);
      onPick(input.value);
    },
  });
}
