import type { Owner } from '@classic/shell/owner';

/** So many failed answers in a row end a wait. */
export const MOST_FAILURES = 3;

interface Look {
  owner: Owner;
  /** Between a failure and the next try, in milliseconds. */
  delay: number;
  look(signal: AbortSignal): Promise<void>;
  giveUp(error: unknown): void;
}

/** One look at a computation, which outlasts a few failed answers and ends with its owner. */
export async function lookPatiently(given: Look, failures = 0): Promise<void> {
  const { owner, delay } = given;
  try {
    await given.look(owner.signal);
  } catch (error) {
    if (owner.hasEnded) return;
    if (failures + 1 < MOST_FAILURES) owner.later(delay, () => void lookPatiently(given, failures + 1));
    else given.giveUp(error);
  }
}
