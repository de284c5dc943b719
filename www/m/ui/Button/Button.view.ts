/*
 * Draws a button, or a link when `href` is given, and keeps the element in step with its options.
 * The setters record their values in `options`, from which the press handlers and a later drawing
 * read them. `initialize` runs the setters that need no more than the bare element; `onRender`
 * then fills the regions for ripple, tooltip and icon. Browser events arrive through listeners on
 * the element itself, and `onPress` passes a click on unless the button is disabled.
 */
import { html, safeUrl } from '@/lib/html';
import type { AnyView } from '@/lib/mvc';
import { div } from '@/ui/core/div';
import CircleRipple from '@/ui/internal/CircleRipple.view';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';
import UIView from '@/ui/UIView/UIView.view';
const SIZES = { xsmall: 'xs', small: 'sm', medium: 'md', large: 'lg' };
export type ButtonSize = keyof typeof SIZES;

export interface ButtonOptions {
  /** Further attributes of the element. */
  attr?: Record<string, string> | null;
  autofocus?: boolean;
  dense?: boolean;
  disabled?: boolean;
  /** Makes a link of the button. */
  href?: string | null;
  icon?: AnyView | null;
  size?: ButtonSize | null;
  /** One extra class. */
  style?: string | null;
  title?: string | null;
  tooltip?: string | RichTooltip | null;
  type?: 'submit' | 'reset' | 'button';
  onClick?(event: MouseEvent): void;
}

/** What all buttons created by code share. Triggers "click", "mouseenter" and "mouseleave" with the DOM event. */
export default class Button<O extends ButtonOptions = ButtonOptions> extends UIView<O> {
  declare private mouseHover: boolean;
  declare private currentSize?: ButtonSize;

  preinitialize() {
    this.mouseHover = false;
  }

  tagName() {
    return this.options.href ? 'a' : 'button';
  }

  className() {
    return 'btn';
  }

  regions() {
    return { ripple: '.ripple_container', icon: '.btn_icon' };
  }

  template() {
    return html`<span class="ripple_container"></span>
      <span class="btn_icon"></span>
      <span class="btn_labelWrapper"></span>`;
  }

  initialize() {
    const { dense, disabled, href, size, style, title, type } = this.options;
    this.setDense(Boolean(dense));
    this.setDisabled(Boolean(disabled));
    this.setHref(href);
    this.setSize(size);
    this.setStyle(style);
    this.setTitle(title);
    this.setType(type);
    // Not by `events()`: those who listen get the browser's own event.
    this.el.addEventListener('click', (event) => this.onPress(event));
    this.el.addEventListener('mousedown', (event) => this.startRipple(event));
    this.el.addEventListener('mouseenter', (event) => this.onMouseEnter(event));
    this.el.addEventListener('mouseleave', (event) => this.onMouseLeave(event));
  }

  onBeforeRender() {
    if (!this.isRendered()) return;
    // Drawing again would destroy the views that the options hold.
    this.detachChildView('icon');
    // The tooltip's place is appended beside the template's content, so a drawing loses it: the
    // region goes too, and `setTooltip` makes both anew. A `RichTooltip` from the options is
    // detached first because it is shown again, while one built from a text is simply built once
    // more.
    if (this.hasRegion('tooltip')) {
      if (this.options.tooltip instanceof RichTooltip) this.detachChildView('tooltip');
      this.removeRegion('tooltip');
    }
  }

  onRender() {
    const { attr, autofocus, icon, tooltip } = this.options;
    this.showChildView('ripple', new CircleRipple());
    this.setTooltip(tooltip);
    if (icon) this.showChildView('icon', icon);
    // Runs after `setTooltip`, so an `aria-label` given here replaces the one taken from the
    // tooltip. Classes are added to those already set, and empty parts are dropped because
    // `classList.add` throws on them: "a  b" gives a and b. `type` is left to `setType`.
    for (const [name, value] of Object.entries(attr ?? {})) {
      if (name === 'class') this.el.classList.add(...value.split(' ').filter(Boolean));
      else if (name !== 'type') this.el.setAttribute(name, value);
    }
    if (autofocus) this.el.focus();
  }

  onAttach() {
    // An element outside the document can't take focus, so the call in `onRender` works only for a
    // button redrawn in place; this one serves a button drawn before it was attached.
    if (this.options.autofocus) this.el.focus();
  }

  onPress(event: MouseEvent) {
    // A disabled link still receives clicks, so its navigation has to be stopped here.
    if (this.options.disabled) event.preventDefault();
    else this.triggerMethod('click', event);
  }

  onMouseEnter(event: MouseEvent) {
    this.mouseHover = true;
    this.trigger('mouseenter', event);
  }

  onMouseLeave(event: MouseEvent) {
    this.mouseHover = false;
    this.trigger('mouseleave', event);
  }

  isMouseHover(): boolean {
    return this.mouseHover;
  }

  startRipple(event: MouseEvent): void {
    if (!this.options.disabled) this.ripple()?.startRipple(event);
  }

  setDense(dense: boolean): void {
    this.options.dense = dense;
    this.el.classList.toggle('btn-dense', dense);
  }

  setDisabled(disabled: boolean): void {
    this.options.disabled = disabled;
    if (this.el instanceof HTMLButtonElement) this.el.disabled = disabled;
    else this.setAttribute('aria-disabled', disabled ? 'true' : null);
  }

  /**
   * `tagName` has already fixed the kind of element, so on a `button` a later address is merely
   * stored. On a link, an empty result of `safeUrl` removes the attribute.
   */
  setHref(href?: string | null): void {
    this.options.href = href;
    if (this.el instanceof HTMLAnchorElement) this.setAttribute('href', safeUrl(href) || null);
  }

  setIcon(icon: AnyView | null): void {
    this.options.icon = icon;
    if (!this.isRendered()) return;
    if (icon) this.showChildView('icon', icon);
    else this.getRegion('icon').empty();
  }

  /**
   * Null counts as medium. Going from medium to small removes `btn-md` and adds `btn-sm`; an
   * unknown name throws before any class has changed.
   */
  setSize(size?: ButtonSize | null): void {
    const name = size ?? 'medium';
    if (name === this.currentSize) return;
    if (!SIZES[name]) throw new Error(`Button size "${name}" unknown`);
    if (this.currentSize) this.el.classList.remove(`btn-${SIZES[this.currentSize]}`);
    this.el.classList.add(`btn-${SIZES[name]}`);
    this.currentSize = name;
    this.options.size = name;
  }

  setStyle(className?: string | null): void {
    // The old class is known only from the option, so it must be removed before the option is
    // overwritten.
    if (this.options.style) this.el.classList.remove(this.options.style);
    this.options.style = className;
    if (className) this.el.classList.add(className);
  }

  setTitle(title?: string | null): void {
    this.options.title = title;
    this.setAttribute('title', title);
  }

  /**
   * Without a type the browser would treat a button in a form as a submit button, hence the
   * default.
   */
  setType(type: ButtonOptions['type'] = 'button'): void {
    this.options.type = type;
    if (this.el instanceof HTMLButtonElement) this.el.type = type;
  }

  /** A text is shown below the button. */
  setTooltip(tooltip?: string | RichTooltip | null): void {
    this.options.tooltip = tooltip;
    if (!tooltip) {
      if (this.hasRegion('tooltip')) this.getRegion('tooltip').empty();
      return;
    }
    if (!this.hasRegion('tooltip')) {
      const place = div('js-btn-tooltip');
      this.el.append(place);
      this.addRegion('tooltip', { el: place });
    }
    this.el.classList.add('richTooltip_relativeWrapper');
    const view =
      tooltip instanceof RichTooltip
        ? tooltip
        : new RichTooltip({ position: 'bottom', primaryHtml: tooltip });
    this.showChildView('tooltip', view);
    // Read only after the view was shown, since its text comes from its drawn element.
    this.el.setAttribute('aria-label', view.el.textContent.trim());
  }

  protected ripple(): CircleRipple | undefined {
    return this.getChildView('ripple') as CircleRipple | undefined;
  }

  private setAttribute(name: string, value?: string | null): void {
    if (value) this.el.setAttribute(name, value);
    else this.el.removeAttribute(name);
  }
}
