import { tellFailure } from '@classic/dialogs/tell-failure';
import { displayedLang, i18nElements, rootOf } from '@classic/document/elements';
import type { Id } from '@/lib/mvc';
import { lineOf } from './lines';

/**
 * For a change of one document: answers what tells of its refusal. Whoever has another document before him by then reads
 * which one it was.
 */
export function refusalTeller(id: Id): typeof tellFailure {
  const title =
    i18nElements(id, 'title', displayedLang(id))[0] ?? lineOf(id)?.querySelector('[data-summary]');
  const name = title?.textContent.trim();
  return (error, ownWords) => {
    const isSeen = rootOf(id)?.checkVisibility?.({ visibilityProperty: true });
    tellFailure(error, ownWords, isSeen ? undefined : name);
  };
}
