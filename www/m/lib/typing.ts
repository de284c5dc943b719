/** A ticked box has no use for letters and arrows. */
const FIELD = 'input:not([type="checkbox"]), textarea, select, [contenteditable="true"]';

/** Whether a key was pressed in a field, where it enters or chooses something instead of being a command. */
export const isTyped = ({ target }: Event): boolean =>
  target instanceof Element && target.closest(FIELD) !== null;

/** Whether the user is in a field: what has just come on a slow line leaves him there. */
export const isWriting = (): boolean => Boolean(document.activeElement?.closest(FIELD));

/** A key that writes, or presses the button that has the focus. Text editors and filled-in forms send events without any. */
export function isLetter({ altKey, ctrlKey, key = '', metaKey }: Partial<KeyboardEvent>): boolean {
  const writes = key.length === 1 || key === 'Backspace' || key === 'Delete' || key === 'Enter';
  return writes && !altKey && !ctrlKey && !metaKey;
}

/**
 * Who opens a form on a slow line types before it shows. Until then his letters are no commands of the page below, and don't
 * press the button again that he has just used. With a place given, only those that reach it are held. Those in fields are
 * held only for who was typing elsewhere, and none for who has gone on to another place: `isHere` tells.
 */
export async function holdKeys<T>(
  opening: PromiseLike<T>,
  place?: Element,
  { inFields = false, isHere = (): boolean => true } = {},
): Promise<T> {
  const hold = (event: KeyboardEvent) => {
    if (!isHere() || !isLetter(event) || (isTyped(event) && !inFields)) return;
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

/** Keys of somebody who turns to something else. */
const TURNS = /^(Escape|Tab|Arrow|Page|Home|End|F\d)/;

/**
 * Keeps what is typed for a field that is still on its way. The answer of `end` is undefined when the user has turned to
 * something else meanwhile, or what he was waiting for has left the page. A press in the place is none of these: it may ask
 * for the field once more.
 */
export function collectTyping(place?: Element): { end(): string | undefined } {
  let typed: string | undefined = '';
  const listening = new AbortController();
  const options = { capture: true, signal: listening.signal };
  const turn = () => {
    typed = undefined;
    listening.abort();
  };
  const keep = (event: KeyboardEvent) => {
    if (isTyped(event) || TURNS.test(event.key) || place?.isConnected === false) return turn();
    if (!isLetter(event)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (event.key === 'Backspace') typed = typed!.slice(0, -1);
    else if (event.key.length === 1) typed += event.key;
  };
  window.addEventListener('keydown', keep, options);
  window.addEventListener('pointerdown', ({ target }) => place?.contains(target as Node) || turn(), options);
  return {
    end() {
      listening.abort();
      return typed;
    },
  };
}
