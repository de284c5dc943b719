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

/**
 * A tooltip that lives inside its widget, whose element has the class "richTooltip_relativeWrapper". It shows while
 * the pointer or the focus is there.
 */
export default class RichTooltip extends UIView<RichTooltipOptions> {
  declare private wrapper: Element;
  declare private listening?: AbortController;
  declare private stopFollowing?: () => void;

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

  onAttach() {
    this.wrapper = this.el.closest('.richTooltip_relativeWrapper') ?? this.el.parentElement!;
    this.listening = new AbortController();
    const { signal } = this.listening;
    this.wrapper.addEventListener('pointerenter', () => this.computePosition(), { signal });
    this.wrapper.addEventListener('pointerleave', () => this.hide(), { signal });
    this.wrapper.addEventListener('focusin', () => this.computePosition(), { signal });
    this.wrapper.addEventListener('focusout', () => this.hide(), { signal });
    this.wrapper.addEventListener('click', () => this.hide(), { signal });
  }

  onBeforeDestroy() {
    this.listening?.abort();
    this.hide();
  }

  setPrimaryHtml(content: TooltipContent): void {
    this.options.primaryHtml = content;
    this.render();
  }

  /** Shows the tooltip beside its widget. */
  computePosition(): void {
    if (this.stopFollowing || !this.el.isConnected || !this.el.hasChildNodes()) return;
    const { position, relativePositionX, relativeParentSelector } = this.options;
    const anchor = relativeParentSelector && this.el.closest(relativeParentSelector);
    this.el.style.marginLeft = relativePositionX ? `${relativePositionX}px` : '';
    this.el.togglePopover(true);
    this.stopFollowing = place(this.el, anchor || this.wrapper, {
      placement: position!,
    });
  }

  hide(): void {
    this.stopFollowing?.();
    this.stopFollowing = undefined;
    if (this.el.isConnected) this.el.togglePopover(false);
  }
}
