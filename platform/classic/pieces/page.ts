import type { Call } from '../../core/call';
import { localeOf } from '../../core/dates';
import { html, type HtmlValue } from '../../core/html';
import { labelled, words } from '../../core/words';

export interface Button {
  label: string;
  /** A script, written with `js`. */
  onclick: string;
  icon?: string;
  /** Filled, as the one main thing to do; or its icon alone. */
  look?: 'main' | 'icon';
  /** How many rows it wants ticked, and what says so. It looks ready once they are. */
  ticks?: { least: 1 | 2; hint: string };
}

/**
 * A round button that shows an icon (its class, such as "icon-close"); the label is its name and its hint. An attribute
 * that is false or undefined is left out.
 */
export function iconButton(icon: string, label: string, attributes: Record<string, HtmlValue> = {}) {
  const { class: more, ...others } = attributes;
  const all: Record<string, HtmlValue> = { type: 'button', title: label, 'aria-label': label, ...others };
  const written = Object.entries(all).map(
    ([name, value]) => value !== false && value !== undefined && html` ${name}="${value}"`,
  );
  return html`<button class="mdc-icon-button${more && html` ${more}`}" ${written}>
    <i class="${icon}" aria-hidden="true"></i>
  </button>`;
}

export function button({ label, onclick, icon, look, ticks }: Button) {
  if (look === 'icon') return iconButton(`icon-${icon}`, label, { onclick });
  return html`<button
    type="button"
    class="mdc-button ${look && 'mdc-button--unelevated'}"
    onclick="${onclick}"
    ${ticks && html`data-ticks="${ticks.least}" title="${ticks.hint}"`}
  >
    ${icon && html`<i class="icon-${icon}" aria-hidden="true"></i>`}${label}
  </button>`;
}

/** The button that a row begins its actions with. */
export const editButton = (call: Call, subject: string, onclick: string): Button => ({
  label: labelled(call, call.say(words('Edit', 'Modifier')), subject),
  icon: 'pencil',
  look: 'icon',
  onclick,
});

export const buttonBar = (buttons: (Button | false)[]) =>
  html`<div class="menu_actions">${buttons.map((one) => one && button(one))}</div>`;

/** The head of a right pane, as the client's `HeaderMenu` draws it. */
export const header = (title: string, subTitle: HtmlValue = '', end?: HtmlValue) =>
  html`<div class="header-barre-menu-haute">
    <div class="menu-gauche">
      <div class="title">
        <div class="big-title" role="heading" aria-level="1">${title}</div>
        <div class="sub-title">${subTitle}</div>
      </div>
      ${end}
    </div>
  </div>`;

/** What follows the changes that the user makes in a page of the portal over it. */
export const followed = (id: string, content: HtmlValue) =>
  html`<div id="${id}" data-followed>${content}</div>`;

export interface SideEntry {
  label: string;
  onclick: string;
  selected?: boolean;
  count?: number;
}

/** A menu of a left pane, as the client's `FieldsetSelector` draws it. */
export function sideMenu(key: string, title: string, entries: SideEntry[]) {
  const item = ({ label, onclick, selected, count }: SideEntry) =>
    html`<button
      type="button"
      class="h_fieldset_item mdc-list-item ${selected && 'selected'}"
      aria-current="${String(Boolean(selected))}"
      onclick="${onclick}"
    >
      ${label}${count !== undefined && html`<span class="h_fieldset_count">${count}</span>`}
    </button>`;
  return html`<div id="h_fieldset_${key}" class="h_fieldset">
    <div class="h_fieldset_lg">${title}</div>
    <div class="h_fieldset_ct">${entries.map(item)}</div>
  </div>`;
}

/** Seconds since 1970, as the client writes them: "26/12/2026 13:40". */
export const dateTime = ({ language }: Call, seconds: number) =>
  new Date(seconds * 1000)
    .toLocaleString(localeOf(language), { dateStyle: 'short', timeStyle: 'short' })
    .replace(',', '');

/** Which items of a list a page shows, such as "1-20 of 1,530"; `offset` stand before them. */
export function writeRange(call: Call, offset: number, count: number, total: number): string {
  const [first, last, all] = [offset + 1, offset + count, total].map((one) =>
    one.toLocaleString(call.language),
  );
  return call.say(words(`${first}-${last} of ${all}`, `${first}-${last} sur ${all}`));
}
