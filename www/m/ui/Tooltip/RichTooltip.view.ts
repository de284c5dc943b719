import type { Placement } from '@floating-ui/dom';
import { html, type Html } from '@/lib/html';
import { place } from '@/ui/core/place';
import UIView from '@/ui/UIView/UIView.view';

/** A plain text stays text. */
export type TooltipContent = string | Html | HTMLElement;

export interface RichTooltipOptions {
  position?: Placement;
  primaryHtml: TooltipContent;
  /** Moves the tooltip sideways, in pixels. */
  relativePositionX?: number;
  /** The part of its widget beside which the tooltip stands; else the whole widget. */
  relativeParentSelector?: string;
}

const WRAPPER = '.richTooltip_relativeWrapper';
const tooltips = new WeakMap<Element, RichTooltip>();
const shown = new Set<RichTooltip>();
/** The innermost widget with a tooltip that the pointer or the focus came to last. */
let wrapper: Element | null = null;

function hideAll() {
  for (const tooltip of shown) tooltip.hide();
}

function follow(target: EventTarget | null) {
  const next = target instanceof Element ? target.closest(WRAPPER) : null;
  if (next === wrapper) return;
  wrapper = next;
  hideAll();
  for (const element of wrapper?.querySelectorAll('.richTooltip') ?? []) {
    if (element.closest(WRAPPER) === wrapper) tooltips.get(element)?.computePosition();
  }
}

// For all of them at once: lists have thousands, and widgets may be put into the page by hand.
document.addEventListener('pointerover', ({ target }) => follow(target));
document.addEventListener('pointerout', ({ relatedTarget }) => relatedTarget ?? follow(null));
// After a press, as on an entry of its menu, a button may get the focus back: nobody asks what it is then.
export const isSought = (target: EventTarget | null) =>
  target instanceof Element && target.matches(':focus-visible');
document.addEventListener('focusin', ({ target }) => follow(isSought(target) ? target : null), true);
document.addEventListener('focusout', ({ relatedTarget }) => relatedTarget ?? follow(null));
// Buttons with a menu keep their clicks to themselves.
for (const type of ['click', 'keydown']) document.addEventListener(type, hideAll, { capture: true });

/**
 * A tooltip that lives inside its widget, whose element has the class "richTooltip_relativeWrapper". It shows while
 * the pointer or the focus is there.
 */
export default class RichTooltip extends UIView<RichTooltipOptions> {
  declare private stopFollowing?: () => void;

  initialize() {
    tooltips.set(this.el, this);
  }

  defaultOptions(): Partial<RichTooltipOptions> {
    return { position: 'bottom' };
  }

  className() {
    return 'richTooltip';
  }

  attributes() {
    return { popover: 'manual', role: 'tooltip' };
  }

  template() {
    const { primaryHtml } = this.options;
    return html`${primaryHtml instanceof HTMLElement ? null : primaryHtml}`;
  }

  onRender() {
    const { primaryHtml } = this.options;
    if (primaryHtml instanceof HTMLElement) this.el.replaceChildren(primaryHtml);
  }

  onBeforeDestroy() {
    this.hide();
  }

  setPrimaryHtml(content: TooltipContent): void {
    this.options.primaryHtml = content;
    this.render();
  }

  /** Shows the tooltip beside its widget. */
  computePosition(): void {
    if (shown.has(this) || !this.el.isConnected || !this.el.hasChildNodes()) return;
    const { position, relativePositionX, relativeParentSelector } = this.options;
    const anchor = this.el.closest(relativeParentSelector ?? WRAPPER) ?? this.el.closest(WRAPPER);
    hideAll();
    shown.add(this);
    this.el.style.marginLeft = relativePositionX ? `${relativePositionX}px` : '';
    this.el.togglePopover(true);
    this.stopFollowing = place(this.el, anchor ?? this.el.parentElement!, { placement: position! });
  }

  hide(): void {
    if (!shown.delete(this)) return;
    this.stopFollowing?.();
    if (this.el.isConnected) this.el.togglePopover(false);
  }
}
