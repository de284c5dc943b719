let press: Event | undefined;

const notePress = (event: Event) => void (press = event);
for (const type of ['pointerdown', 'keydown', 'click'])
  document.addEventListener(type, notePress, { capture: true, passive: true });

/** The user's last press or key. Compared later, it tells whether he has acted since. */
export const lastPress = () => press;

/** The element on which that was. */
export const lastPressed = () => (press?.target ?? null) as Element | null;

/** The control around it: a button, or a switch or choice that is saved at once. */
export const pressedControl = () => lastPressed()?.closest<HTMLElement>('button, .mdc-switch, select');
