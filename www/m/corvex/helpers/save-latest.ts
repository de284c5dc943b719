/**
 * Saves an arrangement that the user may change again at once. One request runs at a time, since the server could take two
 * in the wrong order: what has changed meanwhile goes with the next one. After a failure nothing does, and `undo` brings
 * back what the server has.
 */
export function saveLatest(save: () => PromiseLike<unknown>, undo: () => void): () => Promise<void> {
  let [isRunning, isChanged] = [false, false];
  return async () => {
    isChanged = true;
    if (isRunning) return;
    isRunning = true;
    try {
      while (isChanged) {
        isChanged = false;
        await save();
      }
    } catch {
      isChanged = false;
      undo();
    } finally {
      isRunning = false;
    }
  };
}
