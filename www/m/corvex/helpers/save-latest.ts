import { sendGuarded } from '@/ui/core/input-guard';

/**
 * Saves an arrangement that the user may change again at once. One request runs at a time, since the server could take two
 * in the wrong order: what has changed meanwhile goes with the next one. After a failure nothing does, and `undo` brings
 * back what the server has. The answer tells when all of it has ended.
 */
export function saveLatest(save: () => Promise<unknown>, undo: () => void): () => Promise<void> {
  let isChanged = false;
  let running: Promise<void> | undefined;
  async function run(): Promise<void> {
    try {
      while (isChanged) {
        isChanged = false;
        await save();
      }
    } catch (refusal) {
      isChanged = false;
      undo();
      throw refusal;
    } finally {
      running = undefined;
    }
  }
  return () => {
    isChanged = true;
    // A reload would drop what waits for its turn. The refusal is for those who wait for it to go on.
    return (running ??= sendGuarded(run()).catch(() => {}));
  };
}
