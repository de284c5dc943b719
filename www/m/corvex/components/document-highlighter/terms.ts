import type { AnalysisTerms } from '@/corvex/models/documents/document.model';
import type Entity from '@/corvex/models/entity.model';
import { t } from '@/lib/i18n';
import { Collection, Model, type Id } from '@/lib/mvc';

/** The label under which terms are selected that the reader wants to see in the text. */
export const HIGHLIGHTED = 'highlighted';

export const SEARCH_TERMS = 'searchTerms';
export const ENTITIES = 'entity';

export interface TermAttributes {
  name: string;
  /** What the platform tells of its own terms. */
  type?: string;
  syno?: AnalysisTerms['terms'][number]['syno'];
  categorie?: string;
  /** The text doesn't hold it. */
  isMissing?: boolean;
}

/** Words to mark. */
export class Term extends Model<TermAttributes> {}

/** The terms of one kind; those of the entities are the document's own entities. */
export class Terms extends Collection<Term | Entity> {
  static model = Term;
}

const ORDER = [SEARCH_TERMS, 'scenario', 'ontology', 'concept'];
const COLORS: Record<string, string> = {
  [SEARCH_TERMS]: 'yellow',
  scenario: 'purple',
  ontology: 'green',
  concept: 'orange',
  [ENTITIES]: 'blue',
};

export interface TermsTypeAttributes {
  id: Id;
  rootType: string;
  subTitle?: string;
  terms: Terms;
}

/** A kind of terms. */
export class TermsType extends Model<TermsTypeAttributes> {
  defaults() {
    return { terms: new Terms() };
  }

  getTermsCollection(): Terms {
    return this.get('terms');
  }

  getTitle(): string {
    return this.get('subTitle') || t('main:document-highlighter.own-terms');
  }

  getColor(): string {
    return COLORS[this.get('rootType')] ?? 'teal';
  }

  /** The class that all marks of its terms have. */
  getClassName(): string {
    return `term-type-${this.cid}`;
  }

  getRank(): number {
    const rank = ORDER.indexOf(this.get('rootType'));
    return rank < 0 ? ORDER.length : rank;
  }
}

/** The kinds in the order in which the reader finds them. */
export class TermsTypes extends Collection<TermsType> {
  static model = TermsType;

  comparator(one: TermsType, other: TermsType): number {
    return (
      one.getRank() - other.getRank() ||
      (one.get('subTitle') ?? '').localeCompare(other.get('subTitle') ?? '')
    );
  }
}
