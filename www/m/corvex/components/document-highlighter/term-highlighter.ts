import App from '@/app';
import { Consts } from '@/consts';
import type { AnalysisTerms } from '@/corvex/models/documents/document.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import type Entity from '@/corvex/models/entity.model';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { $, MnObject, type Collection, type Id, type SelectionChange } from '@/lib/mvc';
import { addHoverCard, entityLinkMaker } from './entity-links';
import {
  ENTITIES,
  HIGHLIGHTED,
  SEARCH_TERMS,
  TermsTypes,
  type Term,
  type Terms,
  type TermsType,
  type TermsTypeAttributes,
} from './terms';
import TextMarker from './text-marker';

type SearchTerm = string | { value?: string };
type SearchTerms = SearchTerm | readonly SearchTerm[];

export interface HighlighterOptions {
  searchTerms?: SearchTerms;
  /** The words that an analysis found in the document. */
  terms?: AnalysisTerms[];
  model?: Document;
  /** Marks the entities of `model`. */
  highlightEntities?: boolean;
}

export interface HighlightOptions {
  textContainer: JQuery;
}

/** The most terms of one kind: more would neither be read nor marked in a reasonable time. */
const LIMIT = 200;

export const TERM_MARK = 'term-mark';
export const ENTITY_MARK = 'ontology-mark';
const DONE = 'markDone';
const LINK = 'ontology-link';

export const classOf = ({ cid }: { cid: string }) => `${TERM_MARK}-${cid}`;

/** Knows what there is to mark in a text, by its kinds, and marks what is selected of it. */
export default class TermHighlighter extends MnObject<HighlighterOptions> {
  declare searchTerms?: SearchTerms;
  declare termsTypesCollection: TermsTypes;
  /** What is marked because the reader wants it, by the ids of the kinds. */
  declare selectedTerms: Record<Id, (Term | Entity)[]>;
  declare textContainer?: JQuery;
  /** There once the highlighter is bound to a text. */
  declare protected marker?: TextMarker;

  initialize({ searchTerms, terms, model, highlightEntities }: HighlighterOptions = {}) {
    this.searchTerms = searchTerms;
    this.termsTypesCollection = new TermsTypes();
    this.selectedTerms = {};
    if (highlightEntities && model instanceof CapitalizedDocument)
      this.registerEntities(model.get('entities'));
    if (searchTerms) this.registerSearchTerms_(searchTerms);
    this.registerTermsTypes_(terms);
  }

  getTermsTypesCollection(): TermsTypes {
    return this.termsTypesCollection;
  }

  getTermsTypeModel(id: Id): TermsType | undefined {
    return this.termsTypesCollection.get(id);
  }

  getTermsCollectionOfType(id: Id): Terms | undefined {
    return this.getTermsTypeModel(id)?.getTermsCollection();
  }

  // What there is to mark

  registerEntities(entities: Collection<Entity> | undefined): void {
    if (!entities?.length) return;
    const type = this._createTermsTypeModel({ id: ENTITIES, rootType: ENTITIES });
    type.getTermsCollection().reset(entities.models);
  }

  registerTermsTypes_(types: readonly AnalysisTerms[] | undefined): void {
    if (!Array.isArray(types)) return;
    for (const { id, subTitle, rootType, terms } of types as AnalysisTerms[]) {
      if (this.getTermsTypeModel(id)) continue;
      const type = this._createTermsTypeModel({ id, subTitle, rootType });
      const found = terms.slice(0, LIMIT);
      type
        .getTermsCollection()
        .add(found.map(({ value, syno, categorie }) => ({ name: value, type: rootType, syno, categorie })));
    }
  }

  registerSearchTerms_(terms: SearchTerms): void {
    const isNew = !this.getTermsTypeModel(SEARCH_TERMS);
    const type = this._createTermsTypeModel({ id: SEARCH_TERMS, rootType: SEARCH_TERMS });
    this.registerTermsInTermType_(SEARCH_TERMS, [terms].flat());
    // What comes later is what the reader asks for himself.
    if (isNew) {
      this.listenTo(type.getTermsCollection(), 'add', (term: Term) => term.select(HIGHLIGHTED));
    }
  }

  registerTermsInTermType_(id: Id, terms: readonly SearchTerm[]): void {
    const names = terms.map((term) => (typeof term === 'string' ? term : (term.value ?? '')));
    this.getTermsCollectionOfType(id)?.add(names.map((name) => ({ name })));
  }

  /** Marks a word that the reader typed. */
  addCustomSearchTerm(text: string): void {
    const name = text.trim();
    if (!name) return;
    const known = this.getTermsCollectionOfType(SEARCH_TERMS)?.find(
      (term) => (term as Term).get('name').toLowerCase() === name.toLowerCase(),
    );
    if (known) {
      known.select(HIGHLIGHTED);
      return;
    }
    if (!this.getTermsTypeModel(SEARCH_TERMS)) this.registerSearchTerms_([]);
    this.registerSearchTerms_(name);
  }

  _createTermsTypeModel(attributes: Omit<TermsTypeAttributes, 'terms'>): TermsType {
    const known = this.getTermsTypeModel(attributes.id);
    if (known) return known;
    const type = this.termsTypesCollection.add(attributes);
    this._initTermTypeListener(type);
    return type;
  }

  protected _initTermTypeListener(type: TermsType): void {
    const terms = type.getTermsCollection();
    terms.selection(HIGHLIGHTED);
    for (const kind of ['all', 'some', 'none'] as const) {
      this.listenTo(terms, `select:${kind}:${HIGHLIGHTED}`, (change: SelectionChange<Term>) =>
        this._onTermsSetUpdated(type, type.id!, change, kind),
      );
    }
  }

  // Marking

  /** Binds the highlighter to a text, or to the text that has taken the place of the one before. */
  initHighlight({ textContainer }: HighlightOptions): void {
    this.clear();
    this.textContainer = textContainer;
    this.marker = new TextMarker(textContainer.toArray());
    this.addOntologyLinks();
    this.addAnalyzeLinks();
    for (const [id, terms] of Object.entries(this.selectedTerms)) {
      this.markAll(this.getTermsTypeModel(id)!, terms as Term[]);
    }
  }

  onBeforeDestroy() {
    this.marker = undefined;
  }

  addOntologyLinks(): void {
    const type = this.getTermsTypeModel(ENTITIES);
    for (const entity of type?.getTermsCollection() ?? []) {
      this.later(() => this._markOntology(entity as Entity, type!));
    }
  }

  /** Marks what the platform wants to be seen at once, without selecting it. */
  addAnalyzeLinks(): void {
    const wanted = getQivConfigValue('documentViewer', 'defaultHighlight') ?? {};
    for (const [id, flag] of Object.entries(wanted)) {
      const type = this.getTermsTypeModel(id);
      if (type && (flag === true || flag === 'true')) {
        this.markAll(type, type.getTermsCollection().models as Term[]);
      }
    }
  }

  _markTerm(term: Term, type: TermsType): void {
    if (!this.marker || type.id === ENTITIES) return;
    const [own, group] = [classOf(term), type.getClassName()];
    const { name, syno = [] } = term.attributes;
    // It may be marked already, as one of those that are from the beginning.
    this.marker.unmark(own);
    for (const text of new Set([name, ...syno.flat()])) {
      this.marker.mark([text], {
        className: `${TERM_MARK} ${own} ${TERM_MARK}--${type.getColor()} ${group}`,
        ignorePunctuation: true,
        each: (marks) =>
          $(marks).data({ 'term-id': own, 'term-name': name, 'term-syno': syno, 'term-type': group }),
      });
    }
    const marks = this.marker.find(own);
    term.set({ isMissing: marks.length === 0 });
    this.runLater(() => $(marks).addClass('animate'), 250);
  }

  _markOntology(entity: Entity, type: TermsType): void {
    if (!this.marker) return;
    const isEntity = entity.getType() === Consts.TYPE_ENTITY;
    if (APP_NAME === Consts.APP_LANTERNEL && isEntity && App.isMobileSize()) return;
    const aliases = (entity.get('alias') ?? []).map(({ value }) => value);
    const texts = [entity.getName(), entity.get('normalizedTitle') ?? '', ...aliases];
    const own = classOf(entity);
    const createLink = entityLinkMaker(entity, type.get('rootType'));
    const about = {
      'term-id': own,
      'term-syno': [entity.getName(), ...aliases],
      'term-type': type.getClassName(),
    };
    this.marker.mark(texts.map(toPattern), {
      className: `${TERM_MARK} ${ENTITY_MARK} ${own} ${TERM_MARK}--${type.getColor()} ${type.getClassName()}`,
      each: (marks) => {
        const fresh = marks.filter((mark) => !mark.closest(`.${DONE}`));
        const name = marks.map((mark) => mark.textContent.trim()).join(' ');
        for (const mark of fresh) {
          mark.classList.add(DONE);
          $(mark).data({ ...about, 'term-name': name });
          addHoverCard(mark, entity);
        }
        if (createLink) fresh.at(-1)?.after(createLink());
      },
    });
  }

  _onTermsSetUpdated(
    type: TermsType,
    id: Id,
    { selected, deselected }: SelectionChange<Term>,
    kind: 'all' | 'some' | 'none',
  ): void {
    if (!this.marker) return;
    if (kind === 'none') {
      this.selectedTerms[id] = [];
      this.later(() => this.unmark(type.getClassName()));
      return;
    }
    this.selectedTerms[id] = [...(this.selectedTerms[id] ?? []), ...selected].filter(
      (term) => !deselected.includes(term as Term),
    );
    for (const term of deselected) this.later(() => this.unmark(classOf(term)));
    this.markAll(type, selected);
  }

  /** Whether a text is the name of one of the document's entities. */
  _detectAnalysisConcept(text: string): { isAnalyseConcept: boolean; typeConceptFound: string } {
    const name = text.toLowerCase();
    const entities = this.getTermsCollectionOfType(ENTITIES)?.models ?? [];
    const isAnalyseConcept =
      name !== '' && entities.some((entity) => (entity as Entity).getName().toLowerCase() === name);
    return { isAnalyseConcept, typeConceptFound: isAnalyseConcept ? ENTITIES : '' };
  }

  protected unmark(className: string): void {
    this.marker?.unmark(className);
  }

  private markAll(type: TermsType, terms: readonly Term[]): void {
    for (const term of terms) this.later(() => this._markTerm(term, type));
  }

  /** Long texts with many terms take their time: the page stays usable, and the order is kept. */
  private later(change: () => void): void {
    const { marker } = this;
    this.runLater(() => {
      if (this.marker === marker) change();
    }, 0);
  }

  private clear(): void {
    this.unmark(TERM_MARK);
    this.textContainer?.find(`.${LINK}`).remove();
  }
}

/** A blank of a name may be missing in the text, or be a hyphen there. */
function toPattern(name: string): string {
  return name.replace(/[?*]/g, String.raw`\$&`).replaceAll(' ', '?');
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** Which kinds of terms are marked as soon as a document opens. */
    'documentViewer.defaultHighlight': Record<string, boolean | string>;
  }
}
