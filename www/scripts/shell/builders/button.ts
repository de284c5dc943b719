/*
 * Makes buttons that their maker keeps hold of as objects. `addButton` is the way in, as the class
 * isn't exported. The constructor builds the element, fills it through `set`, ties the click to
 * `onclick` and places it last. A container that is named by id may come later: the wait for it
 * gets the signal of the owner that `destroy` ends.
 */
import { html } from '@/lib/html';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { byId, whenPresent } from '@classic/shell/nodes';
import { Owner, removeNode } from '@classic/shell/owner';

export interface ButtonOptions {
  id?: string;
  type?: string;
  label?: Markup;
  /** Its tooltip, and the name of one that shows an icon alone. */
  title?: string;
  /** The element that gets it, or that element's id. */
  container?: HTMLElement | string;
  onclick?:
    | ((event: MouseEvent) => void)
    | { fn(event: MouseEvent, obj?: unknown): void; obj?: unknown; scope?: unknown };
  iconName?: string;
  /** Without an outline. */
  flat?: boolean;
  secondary?: boolean;
  cssClasses?: string[];
}

/** A button in the kit's look, which its maker can rename, disable and take away. */
class ClassicButton {
  readonly node: HTMLButtonElement;
  private readonly owner = new Owner();

  constructor(private readonly options: ButtonOptions) {
    const {
      id,
      type,
      label,
      title,
      iconName,
      flat,
      secondary,
      cssClasses = [],
      container,
      onclick,
    } = options;
    // Entries that don't apply are falsy and filtered out below. A flat button with the icon
    // `plus` and no label gets `mdc-button mdc-button--icon-only`; `secondary` counts only
    // together with `flat`.
    const classes = [
      'mdc-button',
      !flat && 'mdc-button--outlined',
      flat && secondary && 'mdc-button--secondary',
      flat && iconName && !label && 'mdc-button--icon-only',
      ...cssClasses,
    ];
    this.node = createNode(
      html`<button
        type="${type === 'submit' || type === 'reset' ? type : 'button'}"
        class="${classes.filter(Boolean).join(' ')}"
        ${id && html`id="${id}"`}
        ${title && html`title="${title}"`}
      ></button>`,
    );
    // Runs without a label too, since `set` also draws the icon.
    this.set('label', label ?? '');
    this.node.addEventListener('click', (event) => {
      // A plain function gets this object as `this`, not the element. The other form gets its
      // `obj` as second argument, and `scope` as `this` if there is one.
      if (typeof onclick === 'function') onclick.call(this, event);
      else onclick?.fn.call(onclick.scope ?? this, event, onclick.obj);
    });
    if (container) this.render(container);
  }

  set(...[name, value]: ['label', Markup] | ['disabled', boolean]): void {
    if (name === 'disabled') {
      this.node.disabled = value;
      return;
    }
    // The icon is drawn again with each label, because the new content takes the place of the old.
    const { iconName } = this.options;
    const icon = iconName && html`<i class="mdc-button__icon icon-${iconName}" aria-hidden="true"></i>`;
    showFragment(this.node, html`${asHtml(value)}${icon}`);
  }

  setStyle(property: string, value: string): void {
    this.node.style.setProperty(property, value);
  }

  destroy(): void {
    this.owner.end();
    removeNode(this.node);
  }

  private render(container: HTMLElement | string): void {
    // An element is used at once. An id is looked up first, and waited for only when nothing has
    // it yet; quoting it in the selector lets it hold characters such as a dot.
    const place = typeof container === 'string' ? byId(container) : container;
    if (place) place.append(this.node);
    else if (typeof container === 'string')
      whenPresent(`[id=${JSON.stringify(container)}]`, (found) => found.append(this.node), this.owner.signal);
  }
}

export function addButton(options: ButtonOptions): ClassicButton;
export function addButton(options?: ButtonOptions): ClassicButton | null;
export function addButton(options?: ButtonOptions): ClassicButton | null {
  if (!options) return null;
  // Written into the caller's own object, so the default is there to be read afterwards.
  options.type ??= 'button';
  return new ClassicButton(options);
}
