/*
 * Ties the marks in a text to a navigation menu. A click on a mark, or an event naming a term or
 * an entity, opens the menu there, and the menu's events lead on to a neighbouring mark, a search,
 * a viewer or a wizard. The marking itself is inherited; the code here reads the data on the marks
 * and asks the inherited marker for them. The shared state is activeMarkElement: opening the menu
 * at a mark sets it, moves start from it, and hiding the menu clears it. A further call of
 * initHighlight first drops the bindings of the one before.
 */
import App from '@/app';
import { Consts } from '@/consts';
import Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { getSelectedText } from '@/lib/helpers/helpers-text';
import { $ } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { findEntity, goToEntity, openEntityWizard, showClassicEntity } from './entity-links';
import type MarkNavigationMenu from './mark-navigation-menu/mark-navigation-menu.view';
import TermHighlighter, {
  classOf,
  ENTITY_MARK,
  TERM_MARK,
  type HighlighterOptions,
  type HighlightOptions,
} from './term-highlighter';
import type { Term, TermsType } from './terms';

/**
 * The plain moves walk through the marks of one kind, while those ending in 'of:type' are narrower
 * and stay with the marks of a single term.
 */
type Move = 'previous' | 'next' | 'previous:of:type' | 'next:of:type';

const MARK = `.${TERM_MARK}`;

/** What a mark says of its term. */
const read = <T = string>(mark: Element, name: 'id' | 'name' | 'syno' | 'type'): T | undefined =>
  $(mark).data(`term-${name}`) as T | undefined;

/**
 * An entry may be a string or a list, so [['a', 'b'], 'c'] comes out as a, b, c. A missing mark,
 * or one without synonyms, gives an empty list.
 */
const namesOf = (mark: Element | null | undefined): string[] =>
  (mark ? (read<(string | string[])[]>(mark, 'syno') ?? []) : []).flat();

/** A mark inside that of an entity may say nothing of its own: the outer one speaks for it. */
function speaking(mark: HTMLElement): HTMLElement {
  // Climbs from mark to mark until one carries an id. If none does, the mark it started from comes
  // back, so callers need no check for null.
  let found: HTMLElement | null | undefined = mark;
  while (found && read(found, 'id') === undefined) found = found.parentElement?.closest<HTMLElement>(MARK);
  return found ?? mark;
}

/** A part of the text may be folded away. */
const isVisible = (mark: HTMLElement) => mark.checkVisibility?.() ?? true;

/** The neighbour of a mark among others; after the last one comes the first. */
function neighbour(marks: readonly HTMLElement[], mark: HTMLElement, step: 1 | -1): HTMLElement | undefined {
  const index = marks.indexOf(mark);
  // A mark that is not in the list, such as one folded away since, has no position, so the walk
  // enters at the last or the first mark. An empty list gives undefined.
  if (index < 0) return marks.at(step < 0 ? -1 : 0);
  // With three marks, going on from index 2 gives 3 % 3 = 0, and going back from index 0 gives -1
  // % 3 = -1, which at() reads as the last one.
  return marks.at((index + step) % marks.length);
}

/** Marks terms in a document, and leads the reader from mark to mark by a menu. */
export default class DocumentHighlighterController extends TermHighlighter {
  declare markNavigationMenu?: MarkNavigationMenu;
  /** The mark on which the menu is open. */
  declare activeMarkElement?: HTMLElement;

  initialize(options?: HighlighterOptions) {
    this.on('goOnTerm', this.goToEntityTerm);
    super.initialize(options);
  }

  initHighlight(options: HighlightOptions & { markNavigationMenu?: MarkNavigationMenu }): void {
    // Has to run while the fields still hold the menu and the text of the previous call, because
    // it detaches from exactly those.
    this.unbindMenu();
    this.markNavigationMenu = options.markNavigationMenu;
    super.initHighlight(options);
    if (!this.markNavigationMenu) return;
    this.listenTo(this.markNavigationMenu, {
      'click:previous': () => this._goToMark('previous'),
      'click:next': () => this._goToMark('next'),
      'click:previous:of:type': () => this._goToMark('previous:of:type'),
      'click:next:of:type': () => this._goToMark('next:of:type'),
      'click:create:entity': () => this._goToEntityWizard(true),
      'click:edit:entity': () => this._goToEntityWizard(false),
      'click:manage:concept': () => this._goToEntityWizard(false),
      'click:view:entity': () => this._goToViewer(),
      'click:search': () => this._goToMetasearch(),
      'MarkNavigationMenu:hide': () => this.onMenuHidden(),
    });
    // The namespace built from the cid lets unbindMenu take off this handler without touching
    // others on the same element.
    options.textContainer.on(`click.${this.cid}`, (event) => this._onClickMark(event.target as Element));
  }

  onBeforeDestroy() {
    this.unbindMenu();
    super.onBeforeDestroy();
  }

  protected _initTermTypeListener(type: TermsType): void {
    super._initTermTypeListener(type);
    this.listenTo(type.getTermsCollection(), {
      'go:to:term': (term: Term) => this.goToFirstMark(classOf(term)),
      'go:to:entity': (entity: Entity) => this.goToFirstMark(classOf(entity)),
    });
  }

  protected unmark(className: string): void {
    super.unmark(className);
    // The mark at which the menu stands may just have been removed. Hiding the menu also clears
    // activeMarkElement, by way of onMenuHidden.
    if (this.activeMarkElement && !this.activeMarkElement.isConnected) this.markNavigationMenu?.hide();
  }

  // Moving

  _onClickMark(target: Element): void {
    const mark = target.closest<HTMLElement>(MARK);
    // A link inside the text leads where it says.
    if (mark && !mark.closest('a[href]')) this._showTermsNavigationMenu(mark);
  }

  goToEntityTerm(entity: Entity): void {
    this.goToFirstMark(classOf(entity));
  }

  _goToMark(move: Move): void {
    const mark = this.activeMarkElement;
    if (!mark) return;
    // The entries are functions, so that just the chosen search through the marks is run.
    const destination = {
      previous: () => this.getPreviousElement(mark),
      next: () => this.getNextElement(mark),
      'previous:of:type': () => this.getPreviousOfTypeElement(mark),
      'next:of:type': () => this.getNextOfTypeElement(mark),
    }[move]();
    if (destination) this._showTermsNavigationMenu(destination);
  }

  getPreviousElement(mark: HTMLElement): HTMLElement | undefined {
    return neighbour(this.getGroup(mark), mark, -1);
  }

  getNextElement(mark: HTMLElement): HTMLElement | undefined {
    return neighbour(this.getGroup(mark), mark, 1);
  }

  getPreviousOfTypeElement(mark: HTMLElement): HTMLElement | undefined {
    return neighbour(this.getMarksOfTerm(mark), mark, -1);
  }

  getNextOfTypeElement(mark: HTMLElement): HTMLElement | undefined {
    return neighbour(this.getMarksOfTerm(mark), mark, 1);
  }

  // The menu

  _showTermsNavigationMenu(element: HTMLElement): void {
    const menu = this.markNavigationMenu;
    if (!menu || menu.isDestroyed()) return;
    // The given mark may be silent or a later piece of a match. It is exchanged for the one that
    // speaks, then for the first piece of that match, which is the form in which find lists marks;
    // otherwise neighbour would not find it there.
    const [mark] = this.partsOf(speaking(element)) as [HTMLElement];
    // Focuses the mark before the menu is placed beside it; the menu takes over the focus at the
    // end.
    this.setActiveMark(mark);
    const outer = mark.parentElement?.closest(MARK);
    const inner = [...mark.querySelectorAll(MARK)];
    const holdsEntity = inner.some((element) => element.matches(`.${ENTITY_MARK}`));
    // An entity mark may lie inside, around or at this mark. Each case rules out creating an
    // entity and, given the right, allows editing.
    const isEntityMark = holdsEntity || mark.closest(`.${ENTITY_MARK}`) !== null;
    const name = read(mark, 'name') ?? mark.textContent;
    const concept = this._detectAnalysisConcept(name);
    // The concept is spread last, so its fields replace any of the same name set before. The set
    // of synonyms drops names that nested marks share.
    menu.show({
      anchorElement: mark,
      name,
      syno: [
        ...new Set([
          ...(holdsEntity ? inner.flatMap(namesOf) : []),
          ...namesOf(inner[0]),
          ...namesOf(outer),
          ...namesOf(mark),
        ]),
      ],
      countOfType: this.getGroup(mark).length,
      countOfTypeElement: this.getMarksOfTerm(mark).length,
      canCreateEntity:
        checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_ADD) && !concept.isAnalyseConcept && !isEntityMark,
      canEditEntity: checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_EDIT) && isEntityMark,
      ...concept,
    });
    menu.triggerMethod('focus');
    this.triggerMethod('MarkNavigationMenu:show', { element: mark });
  }

  /** Offers what can be done with words that the reader has selected. */
  _onSelectedText(text: string): void {
    this._showSelectedTextNavigationMenu(text);
  }

  _showSelectedTextNavigationMenu(text: string): void {
    const menu = this.markNavigationMenu;
    if (!text || !menu || menu.isDestroyed()) return;
    const concept = this._detectAnalysisConcept(text);
    // Selected words have no marks to walk through, so the moves are hidden and no counts are
    // passed.
    menu.show({
      anchorElement: window.getSelection()?.anchorNode?.parentElement ?? undefined,
      name: text,
      removeNavigation: true,
      canCreateEntity: checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_ADD) && !concept.isAnalyseConcept,
      ...concept,
    });
    menu.triggerMethod('focus');
  }

  // What the menu offers

  _goToMetasearch(): void {
    // The menu keeps the name it was last shown with, so this serves marks and selected words
    // alike.
    const query = this.markNavigationMenu?.selectedText;
    if (!query) return;
    if (App.isInKORVANEContext()) {
      $('.js-diff-input-search').val(query);
      document.getElementById('buttonValidatedialog1639-button')?.click();
      return;
    }
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [Consts.TYPE_META_SEARCH],
      ids: { [Consts.TYPE_META_SEARCH]: null },
      cfg: { filters: { type: Consts.TYPE_CAPITALIZED_DOCUMENT, query } },
    });
  }

  _goToViewer(): void {
    findEntity(this.getEntityName(), (entity) => {
      if (!App.isInKORVANEContext()) {
        goToEntity(entity);
        return;
      }
      const { title, entityType } = entity.attributes;
      showClassicEntity(entity.getType(), title, String(entity.id), entityType).catch(console.error);
    });
  }

  _goToEntityWizard(isNew: boolean): void {
    // Without an active mark the title comes from the selection. An empty title leaves nothing to
    // look up, so the wizard then opens with a new entity even if isNew is false.
    const title = this.activeMarkElement?.textContent ?? getSelectedText();
    const open = (entity: Entity) => void openEntityWizard(entity).catch(console.error);
    if (isNew || !title) open(new Entity({ title }));
    else findEntity(this.getEntityName(), open);
  }

  /** The platform finds an entity by its name, which the text may write in another way. */
  private getEntityName(): string {
    const mark = this.activeMarkElement;
    // Looks at the mark itself and outwards first, then inwards. If the text says 'praha' and the
    // first synonym on the entity mark is 'Prague', the lookup asks for 'Prague'.
    const entityMark = mark?.closest(`.${ENTITY_MARK}`) ?? mark?.querySelector(`.${ENTITY_MARK}`);
    return namesOf(entityMark)[0] ?? mark?.textContent ?? getSelectedText();
  }

  // Marks

  /** The marks of all terms of the same kind. */
  private getGroup(mark: HTMLElement): HTMLElement[] {
    return this.find(read(mark, 'type'));
  }

  private getMarksOfTerm(mark: HTMLElement): HTMLElement[] {
    return this.find(read(mark, 'id'));
  }

  private find(className: string | undefined): HTMLElement[] {
    const marks = className ? (this.marker?.find(className) ?? []) : [];
    // Keeps one mark for each match: silent marks, later pieces and folded ones drop out. If
    // 'Panier Bleu' occurs twice, each time in the pieces 'Panier' and ' Bleu', two marks remain
    // instead of four, so counts and moves go by match.
    return marks.filter(
      (mark) => speaking(mark) === mark && this.partsOf(mark)[0] === mark && isVisible(mark),
    );
  }

  /** Where marks lie inside each other, one match can consist of several. */
  private partsOf(mark: HTMLElement): readonly HTMLElement[] {
    return this.marker?.partsOf(mark) ?? [mark];
  }

  private goToFirstMark(className: string): void {
    const mark = this.marker?.find(className).find(isVisible);
    if (mark) this._showTermsNavigationMenu(mark);
  }

  /** The keyboard goes on from the mark at which it left the text. */
  private onMenuHidden(): void {
    const mark = this.activeMarkElement;
    // If the focus is already outside the menu, it is left where it is.
    const hadFocus = this.markNavigationMenu?.el.contains(document.activeElement);
    this.setActiveMark(undefined);
    if (!mark || !hadFocus) return;
    // The tabindex has just been removed with the active state. A value of -1 lets the script
    // focus the mark without making it a stop for the Tab key.
    mark.tabIndex = -1;
    mark.focus({ preventScroll: true });
  }

  private setActiveMark(mark: HTMLElement | undefined): void {
    const former = this.activeMarkElement;
    this.activeMarkElement = mark;
    // Setting the same mark again skips the clearing and merely focuses it anew.
    if (former && former !== mark) {
      for (const part of this.partsOf(former)) part.classList.remove('active');
      former.removeAttribute('tabindex');
    }
    if (!mark) return;
    for (const part of this.partsOf(mark)) part.classList.add('active');
    mark.tabIndex = 0;
    mark.focus();
  }

  private unbindMenu(): void {
    this.textContainer?.off(`.${this.cid}`);
    // Ends the listening to the menu alone; the listeners on the term collections stay.
    if (this.markNavigationMenu) this.stopListening(this.markNavigationMenu);
    this.setActiveMark(undefined);
  }
}
