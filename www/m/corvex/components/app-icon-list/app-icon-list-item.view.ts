/*
 * Draws one entry of the application switcher from its model: a separator, a button in a row or a
 * clickable list item. The attributes "separator" and "inline" pick the shape, and className,
 * template and onRender each test them again, so a new shape has to be handled in all three. A
 * click on either clickable shape ends in onClick.
 */
import App from '@/app';
import { html, safeUrl } from '@/lib/html';
import { View, type Model } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

export interface AppIcon {
  /** A line between the others. */
  separator?: boolean;
  /** A button in a row; otherwise an entry of a list. */
  inline?: boolean;
  key?: string;
  additionalClassName?: string;
  label?: string;
  tooltip?: string;
  /** A glyph, or the address of a picture. */
  iconName?: string;
  icon?: string;
  /** What a click does: a request of the controller, or else an address to open. */
  callback?: string;
  url?: string;
}

/** One of the platform's applications, to switch to. */
export default class AppIconListItemView extends View<object, Model<AppIcon>> {
  tagName() {
    return 'span';
  }

  className() {
    const { separator, inline, additionalClassName = '', key } = this.model.attributes;
    if (separator) {
      return `zelk-separator zelk-separator--${inline ? 'vertical q-mx-xs' : 'horizontal'}`;
    }
    // Without an additional class the text starts with a space, which trim removes: the key "docs"
    // gives "app-icon navbar-app-icon-docs".
    return `${additionalClassName} app-icon navbar-app-icon-${key}`.trim();
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    const { separator, inline, label, tooltip, iconName } = this.model.attributes;
    if (separator) return html``;
    // A glyph wins over a picture when both are set.
    const icon = iconName ? html`<i class="icon icon-${iconName}"></i>` : this.drawPicture(inline ? 38 : 32);
    if (inline) {
      return html`<button
        zelk-btn
        flat
        ${!label && html`round`}
        label="${label}"
        title="${tooltip}"
        aria-label="${label || tooltip}"
        on-click="onClick"
      >
        ${icon}
      </button>`;
    }
    return html`<div zelk-item clickable class="${!iconName && 'app-icon-item--svg-icon'}" on-click="onClick">
      <span class="o-item__section o-item__section--side">${icon}</span>
      <span class="o-item__section o-item__section--main js-tree-menu-item-label">${label}</span>
    </div>`;
  }

  onRender() {
    const { separator, inline } = this.model.attributes;
    if (!separator) {
      // The root is a span, so without this a list entry would not be laid out as a block of its
      // own.
      if (!inline) this.el.style.display = 'block';
    } else if (App.isInKORVANEContext())
      Object.assign(this.el.style, { background: 'currentcolor', opacity: '0.3' });
  }

  onClick() {
    const { callback, url } = this.model.attributes;
    // The callback "goToDocs" becomes the request "controller:goToDocs". The cast lets a name that
    // is put together at run time pass as a plain string.
    if (callback) (mainChannel.request as (name: string) => unknown)(`controller:${callback}`);
    else if (url) window.location.assign(safeUrl(url));
  }

  private drawPicture(width: number) {
    const { icon, tooltip = '' } = this.model.attributes;
    return html`<img src="${safeUrl(icon)}" width="${width}" alt="${tooltip}" />`;
  }
}
