import { html, type Html } from '@/lib/html';

/** `true` sets an attribute without a value; `false` and `undefined` leave it out. */
export interface ButtonAttributes {
  class?: string;
  [name: string]: string | number | boolean | undefined;
}

/** A round button that shows an icon (its class, such as "icon-close") or a picture; the label is its name and its hint. */
export function iconButton(icon: string | Html, label: string, attributes: ButtonAttributes = {}): Html {
  const classes = `mdc-icon-button ${attributes.class ?? ''}`.trim();
  const all: ButtonAttributes = {
    type: 'button',
    title: label,
    'aria-label': label,
    ...attributes,
    class: classes,
  };
  const written = Object.entries(all).map(
    ([name, value]) => value !== false && value !== undefined && html` ${name}="${value}"`,
  );
  const picture = typeof icon === 'string' ? html`<i class="${icon}" aria-hidden="true"></i>` : icon;
  return html`<button ${written}>${picture}</button>`;
}
