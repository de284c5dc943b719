import { foldText } from '@/lib/helpers/helpers-string';
import { isTyped } from '@/lib/typing';

const TYPING_PAUSE = 600;
let typed = '';
let timer: ReturnType<typeof setTimeout> | undefined;

/** The item that begins with what has been typed; the same letter again finds the next one. */
function typeAhead(key: string, items: readonly HTMLElement[], current: number): HTMLElement | undefined {
  clearTimeout(timer);
  timer = setTimeout(() => (typed = ''), TYPING_PAUSE);
  typed += foldText(key);
  const again = [...typed].every((letter) => letter === typed[0]);
  const start = current + (again ? 1 : 0);
  const word = again ? typed[0]! : typed;
  return [...items.slice(start), ...items.slice(0, start)].find((item) =>
    foldText(item.textContent.trim()).startsWith(word),
  );
}

function target(event: KeyboardEvent, items: readonly HTMLElement[]): HTMLElement | undefined {
  const current = items.findIndex((item) => item.contains(event.target as Node));
  switch (event.key) {
    case 'ArrowDown':
      return items[(current + 1) % items.length];
    case 'ArrowUp':
      return items.at(Math.max(current, 0) - 1);
    case 'Home':
      return items[0];
    case 'End':
      return items.at(-1);
    default:
      return /^[^\s]$/u.test(event.key) ? typeAhead(event.key, items, Math.max(current, 0)) : undefined;
  }
}

/** Moves the focus among a menu's items: by the arrow keys, Home and End, and by an item's first letters. */
export function moveFocus(event: KeyboardEvent, items: readonly HTMLElement[]): void {
  if (event.defaultPrevented || event.ctrlKey || event.metaKey || event.altKey) return;
  if (isTyped(event)) return;
  const enabled = items.filter((item) => !item.matches('[disabled], .disabled, [aria-disabled="true"]'));
  const item = target(event, enabled);
  if (!item) return;
  event.preventDefault();
  item.focus();
}

/** The same for a menu that hears the key itself. */
export function moveInMenu(event: KeyboardEvent): void {
  const menu = event.currentTarget as Element;
  moveFocus(event, [...menu.querySelectorAll<HTMLElement>('[role="menuitem"]')]);
}
