import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { div } from '@/ui/core/div';
import RichTooltip, { isSought } from '@/ui/Tooltip/RichTooltip.view';
import ZELKComponent from './component';

/** The base of in-house widgets with a tooltip, which a child with `zelk-tooltip` brings. */
export default class ZELKTooltipComponent<
  P extends object = Record<string, unknown>,
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
> extends ZELKComponent<P, O, M, C> {
  /** What the template wants to see in the tooltip: for screens that show it at times. */
  declare $tooltip?: HTMLElement;
  declare private tooltipContent?: HTMLElement | null;
  declare private tooltip?: RichTooltip;

  tooltipPosition(): 'bottom' | 'right' {
    return 'bottom';
  }

  /** Replaces the tooltip by one that shows this element, or by none. */
  setTooltip(content?: HTMLElement | null): void {
    this.dropTooltip();
    this.tooltipContent = content;
    this.el.classList.toggle('richTooltip_relativeWrapper', Boolean(content));
  }

  /** Takes the tooltip's content out of the markup. */
  protected takeTooltip(text?: string): void {
    const child = this.el.querySelector<HTMLElement>(':scope > [zelk-tooltip]');
    child?.remove();
    const content = child ?? (text ? div('', text) : undefined);
    if (!content) return;
    this.$tooltip = content;
    this.setTooltip(content);
  }

  /** Makes the tooltip when it is first wanted: lists have thousands. */
  protected showTooltip(): void {
    if (!this.tooltipContent || this.tooltip) return;
    this.tooltip = new RichTooltip({
      position: this.tooltipPosition(),
      primaryHtml: this.tooltipContent,
    }).render();
    this.el.append(this.tooltip.el);
    this.listenToOnce(this, 'before:render before:destroy', this.dropTooltip);
    this.tooltip.computePosition();
  }

  protected showTooltipInFocus(): void {
    this.el.addEventListener('focusin', ({ target }) => isSought(target) && this.showTooltip());
  }

  private dropTooltip(): void {
    this.tooltip?.destroy();
    this.tooltip = undefined;
  }
}
