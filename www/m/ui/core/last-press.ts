let pressed: Element | null = null;

const notePress = ({ target }: Event) => void (pressed = target as Element);
for (const type of ['pointerdown', 'keydown', 'click'])
  document.addEventListener(type, notePress, { capture: true, passive: true });

/** Where the user has acted last. */
export const lastPressed = () => pressed;

/** What he has asked by: a button, or a switch or choice that is saved at once. */
export const pressedControl = () => pressed?.closest<HTMLElement>('button, .mdc-switch, select');
