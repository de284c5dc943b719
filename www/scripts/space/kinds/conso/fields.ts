/* What the consultation widgets' bars and forms are made of. */
import { addSelector, type SelectorOptions } from '@classic/shell/builders/form-fields';
import { createNode } from '@classic/shell/markup/fragments';
import { ownerOf } from '@classic/shell/owner';
import { hideTooltip, showTooltip } from '@classic/shell/tools';
import { html } from '@/lib/html';

/** The ids of these fields repeat from one widget to the next, so a label can't find its control by them. */
export function tieLabel(field: HTMLElement, name?: string): HTMLElement {
  const label = field.querySelector('label')!;
  const control = field.querySelector<HTMLElement>('input, select, textarea')!;
  label.removeAttribute('for');
  control.setAttribute('aria-label', name ?? label.textContent.trim());
  label.addEventListener('click', () => (control.matches('input') ? control.click() : control.focus()));
  return field;
}

/** A selector of a bar, whose choice 0 stands for "all". */
export const filterSelector = (options: SelectorOptions) =>
  tieLabel(addSelector({ sep: 'sep2 filter', firstElement: 0, ...options }));

export const valueIn = (root: Element | null, name: string) =>
  root?.querySelector<HTMLInputElement>(`[name="${name}"]`)?.value;

/** Draws some fields again; the one that had the focus gets it back. */
export function keepingFocus(root: Element | null, draw: () => void): void {
  const focused = document.activeElement;
  const name = root?.contains(focused) && focused?.getAttribute('name');
  draw();
  if (name) root?.querySelector<HTMLElement>(`[name="${name}"]`)?.focus();
}

export function helpIcon(text: string): HTMLElement {
  const icon = createNode(
    html`<span class="help_tooltip_img" role="img" tabindex="0" aria-label="${text}"
      ><i class="icon-help-circle" aria-hidden="true"></i
    ></span>`,
  );
  icon.addEventListener('mousemove', (event) => showTooltip(event, html`${text}`));
  icon.addEventListener('focus', () => {
    const { left: clientX, top: clientY } = icon.getBoundingClientRect();
    showTooltip({ clientX, clientY }, html`${text}`);
  });
  for (const type of ['mouseleave', 'blur']) icon.addEventListener(type, hideTooltip);
  ownerOf(icon).onEnd(hideTooltip);
  return icon;
}
