/*
 * Draws a button with an icon, a title and a description, and reports a click as "choose". The
 * parent then controls its look through select and toggleTooltip, which work on the rendered
 * element and so must wait until it is drawn.
 */
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';

interface MenuItemOptions {
  icon: string;
  title: string;
  description: string;
}

/** One of the ways to add something to an entity. Triggers "choose". */
export default class AddInformationsMenuItemView extends View<MenuItemOptions> {
  tagName() {
    return 'button';
  }

  className() {
    return 'add-informations__item richTooltip_relativeWrapper';
  }

  attributes() {
    return { type: 'button' };
  }

  regions() {
    return { tooltip: '.js-tooltip' };
  }

  triggers() {
    return { click: 'choose' };
  }

  template() {
    const { icon, title, description } = this.options;
    return html`<i class="icon icon-${icon}" aria-hidden="true"></i>
      <span class="add-informations__text hiddenWhenReduced"
        ><b>${title}</b> <small>${description}</small></span
      >
      <span class="js-tooltip"></span>`;
  }

  onRender() {
    // The text inside can be hidden in the reduced drawer, so the button carries its name as an
    // attribute too.
    this.el.setAttribute('aria-label', this.options.title);
  }

  select(isSelected: boolean): void {
    this.el.querySelector('.icon')!.classList.toggle('primary', isSelected);
    // The state is written as "true" or "false", so an item that isn't chosen still says it can be
    // pressed.
    this.el.ariaPressed = String(isSelected);
  }

  /** Where there is no room for the text, it is shown beside the icon. */
  toggleTooltip(isShown: boolean): void {
    const { title, description } = this.options;
    const primaryHtml = html`<b>${title}</b><br />${description}`;
    // Each showing builds a new tooltip that replaces the last, so repeated calls don't pile up.
    if (isShown) this.showChildView('tooltip', new RichTooltip({ position: 'left', primaryHtml }));
    else this.getRegion('tooltip').empty();
  }
}
