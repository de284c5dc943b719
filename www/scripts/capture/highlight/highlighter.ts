/*
 * Wraps occurrences of the given concepts in spans, in the page and its readable frames, and
 * drives a panel that lists them. The run method wraps first, keeps only the concepts it found,
 * and then builds the panel; close undoes the wrapping and removes the panel. In between, the
 * class names of the spans tie them to concepts and categories: switching repaints the spans of a
 * class, and jumping numbers them and scrolls to one. The concept objects themselves record what
 * is switched on.
 */
import { force, make, readableFrames } from '../common/dom';
import { wrapTerm, wrapWords } from './in-markup';
import { wrapInPage } from './in-page';
import { CLOSE_EVENT, Panel, PANEL_ID } from './panel';
import { escapeRegex, noaccent } from './words';

export interface Concept {
  id: number;
  term: string;
  /** The number of its category. */
  colorId: number;
  /**
   * Whether it is coloured now. Occurrences are wrapped even when this is false, so that they can
   * be switched on later.
   */
  isHL: boolean;
}

/** "term_" and a concept's id, or "cat_" and a category's number; a bare number is a category's. */
type Key = string | number;

/**
 * Categories take these in turn and start again after the last.
 */
const GROUNDS = ['#ffe58a', '#bfe6f0', '#cdeccb', '#f7cfe3', '#dcd9f7', '#fbd9bd', '#d8e2e6'];
const INK = '#17252a';
const NO_COLORS = { fg: 'inherit', bg: 'transparent' };
const ROOM_BELOW_PANEL = 20;

/**
 * Both 3 and "3" become "cat_3", while "term_12" stays as it is.
 */
const classKey = (key: Key) => (/^\d+$/.test(`${key}`) ? `cat_${key}` : `${key}`);

/** The page and the frames of its own site, at any depth. */
const documentsOf = (view: Window): Document[] => [
  view.document,
  ...readableFrames(view).flatMap((frame) => (frame ? documentsOf(frame) : [])),
];

const highlightStyles = ({ fg, bg }: typeof NO_COLORS) => ({
  'text-decoration': 'inherit',
  display: 'inline',
  float: 'none',
  color: fg,
  'background-color': bg,
  'font-size': 'inherit',
  'line-height': 'inherit',
  'font-style': 'inherit',
});

/** Marks the platform's concepts in a page. The platform's header names them, and may replace any other member. */
export class Highlighter {
  class_prefix = 'qivgmil_';
  korvane_url = '';
  lang?: string;
  concepts: Concept[] = [];
  /** The names of the categories, by their numbers. */
  categories: Record<number, string> = {};
  /**
   * How many anchors were made, by keys such as "term_12"; scroll_to makes them when the number is
   * missing.
   */
  createdAnchors: Record<string, number> = {};
  isMaximized = false;
  readonly noaccent = noaccent;
  readonly escapeRegex = escapeRegex;

  private panel?: Panel;
  private isFolded = false;
  private unwrappers: (() => void)[] = [];
  /** The later pieces of occurrences that go across elements. */
  private readonly continuations = new WeakSet<Element>();

  /**
   * Afterwards concepts holds only those that occur in the page, so an index from getConceptIndex
   * belongs to this shorter list, and a further run looks only for these.
   */
  run(): void {
    // A panel that is already in the page may belong to another Highlighter, so it is reached by
    // its id and an event rather than through a field.
    document.getElementById(PANEL_ID)?.dispatchEvent(new Event(CLOSE_EVENT));
    const counts = new Map<Concept, number>();
    const wrap = (concept: Concept, isFirstPiece: boolean) => {
      const highlight = this.makeHighlight(concept);
      // An occurrence that goes across elements has several pieces but counts once. The later
      // pieces are remembered, so that occurrencesOf leaves them out too and jumps match the
      // counts.
      if (isFirstPiece) counts.set(concept, (counts.get(concept) ?? 0) + 1);
      else this.continuations.add(highlight);
      return highlight;
    };
    // The counts are read right after this, so every wrap call must be done when wrapInPage
    // returns. A body that is being edited is left out, since the spans would end up in the user's
    // text.
    this.unwrappers = documentsOf(window)
      .filter(({ body }) => body && !body.isContentEditable)
      .map(({ body }) => wrapInPage(body, this.concepts, wrap));
    // The panel lists what it can switch.
    this.concepts = this.concepts.filter((concept) => counts.has(concept));
    this.panel = new Panel(this, counts);
    for (const concept of this.concepts) this.panel.showConcept(concept);
    for (const category of new Set(this.concepts.map(({ colorId }) => colorId)))
      this.panel.showList(category, true);
    this.layOut();
  }

  /**
   * The list of unwrappers is emptied as it is read, so a second call undoes nothing twice.
   * Without a panel, the methods that switch its layout or lists do nothing to the page.
   */
  close(): void {
    for (const unwrap of this.unwrappers.splice(0)) unwrap();
    this.panel?.remove();
    this.panel = undefined;
    this.createdAnchors = {};
  }

  /**
   * With seven grounds, category 9 gets the one at index 2, and category 7 shares that of 0. The
   * number must be whole and not negative, or there is no ground for it.
   */
  getColor(category: number): { fg: string; bg: string } {
    return { fg: INK, bg: GROUNDS[category % GROUNDS.length]! };
  }

  /**
   * Ids are compared as strings, so 12 and "12" are the same concept. The result is -1 for an
   * unknown id, which toggleHighlight turns into doing nothing.
   */
  getConceptIndex(id: number): number {
    return this.concepts.findIndex((concept) => `${concept.id}` === `${id}`);
  }

  // Highlights

  doHighlight(text: string, term: string, category: number, id: number): string {
    return wrapTerm(text, term, this.startTag(category, id));
  }

  doHighlightV2(text: string, term: string, category: number, id: number): string {
    return wrapWords(text, term, this.startTag(category, id));
  }

  getElementsByClassName(name: string): HTMLElement[] {
    return documentsOf(window).flatMap((one) => [...one.getElementsByClassName(name)]) as HTMLElement[];
  }

  /**
   * Replaces a highlight by its plain text if its direct parent is a highlight as well; markup
   * inside it is lost. The elements come as an array, since a live collection would shift while
   * they are being replaced.
   */
  remove_imbricated_gmil(key: Key): void {
    for (const element of this.getElementsByClassName(this.class_prefix + classKey(key))) {
      const isNested = element.parentElement?.getAttribute('class')?.startsWith(this.class_prefix);
      if (isNested) element.replaceWith(element.textContent);
    }
  }

  private classesOf(category: number, id: number): string {
    return `${this.class_prefix}term_${id} ${this.class_prefix}cat_${category}`;
  }

  /**
   * An onclick in markup runs in the global scope, so it needs this highlighter to be the global
   * qivGmil.
   */
  private startTag(category: number, id: number): string {
    const { fg, bg } = this.getColor(category);
    const style = `text-decoration:inherit;display:inline;float:none;color:${fg}; background-color:${bg};font-size:inherit;line-height:inherit;font-style: inherit;`;
    return `<span onclick="qivGmil.create_anchors(${category});" class="${this.classesOf(category, id)}" style="${style}">`;
  }

  private makeHighlight({ id, colorId, isHL }: Concept): HTMLElement {
    const highlight = make('span', {
      class: this.classesOf(colorId, id),
      onclick: () => this.create_anchors(colorId),
    });
    // The reset of all properties is named first, because it would undo the colours and the rest
    // if it came after them.
    force(highlight, { all: 'unset', ...highlightStyles(isHL ? this.getColor(colorId) : NO_COLORS) });
    return highlight;
  }

  // Jumping

  create_anchors(key: Key): void {
    const name = classKey(key);
    const occurrences = this.occurrencesOf(name);
    // Ids look like qivgmil_term_12_0. A span belongs to a concept and to a category, so making
    // anchors for one overwrites the ids made for the other.
    occurrences.forEach((element, number) => (element.id = `${this.class_prefix}${name}_${number}`));
    if (occurrences.length > 0) this.createdAnchors[name] = occurrences.length;
  }

  /** The page's address stays as it is: many pages would take a new one for a navigation. */
  scroll_to(key: Key, number: number, sender?: HTMLElement): void {
    const name = classKey(key);
    if (!this.createdAnchors[name]) this.create_anchors(name);
    // By their class, since an element has one id for its concept's anchors and its category's.
    const occurrences = this.occurrencesOf(name);
    const target = occurrences[number];
    if (!target) return;
    // Keeps the target clear of the panel at the top: under a panel 60 high it stops 80 pixels
    // down, and without a panel 20.
    force(target, { 'scroll-margin-top': `${(this.panel?.host.offsetHeight ?? 0) + ROOM_BELOW_PANEL}px` });
    target.scrollIntoView({ block: 'start' });
    if (!sender) return;
    // After the last occurrence comes the first again: with 3 of them, number 2 is followed by 0.
    sender.dataset.next = `${(number + 1) % occurrences.length}`;
    // A link with its call in markup has the number written into it, so the call is rewritten for
    // the next click. JSON.stringify puts quotes around "term_12" and leaves a bare number bare.
    if (sender.hasAttribute('onclick')) {
      sender.setAttribute(
        'onclick',
        `qivGmil.scroll_to(${JSON.stringify(key)}, ${sender.dataset.next}, this);`,
      );
    }
  }

  private occurrencesOf(name: string): HTMLElement[] {
    return this.getElementsByClassName(this.class_prefix + name).filter(
      (element) => element.tagName === 'SPAN' && !this.continuations.has(element),
    );
  }

  // Switching

  reHighlightTerm(className: string, category: number): void {
    this.paint(className, this.getColor(category));
  }

  unHighlightTerm(className: string): void {
    this.paint(className, NO_COLORS);
  }

  /**
   * The category's box has already changed when this runs, so its state is what is wanted. Without
   * a box, the category is switched on.
   */
  toggleHighlightCat(category: number): void {
    const isHL = this.boxOf(category)?.checked ?? true;
    for (const concept of this.concepts) if (concept.colorId === category) this.setConcept(concept, isHL);
  }

  toggleHighlight(id: number): void {
    const concept = this.concepts[this.getConceptIndex(id)];
    if (!concept) return;
    this.setConcept(concept, !concept.isHL);
    const box = this.boxOf(concept.colorId);
    // The box stays checked as long as one concept of the category is on.
    if (box) box.checked = this.concepts.some(({ colorId, isHL }) => isHL && colorId === concept.colorId);
  }

  private setConcept(concept: Concept, isHL: boolean): void {
    const className = `${this.class_prefix}term_${concept.id}`;
    concept.isHL = isHL;
    if (isHL) this.reHighlightTerm(className, concept.colorId);
    else this.unHighlightTerm(className);
    this.panel?.showConcept(concept);
  }

  /**
   * Changes only the two colours, and goes by class, so the later pieces of an occurrence follow
   * its first.
   */
  private paint(className: string, { fg, bg }: typeof NO_COLORS): void {
    for (const element of this.getElementsByClassName(className))
      force(element, { color: fg, 'background-color': bg });
  }

  private boxOf(category: number): HTMLInputElement | undefined {
    return this.panel?.part(`${this.class_prefix}checkCat_${category}`);
  }

  // The panel

  showHideConceptsList(name: string | number): void {
    // A list is opened if its own style hides it, and closed otherwise.
    this.panel?.showList(name, this.panel.part(this.class_prefix + name)?.style.display === 'none');
  }

  minimizeGmilDiv(): void {
    this.isMaximized = false;
    this.layOut();
  }

  maximizeGmilDiv(): void {
    this.isMaximized = true;
    this.layOut();
  }

  foldGmilDiv(): void {
    this.isFolded = true;
    this.layOut();
  }

  unfoldGmilDiv(): void {
    this.isFolded = false;
    this.layOut();
  }

  /**
   * The two states are independent, so unfolding brings back the size from before. Set before run,
   * they are kept and take effect once the panel exists.
   */
  private layOut(): void {
    this.panel?.setLayout({ isFolded: this.isFolded, isMaximized: this.isMaximized });
  }
}
