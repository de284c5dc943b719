/*
 * Builds the markup of one tree entry from a server record: an icon, a name with its counter and,
 * where asked for, a feed link and a pin button. The tree view calls `buildhtml` for the entries
 * it draws, and uses `counter` and `countText` again to change a count in place. The `data-action`
 * attributes name what a button does, and the tree carries it out.
 */
import { T } from '@classic/shell/labels';
import { html, noHtml, safeUrl, serverHtml, type Html } from '@/lib/html';
import { isIconMarkup, keyOf, kindOf, type DataNode } from './tree-data';

const ICONS: Record<string, string> = {
  0: 'folder',
  1: 'folder-edit',
  2: 'folder-lock',
  3: 'building',
  4: 'user',
  5: 'binoculars',
  6: 'movie-open',
  ugrp: 'users',
  usr: 'user',
  rss: 'rss',
  cairnel: 'cairnel-logo',
};

/**
 * An attribute's name stands outside the quotes, where a space would end it: 'a b' would make two
 * attributes, so such a key is left out.
 */
const ATTRIBUTE_NAME = /^[a-z][\w:.-]*$/i;

export interface Entry {
  anchor: string;
  node: DataNode;
  hasAction: boolean;
  count: number;
  /** A count of zero has its element too. */
  keepsCounter: boolean;
  rssLink?: string;
  pin?: { id: string; isPinned: boolean };
}

/**
 * `hasOwn` keeps a kind such as 'constructor' from finding what the object inherits. Kind 0 is
 * valid, hence the test for undefined: it gives 'qiv-tree__icon treeicon0 icon-folder'.
 */
export function getIconClasses(kind: DataNode['i']): string {
  const icon = kind !== undefined && Object.hasOwn(ICONS, kind) && ICONS[kind];
  return icon ? `qiv-tree__icon treeicon${kind} icon-${icon}` : '';
}

export const countText = (count: number) => (count > 0 ? `(${count})` : '');

export const counter = (count: number) => html`<span class="tree-count" dir="ltr">${countText(count)}</span>`;

function icon(kind: DataNode['i']): Html {
  if (isIconMarkup(kind)) return serverHtml(kind);
  const classes = getIconClasses(kind);
  return classes ? html`<i class="${classes}" aria-hidden="true"></i>` : noHtml;
}

function pinButton(isPinned: boolean): Html {
  return html`<button
    type="button"
    class="tree__action qiv-tree__pin-icon ${isPinned ? 'toPinSelected' : 'toPin'}"
    data-action="pin"
    title="${T('diff_pin_section')}"
    aria-label="${T('diff_pin_section')}"
    aria-pressed="${String(isPinned)}"
  >
    <i class="icon icon-pin" aria-hidden="true"></i>
  </button>`;
}

/** The markup of one entry, whose ids, classes and attributes the server's pages and other screens address. */
export function buildhtml({ anchor, node, hasAction, count, keepsCounter, rssLink, pin }: Entry): Html {
  // The record's own class is taken out of its attributes to be joined with the label's, since
  // HTML ignores a second `class`.
  const { r: id, n: name, t: tooltip, attrs: { class: ownClass, ...attrs } = {} } = node;
  const extras = html`${tooltip && html`title="${tooltip}"`}
  ${Object.entries(attrs).map(([key, value]) => ATTRIBUTE_NAME.test(key) && html` ${key}="${value}"`)}`;
  const classes = [ownClass, 'treeviewItem__label-container'].filter(Boolean).join(' ');
  const attributes = html`id="${anchor}_rub_${keyOf(node)}" class="${classes}" ${extras}`;
  const content = html`${icon(node.i)}<span
      id="${anchor}_object_${keyOf(node)}"
      class="${node.c ? `${node.c} hierlist` : 'hierlist'}"
      data-label="${name}"
      data-tree-id="${id}"
      data-tree-level="${kindOf(node)}"
      >${name}${(count > 0 || keepsCounter) && counter(count)}</span
    >`;
  const rss =
    rssLink &&
    html`<a
      id="${anchor}_rubrss_${id}"
      class="tree__action"
      data-action="rss"
      href="${safeUrl(rssLink)}"
      aria-label="RSS"
      ${extras}
      >${icon('rss')}</a
    >`;
  // One element must hold it all, because the tree puts its mark on the first child of the cell. A
  // node that can't be pinned keeps an empty span.
  return html`<div class="treeviewItem">
    ${hasAction ? html`<a ${attributes}>${content}</a>` : html`<div ${attributes}>${content}</div>`} ${rss}
    ${pin && html`<span id="${pin.id}">${node.pinable !== false && pinButton(pin.isPinned)}</span>`}
  </div>`;
}
