let press: Event | undefined;

const notePress = (event: Event) => void (press = event);
for (const type of ['pointerdown', 'keydown', 'click'])
  document.addEventListener(type, notePress, { capture: true, passive: true });

/** What the user has done last: whoever keeps it can tell later whether he has acted since. */
export const lastPress = () => press;

/** Where he has acted last. */
export const lastPressed = () => (press?.target ?? null) as Element | null;

/** What he has asked by: a button, or a switch or choice that is saved at once. */
export const pressedControl = () => lastPressed()?.closest<HTMLElement>('button, .mdc-switch, select');
