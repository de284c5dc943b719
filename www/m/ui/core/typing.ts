/** A ticked box has no use for letters and arrows. */
const FIELD = 'input:not([type="checkbox"]), textarea, select, [contenteditable="true"]';

/** Whether a key was pressed in a field, where it enters or chooses something instead of being a command. */
export const isTyped = ({ target }: Event): boolean =>
  target instanceof Element && target.closest(FIELD) !== null;

/** Whether the user is in a field: what has just come on a slow line leaves him there. */
export const isWriting = (): boolean => Boolean(document.activeElement?.closest(FIELD));

/**
 * Who opens a form on a slow line types before it shows. Until then his letters are no commands of the page below, and don't
 * press the button again that he has just used. With a place given, only those that reach it are held.
 */
export async function holdKeys<T>(opening: PromiseLike<T>, place?: Element): Promise<T> {
  const hold = (event: KeyboardEvent) => {
    const { altKey, ctrlKey, key, metaKey } = event;
    const isText = key.length === 1 || key === 'Backspace' || key === 'Delete' || key === 'Enter';
    if (!isText || altKey || ctrlKey || metaKey || isTyped(event)) return;
    if (place && event.target !== place) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  window.addEventListener('keydown', hold, true);
  try {
    return await opening;
  } finally {
    window.removeEventListener('keydown', hold, true);
  }
}
