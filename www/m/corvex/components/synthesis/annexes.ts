import type { Annex } from '@/corvex/models/documents/capitalized-document.model';
import { t } from '@/lib/i18n';

/** An annex with its place among the others. */
export interface NumberedAnnex extends Annex {
  /** "Synthesis 2" */
  numAnnexTitle: string;
  /** From 0. */
  numAnnexId: number;
  previous: number;
  next: number;
  totalAnnexCount: number;
}

/** A synthesis holds articles; an article is held by syntheses. */
export function numberAnnexes(annexes: readonly Annex[], docType: string | undefined): NumberedAnnex[] {
  const kind = t(`main:synthesis.${docType === 'synthesis' ? 'article' : 'synthesis'}`);
  return annexes.map((annex, index) => ({
    ...annex,
    numAnnexTitle: `${kind} ${index + 1}`,
    numAnnexId: index,
    previous: index,
    next: index + 2,
    totalAnnexCount: annexes.length,
  }));
}
