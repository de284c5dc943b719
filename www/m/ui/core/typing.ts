/** A ticked box has no use for letters and arrows. */
const FIELD = 'input:not([type="checkbox"]), textarea, select, [contenteditable="true"]';

/** Whether a key was pressed in a field, where it enters or chooses something instead of being a command. */
export const isTyped = ({ target }: Event): boolean =>
  target instanceof Element && target.closest(FIELD) !== null;
