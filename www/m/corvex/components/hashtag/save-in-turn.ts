import type Hashtag from '@/corvex/models/hashtag.model';
import type { Collection } from '@/lib/mvc';
import { sendGuarded } from '@/ui/core/input-guard';

type Save = (chosen: readonly Hashtag[]) => PromiseLike<unknown>;

/**
 * Saves one choice after the other, since each request names all hashtags: what the user changes begins with what the change
 * before has left in the list.
 */
export function saveInTurn(hashtags: Collection<Hashtag>, save: Save): Save {
  let last: PromiseLike<unknown> = Promise.resolve();
  return (chosen) => {
    const added = chosen.filter((hashtag) => !hashtags.includes(hashtag));
    const removed = hashtags.filter((hashtag) => !chosen.includes(hashtag));
    const isKept = (hashtag: Hashtag) => !removed.includes(hashtag) && !added.includes(hashtag);
    const send = () => save([...hashtags.filter(isKept), ...added]);
    // A reload would drop what waits for its turn.
    return (last = sendGuarded(last.then(send, send)));
  };
}
