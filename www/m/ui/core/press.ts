/** What answers the keyboard by itself. */
const CONTROLS = 'a[href], button, input, select, textarea';
const pressable = new WeakSet<EventTarget>();

/** Lets the keyboard reach an element and press it as it presses a button. */
export function makePressable(element: HTMLElement): void {
  if (element.matches(CONTROLS)) return;
  element.tabIndex = 0;
  // What stands inside a button can't be reached by those who hear the page.
  if (!element.hasAttribute('role') && !element.querySelector(`${CONTROLS}, [role='button']`))
    element.setAttribute('role', 'button');
  pressable.add(element);
}

// One listener for all: lists have thousands of rows.
document.addEventListener('keydown', (event) => {
  if (event.key !== 'Enter' && event.key !== ' ') return;
  if (event.defaultPrevented || !pressable.has(event.target!)) return;
  event.preventDefault();
  (event.target as HTMLElement).click();
});
