import { html } from '@/lib/html';
import type RichTooltip from '@/ui/Tooltip/RichTooltip.view';
import Icon, { type IconOptions } from './Icon.view';

export interface FontIconOptions extends IconOptions {
  tooltip?: RichTooltip | null;
}

/** The icon of buttons, chips and rows that code creates. */
export default class FontIcon extends Icon<FontIconOptions> {
  regions() {
    return { tooltip: '.js-fontIcon-tooltip' };
  }

  template() {
    return html`<span class="js-fontIcon-tooltip"></span>`;
  }

  onBeforeRender() {
    // Drawing again would destroy the view that the options hold.
    if (this.isRendered()) this.detachChildView('tooltip');
  }

  onRender() {
    const { tooltip } = this.options;
    if (tooltip) this.setTooltip(tooltip);
  }

  setTooltip(tooltip?: RichTooltip | null): void {
    this.options.tooltip = tooltip;
    this.el.classList.toggle('richTooltip_relativeWrapper', Boolean(tooltip));
    if (!tooltip) {
      this.getRegion('tooltip').empty();
      this.el.removeAttribute('tabindex');
      return;
    }
    this.showChildView('tooltip', tooltip);
    // What only a pointer can reach says nothing to the others.
    this.el.tabIndex = 0;
    this.el.role = 'img';
    this.el.ariaLabel = tooltip.el.textContent.trim();
  }
}
