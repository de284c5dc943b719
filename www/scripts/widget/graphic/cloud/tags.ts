/* What a tag of a cloud says and does. */
import { T } from '@classic/shell/labels';
import type { CloudTag } from '@classic/widget/graphic/data';
import { runOn } from '@classic/widget/graphic/drawing';
import { callGlobal } from '@classic/widget/graphic/globals';

const isNew = ({ isnew }: CloudTag) => String(isnew) === '1';
const isGiven = (value: unknown) => value != null && value !== '';

export const levelOf = ({ level }: CloudTag) => (isGiven(level) ? Number(level) : undefined);

export function hintOf(tag: CloudTag): string | undefined {
  const { title, progr } = tag;
  if (!title) return undefined;
  if (isNew(tag)) return `${title} (${T('concept_new', 'nlyz')})`;
  return isGiven(progr) ? `${title} (${Number(progr) === 0 ? '+0' : progr}%)` : title;
}

/** The classes of the mark that tells how its weight has changed. */
export function evolutionOf(tag: CloudTag): string | undefined {
  if (tag.progr == null) return undefined;
  if (isNew(tag)) return 'icon-asterisk concept-evol-new';
  const change = Number.parseFloat(String(tag.progr));
  if (Number.isNaN(change)) return undefined;
  if (change === 0) return 'icon-eq concept-evol-equal';
  return change > 0 ? 'icon-up-dir concept-evol-up' : 'icon-down-dir concept-evol-down';
}

/** Words of documents are passed as values, and never become a part of a script. */
export function openTag(tag: CloudTag, jsFunc: string | undefined, link: Element, event: Event): void {
  const { onclick, tLink, winlevel = '', concept } = tag;
  if (onclick || jsFunc === 'none') return runOn(link, onclick || tLink, event);
  if (!tLink || !jsFunc) return;
  const widthAndMore = `650${winlevel}`
    .split(',')
    .map((text) => (/^\s*\d+\s*$/.test(text) ? Number(text) : text));
  callGlobal(jsFunc, event, tLink, 500, ...widthAndMore, concept.replaceAll("'", ' '));
}

/** Brings the levels of one day to 0 to 4. */
export function rescaleLevels(tags: CloudTag[]): void {
  const most = Math.max(-1, ...tags.map((tag) => levelOf(tag) ?? -1)) + 0.00001;
  for (const tag of tags) {
    const level = levelOf(tag) ?? 0;
    if (level > 0) tag.level = Math.min(4, Math.round((16 * (level + 0.000001)) / most));
  }
}
