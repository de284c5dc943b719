import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml, type Markup } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { html, type Html } from '@/lib/html';

/* What the server's forms must hold before they are sent. Their fields have fixed ids. */

export interface Objection {
  message: Html;
  /** Where the user goes on. */
  field?: HTMLElement | null;
}

const REFUSED = 'inputtext_toolong_or_empty';
const EXHAUSTIVE = 1;

const input = (id: string) => byId<HTMLInputElement>(id);
const isEmpty = (field: HTMLInputElement | null) => field?.value.trim() === '';
const captionOf = (row: string) => byId(row)?.querySelector('.formfield');

/** Nothing passes, since the server has a default; a text doesn't. */
function isOutside(field: HTMLInputElement | null | undefined, highest: number): boolean {
  const value = Number(field?.value ?? '');
  return Boolean(field?.validity.badInput) || !(value >= 0 && value <= highest);
}

export function checkField(id: string, label: Markup): Objection | undefined {
  const field = input(id);
  if (!isEmpty(field)) return undefined;
  return { field, message: html`${T('alert_empty_field', 'coll')}: '${asHtml(label)}'.` };
}

/** An active subject files what it finds. */
const needsSection = () =>
  Boolean(input('active')?.checked) && ['', '0'].includes(input('hidden_syndication')?.value ?? '');

/** Takes the mark from the section's field once it has one. */
export function acceptSection(): void {
  if (!needsSection()) captionOf('input_syndication')?.classList.remove(REFUSED);
}

export function checkSubject(): Objection | undefined {
  const caption = captionOf('input_name');
  const noName = checkField('name', html`${caption?.textContent.trim()}`);
  caption?.classList.toggle(REFUSED, Boolean(noName));
  if (noName) {
    const accept = () => caption?.classList.remove(REFUSED);
    noName.field?.addEventListener('input', accept, { once: true });
    return noName;
  }
  const hasNoSection = needsSection();
  captionOf('input_syndication')?.classList.toggle(REFUSED, hasNoSection);
  if (!hasNoSection) return undefined;
  return {
    message: htmlLabel('main_no_sections'),
    field: byId('input_syndication')?.querySelector('button'),
  };
}

export function checkScenario(): Objection | undefined {
  const [name, containing, threshold] = [input('name'), input('containing'), input('threshold')];
  const maximum = byId('max_doc')?.querySelector('input');
  const empty = (label: string) => htmlLabel('alert_this_field_is_empty', label.toUpperCase());
  if (isEmpty(name)) return { field: name, message: empty(T('name')) };
  if (isEmpty(containing) && Number(input('selmode')?.value) === 0)
    return { field: containing, message: empty(T('coll_cf_must_contain')) };
  if (isOutside(threshold, 100)) return { field: threshold, message: htmlLabel('relevance_value') };
  if (isOutside(maximum, 999)) return { field: maximum, message: htmlLabel('alert_max_doc') };
  return undefined;
}

/** Shows the rows that the scenario's mode has a use for. */
export function updateScenarioMode(isSiteDiffMode = false): void {
  const weighs = Number(input('selmode')?.value) !== EXHAUSTIVE && !isSiteDiffMode;
  const rows = {
    seuil: weighs,
    strong: weighs,
    weak: weighs,
    max_doc: !isSiteDiffMode,
    deduplication: !isSiteDiffMode,
  };
  for (const [id, isShown] of Object.entries(rows))
    byId(id)?.style.setProperty('display', isShown ? '' : 'none');
}

/** One value for each name, the last one given; but a list ("sources[]") keeps all of its values. */
export function checkParams(query: string): string {
  const pairs = new Map<string, string[]>();
  for (const pair of query.split('&').filter(Boolean)) {
    const name = pair.split('=', 1)[0]!;
    const isList = /(\[\]|%5B%5D)$/i.test(name);
    pairs.set(name, [...(isList ? (pairs.get(name) ?? []) : []), pair]);
  }
  return [...pairs.values()].flat().join('&');
}
