/*
 * Fetches a document's pairs and other addresses side by side, groups the pairs by type and hands
 * everything to the shared state in one call. If either request fails, neither the document nor
 * the state is touched.
 */
import type CapitalizedDocumentDuplicate from '@/corvex/models/documents/capitalized-document-duplicate.model';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import '@/corvex/stores/documents/capitalized-document-duplicate.store';
import { useDuplicate } from '@/corvex/state-modules/modules/documents/duplicate';
import { pinia } from '@/lib/vue';
import { mainChannel } from '@/message-channels';

/** Reads the duplicates of a document, with its other addresses, for whoever shows them. */
export async function loadDuplicates(documentModel: CapitalizedDocument): Promise<void> {
  const id = documentModel.id!;
  const [pairs, urlList] = await Promise.all([
    mainChannel.request('store:capitalized-document-duplicate:getCollection', { id, useCache: false }),
    mainChannel.request('store:capitalized-document-duplicate:getUrls', { id }),
  ]);
  const duplicates: Record<string, CapitalizedDocumentDuplicate[]> = {};
  for (const pair of pairs) (duplicates[pair.get('duplicateType')] ??= []).push(pair);
  // Levels of 40, 72 and 101 give a score of 72, as the last is left out. The 0 keeps the score
  // from becoming -Infinity when no level remains.
  const measured = pairs.map((pair) => pair.get('level')).filter((level) => level <= 100);
  const documentScore = Math.max(0, ...measured);
  documentModel.set({ duplicateScore: documentScore });
  useDuplicate(pinia).init({ documentModel, documentScore, duplicates, urlList });
}
