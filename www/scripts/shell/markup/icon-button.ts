import type { Html } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';
import { createNode } from './fragments';

/** The kit's icon button as an element that hears its presses. */
export function createIconButton(
  icon: string | Html,
  label: string,
  press: (event: MouseEvent) => unknown,
  className?: string,
): HTMLButtonElement {
  const button = createNode<HTMLButtonElement>(iconButton(icon, label, { class: className }));
  button.addEventListener('click', (event) => void press(event));
  return button;
}
