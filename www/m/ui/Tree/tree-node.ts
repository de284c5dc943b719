import { html, safeUrl, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';

export interface TreeNode {
  id: Id;
  name: string;
  hasChildren?: boolean;
  /** They are loaded when the node opens, unless they are here. */
  children?: readonly this[];
  /** A number beside the name. */
  count?: number;
  /** A glyph's name, or markup. */
  icon?: string | Html;
  /** Its tooltip. */
  title?: string;
  /** Where a press on it leads. */
  href?: string;
  className?: string;
  /** It can be opened, but neither ticked nor selected. */
  disabled?: boolean;
  /** It is left out when its branch is drawn. */
  hidden?: boolean;
  /** Whether it is open at the start; otherwise it is when it comes with `children`. */
  expanded?: boolean;
}

/** A button at the end of a node's row, or a link that opens in another window. */
export interface TreeAction {
  name: string;
  label: string;
  icon: string;
  href?: string;
  /** For one that switches something; while that is on, the button stays in sight. */
  pressed?: boolean;
}

export function nodeContent({ name, icon, count, href, disabled }: TreeNode): Html {
  return html`${typeof icon === 'string' ? html`<i class="tree__icon icon icon-${icon}"></i>` : icon}
  ${
    href && !disabled
      ? html`<a class="tree__name" href="${safeUrl(href)}" tabindex="-1">${name}</a>`
      : html`<span class="tree__name">${name}</span>`
  }
  ${count !== undefined && html`<span class="tree__count">${count}</span>`}`;
}

export function actionButton({ name, label, icon, href, pressed }: TreeAction): Html {
  const attributes = html`class="tree__action" data-action="${name}" title="${label}" aria-label="${label}"`;
  const glyph = html`<i class="icon icon-${icon}"></i>`;
  return href
    ? html`<a ${attributes} href="${safeUrl(href)}" target="_blank" rel="noopener">${glyph}</a>`
    : html`<button
        ${attributes}
        type="button"
        ${pressed !== undefined && html`aria-pressed="${String(pressed)}"`}
      >
        ${glyph}
      </button>`;
}
