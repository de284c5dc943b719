import { Consts } from '@/consts';
import type CapitalizedDocumentDuplicate from '@/corvex/models/documents/capitalized-document-duplicate.model';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type { Operation } from '@/corvex/state-modules/modules/documents/duplicate';
import type { Id } from '@/lib/mvc';

const isSame = (one: Id | undefined, other: Id | undefined) => String(one) === String(other);

/** The document of a pair that isn't the given one. */
export function otherOf(pair: CapitalizedDocumentDuplicate, id: Id | undefined): CapitalizedDocument {
  const duplicate = pair.get('article_duplicate');
  return isSame(duplicate.id, id) ? pair.get('article_master') : duplicate;
}

export const canView = (document: CapitalizedDocument | undefined) =>
  document?.get('permissions')?.view === true;

/** Whether the reader may decide what becomes of a duplicate. */
export const canDecide = (listed: CapitalizedDocument | undefined, duplicate: CapitalizedDocument) =>
  listed?.get('permissions')?.edit === true && duplicate.get('permissions')?.editduplicateslave === true;

/** What can become of a duplicate: only one that says exactly the same can be merged. */
export function operationsFor(
  listed: CapitalizedDocument | undefined,
  duplicate: CapitalizedDocument,
  type: string,
): Operation[] {
  if (!canDecide(listed, duplicate)) return [];
  return type === Consts.DUPLICATE_TYPE_PURE ? ['none', 'merge', 'delete'] : ['none', 'delete'];
}

/** Above 100, nobody has measured it. */
export function similarityOf(pair: CapitalizedDocumentDuplicate): string {
  const level = pair.get('level');
  return Math.trunc(level) > 100 ? '' : `${level} %`;
}

const GREEN = '#8ad18d';

export function scoreColor(score: number): string {
  if (score > 80) return '#d32f2e';
  if (score > 50) return '#f28d1a';
  return score > 0 ? '#fabf2d' : GREEN;
}

/** Without duplicates, the whole ring is green. */
export const trackColor = (score: number) => (score === 0 ? GREEN : 'var(--line)');
