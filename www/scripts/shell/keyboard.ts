import { isTyped } from '@/lib/typing';
import { KeyCodes } from './events';
import { TOOLS } from './tools';

/** The keys that are held down, by their codes. What is typed into a field doesn't count. */
export const keys: Record<number, boolean> = {};

export function followKeys(): void {
  window.addEventListener('keydown', (event) => {
    keys[event.keyCode] = !isTyped(event) && !event.ctrlKey && !event.metaKey;
  });
  window.addEventListener('keyup', (event) => (keys[event.keyCode] = false));
  // A key that is let go in another window never says so.
  window.addEventListener('blur', () => Object.keys(keys).forEach((code) => (keys[Number(code)] = false)));
}

export const KeyboardEventTools = {
  getKeyEventName: () => 'keyup',

  getKeyCode: (event: KeyboardEvent) => event.keyCode || event.which || false,

  getTargetNodeName({ target }: Event): string {
    const element = target instanceof Text ? target.parentElement : target;
    return element instanceof Element ? element.tagName.toUpperCase() : '';
  },

  /** Whether the event is that key's, given by its code or its letter, and wasn't typed into a field. */
  testKey(event: KeyboardEvent, key: number | string, preventFromInput = true): boolean {
    const letter = typeof key === 'number' ? String.fromCharCode(key) : key;
    const code = KeyboardEventTools.getKeyCode(event);
    if (code !== letter.charCodeAt(0) && code !== letter.toUpperCase().charCodeAt(0)) return false;
    return !preventFromInput || !isTyped(event);
  },

  isDeleteKey: (event: KeyboardEvent): boolean =>
    KeyboardEventTools.testKey(event, TOOLS.isMacOS() ? KeyCodes.KEY_BACKSPACE : KeyCodes.KEY_DELETE),
};
