import { sendGuarded } from '@/ui/core/input-guard';

const last = new Map<string, Promise<unknown>>();

/** Sends the changes of one thing, by its name, one after the other: the server keeps the one that comes last. */
export function sendInTurn<T>(name: string, send: () => Promise<T>): Promise<T> {
  const before = last.get(name);
  // A reload would drop what waits for its turn.
  const sending = sendGuarded(before ? before.then(send) : send());
  const settled = sending.then(
    () => {},
    () => {},
  );
  last.set(name, settled);
  void settled.then(() => last.get(name) === settled && last.delete(name));
  return sending;
}
