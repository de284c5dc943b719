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

interface Typing {
  /** What was typed until then, unless the user has turned to something else meanwhile. */
  end(): string | undefined;
}

/**
 * Keeps letters from the page, and remembers them. A press, and a letter that isn't meant, show that the user has turned to
 * something else. Unless `onTurn` ends it then, what he types after a press is for what that has asked for.
 */
function takeLetters(
  isMeant: (event: KeyboardEvent) => boolean,
  { place, onTurn }: { place?: Element; onTurn?(): void } = {},
): Typing {
  let typed: string | undefined = '';
  const from = document.activeElement;
  const listening = new AbortController();
  const options = { capture: true, signal: listening.signal };
  const turn = () => {
    typed = undefined;
    onTurn?.();
  };
  const press = () => {
    turn();
    if (!onTurn) typed = '';
  };
  /** Whoever has gone on to another button by the keyboard presses that one. */
  const pressesNext = ({ key, target }: KeyboardEvent) =>
    typed === undefined && (key === 'Enter' || key === ' ') && target !== from && target !== document.body;
  /** Such as one that asks for the field once more. A space may also be the next letter. */
  const pressesInPlace = ({ key, target }: KeyboardEvent) =>
    (key === 'Enter' || (key === ' ' && !typed)) &&
    target instanceof HTMLButtonElement &&
    place?.contains(target) === true;
  const take = (event: KeyboardEvent) => {
    if (pressesInPlace(event)) return;
    if (pressesNext(event)) return press();
    const isWriting = isLetter(event);
    if (TURNS.test(event.key) || (isWriting && !isMeant(event))) return turn();
    if (!isWriting) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (event.key === 'Backspace') typed = typed?.slice(0, -1);
    // Who holds a key down is giving a command.
    else if (event.key.length === 1 && !event.repeat && typed !== undefined) typed += event.key;
  };
  window.addEventListener('keydown', take, options);
  window.addEventListener('pointerdown', ({ target }) => place?.contains(target as Node) || press(), options);
  return {
    end() {
      listening.abort();
      return typed;
    },
  };
}

/**
 * Until then, letters are no commands of the page, and don't press the button again that the user has just used. With a place
 * given, only those that reach it are held. Those in fields are held only for who was typing elsewhere, and none for who has
 * gone on to another place: `isHere` tells.
 */
export async function holdKeys<T>(
  until: PromiseLike<T>,
  place?: Element,
  { inFields = false, isHere = (): boolean => true } = {},
): Promise<T> {
  const typing = takeLetters(
    (event) => isHere() && (inFields || !isTyped(event)) && (!place || event.target === place),
  );
  try {
    return await until;
  } finally {
    typing.end();
  }
}

const isEmptyField = (element: Element | null) =>
  element?.matches('input, textarea') === true && (element as HTMLInputElement).value === '';

/** A form may need its code first, and then what it shows. */
let ahead: { typing: Typing; isHere(): boolean; steps: number; arrive?(): void } | undefined;

function collectAhead(isHere: () => boolean): NonNullable<typeof ahead> {
  const all: NonNullable<typeof ahead> = {
    typing: takeLetters((event) => {
      all.arrive?.();
      return ahead === all && isHere() && !isTyped(event);
    }),
    isHere,
    steps: 0,
  };
  return all;
}

/**
 * Who opens a form on a slow line types before it shows. His letters are no commands of the page below: the field that
 * then has the focus gets them, if it is empty. Whoever has gone on to another place keeps them: `isHere` tells.
 */
export async function typeAhead<T>(opening: PromiseLike<T>, isHere = (): boolean => true): Promise<T> {
  if (!ahead?.isHere()) ahead = collectAhead(isHere);
  const all = ahead;
  const step = (all.steps += 1);
  const end = () => {
    // The next step has begun, or the user has asked for something else, which may come first.
    if (step !== all.steps) return;
    all.steps += 1;
    if (ahead === all) ahead = undefined;
    const typed = all.typing.end();
    if (typed && isHere() && isEmptyField(document.activeElement))
      document.execCommand('insertText', false, typed);
  };
  try {
    return await opening;
  } finally {
    // The next step begins, or the form takes the focus, once this one is told. The next key may be faster than the timer.
    const before = document.activeElement;
    all.arrive = () => document.activeElement !== before && end();
    setTimeout(end);
  }
}

/**
 * Keeps what is typed for a field that is still on its way. The answer of `end` is undefined when the user has turned to
 * something else meanwhile, or what he was waiting for has left the page. A press in the place is none of these: it may ask
 * for the field once more.
 */
export function collectTyping(place?: Element): Typing {
  const typing = takeLetters((event) => !isTyped(event) && place?.isConnected !== false, {
    place,
    onTurn: () => typing.end(),
  });
  return typing;
}
