/** A ticked box has no use for letters and arrows. */
const FIELD = 'input:not([type="checkbox"]), textarea, select, [contenteditable="true"]';

/** Whether a key was pressed in a field, where it enters or chooses something instead of being a command. */
export const isTyped = ({ target }: Event): boolean =>
  target instanceof Element && target.closest(FIELD) !== null;

/** Whether the user is in a field: what has just come on a slow line leaves him there. */
export const isWriting = (): boolean => Boolean(document.activeElement?.closest(FIELD));

/** What browsers say of a key that belongs to a composition; Safari has ended that by then. */
const COMPOSES = 229;
let composing: string | undefined;

/**
 * Accents and the letters of other scripts are put together first. Enter, Escape and the arrows choose one there: they
 * neither send a form nor close it.
 */
function keepToComposition(event: KeyboardEvent): void {
  const { key, keyCode, type } = event;
  if (type === 'keydown')
    composing = keyCode === COMPOSES && /^(Enter|Escape|Tab|Arrow)/.test(key) ? key : undefined;
  if (composing && composing === key) event.stopImmediatePropagation();
}

for (const type of ['keydown', 'keyup'] as const) window.addEventListener(type, keepToComposition, true);
