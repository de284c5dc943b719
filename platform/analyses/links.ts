/* From a figure to its documents, and back. */
import type { Query } from '../core/query';
import type { Analysis } from '../data/analyses';
import type { CapturedDocument } from '../data/captured';
import { duplicates } from './figures';
import { common, type Study, type Value } from './study';

/** The query of the documents that have all of the values. `nid` must not come first: clients look for "&nid=". */
export const linkTo = ({ id }: Analysis, ...values: Value[]): string =>
  Object.entries({
    mod: 'nlyz',
    action: 'detail',
    nid: id,
    crit: values.map(({ criterion }) => criterion).join(),
    subSetID: values.map((value) => value.id).join(),
    tab_title: values.map(({ label }) => label).join(' × '),
  })
    // An apostrophe would end the script that an older chart makes of a link.
    .map(([name, value]) => `${name}=${encodeURIComponent(value).replaceAll("'", '%27')}`)
    .join('&');

/** The documents that a link, or an action of the workbench, asks for. */
export function linkedBy(asked: Query, study: Study): CapturedDocument[] {
  const multi = asked.text('multi');
  if (multi === 'alldocs') return study.documents;
  if (multi === 'duplicates') return duplicates(study);
  const [first, ...others] = study.named(asked, 'subSetID');
  if (!first) return [];
  if (multi !== 'union') return common(first, ...others);
  return [...new Set([first, ...others].flatMap(({ documents }) => documents))];
}
