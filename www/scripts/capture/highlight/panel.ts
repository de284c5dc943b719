/*
 * Builds a bar fixed to the top of the page, in a shadow root, that lists concepts by their colour
 * number and passes presses on its controls to the highlighter. It keeps no record of what is
 * folded or highlighted: setLayout, showConcept and showList write the state they are given into
 * elements they find by id. The constructor puts the bar in the page but sets no layout, pressed
 * state or list picture, so those three must be called afterwards for the controls to match. A
 * resize observer keeps a spacer before the body as high as the bar.
 */
import { force, getMaxZIndex, make, makeIsland, makePicture } from '../common/dom';
import island from '../common/island.css?inline';
import { chooseLanguage, COMMON_TEXTS, inLanguage } from '../common/texts';
import type { Concept, Highlighter } from './highlighter';
import sheet from './panel.css?inline';

export const PANEL_ID = 'qiv_gmil_div';
/** Sent to the panel by a later start, which takes its place. */
export const CLOSE_EVENT = 'qivGmilClose';

const TEXTS = {
  ...COMMON_TEXTS,
  title: ['Concepts in this page', 'Concepts de cette page'],
  none: ['None of the concepts stands in this page.', 'Aucun des concepts ne figure dans cette page.'],
  fold: ['Hide the lists', 'Masquer les listes'],
  unfold: ['Show the lists', 'Afficher les listes'],
  minimize: ['Reduce', 'Réduire'],
  maximize: ['Enlarge', 'Agrandir'],
  collapse: ['Collapse', 'Replier'],
  next: ['Go to the next:', 'Aller au suivant :'],
} as const;

/** The panel at the top of the page, which lists the concepts that were found, by category. */
export class Panel {
  readonly host: HTMLElement;
  /** Keeps the top of the page from lying under the panel. */
  private readonly spacer = make('div', { id: 'qiv_gmil_spacer' });
  private readonly root: ShadowRoot;
  /**
   * The callback reads the host when it runs, which is after observe() at the end of the
   * constructor. It catches changes of height that no method here causes, such as names that wrap
   * in a narrower window.
   */
  private readonly sizes = new ResizeObserver(() => this.fitSpacer());
  private readonly texts;

  constructor(
    private readonly highlighter: Highlighter,
    private readonly counts: Map<Concept, number>,
  ) {
    const language = chooseLanguage(highlighter.lang);
    const texts = (this.texts = inLanguage(TEXTS, language));
    const place = { position: 'fixed', inset: '0 0 auto', 'z-index': getMaxZIndex() + 1 };
    ({ host: this.host, root: this.root } = makeIsland(PANEL_ID, island + sheet, place));
    const control = (id: string, name: string, onclick: () => void) =>
      make('button', { id, type: 'button', class: 'plain', onclick }, name);
    // A category is the colorId that its concepts share, so colours 10, 2 and 2 give [2, 10]. The
    // comparator is needed because the default order compares numbers as text and would put 10
    // before 2.
    const categories = [...new Set([...counts.keys()].map(({ colorId }) => colorId))].toSorted(
      (a, b) => a - b,
    );

    const header = make(
      'header',
      {},
      make('b', {}, texts.title),
      make(
        'span',
        { id: 'qiv_gmil_minmax_links' },
        control('minimize_gmil_link', texts.minimize, () => highlighter.minimizeGmilDiv()),
        control('maximize_gmil_link', texts.maximize, () => highlighter.maximizeGmilDiv()),
      ),
      control('fold_gmil_link', texts.fold, () => highlighter.foldGmilDiv()),
      control('unfold_gmil_link', texts.unfold, () => highlighter.unfoldGmilDiv()),
      control('close_gmil_link', texts.close, () => highlighter.close()),
    );
    const lists = make('div', { id: 'gmil_words_list' }, ...categories.map((one) => this.makeCategory(one)));
    if (counts.size === 0) lists.append(texts.none);
    this.root.append(
      make('aside', { class: 'window', lang: language, 'aria-label': texts.title }, header, lists),
    );
    this.host.addEventListener(CLOSE_EVENT, () => highlighter.close());

    // The display has to follow the reset: a reset element is inline, and would ignore the height
    // that fitSpacer gives it.
    force(this.spacer, { all: 'initial', display: 'block' });
    document.body.before(this.spacer);
    document.documentElement.append(this.host);
    this.sizes.observe(this.host);
  }

  part<Part extends HTMLElement>(id: string): Part | undefined {
    return (this.root.getElementById(id) as Part | null) ?? undefined;
  }

  setLayout({ isFolded, isMaximized }: { isFolded: boolean; isMaximized: boolean }): void {
    // Read before anything is hidden, because a browser may take the focus from an element that
    // disappears.
    const hadFocus = this.root.activeElement;
    const shown = {
      gmil_words_list: !isFolded,
      fold_gmil_link: !isFolded,
      unfold_gmil_link: isFolded,
      qiv_gmil_minmax_links: !isFolded,
      minimize_gmil_link: isMaximized,
      maximize_gmil_link: !isMaximized,
    };
    // The keys of the table are element ids, and a key without its element makes this line throw.
    for (const [id, isShown] of Object.entries(shown)) this.part(id)!.hidden = !isShown;
    // Folded, the host shrinks to its header. Enlarged, it grows with its lists from 100px
    // upwards; reduced, it is held at 100px.
    force(this.host, {
      height: isFolded || isMaximized ? 'auto' : '100px',
      'min-height': isFolded ? '0px' : '100px',
    });
    force(this.host, { background: 'white' });
    this.fitSpacer();
    // The control that was pressed has made way for its opposite.
    if (hadFocus instanceof HTMLElement && hadFocus.hidden) {
      // Fold and minimize stand directly before their opposites, so the partner is the next
      // sibling for them and the previous one for unfold and maximize. The anchor in the pattern
      // keeps unfold_gmil_link from counting as fold. An element put between a pair would break
      // this.
      const beside = [hadFocus.nextElementSibling, hadFocus.previousElementSibling];
      (beside[/^(fold|minimize)/.test(hadFocus.id) ? 0 : 1] as HTMLElement).focus();
    }
  }

  showConcept({ id, isHL }: Concept): void {
    // The id is the one that makeConcept gives; for a concept that isn't listed the call does
    // nothing.
    const entry = this.part(`${this.highlighter.class_prefix}term_${id}`);
    if (!entry) return;
    entry.style.borderStyle = isHL ? 'inset' : 'outset';
    entry.ariaPressed = `${isHL}`;
  }

  showList(name: string | number, isShown: boolean): void {
    const { class_prefix, korvane_url } = this.highlighter;
    // For category 3 the ids are the prefix followed by "3" and by "show_hide_cat_3", as
    // makeCategory writes them.
    const [list, control] = [
      this.part(class_prefix + name),
      this.part(`${class_prefix}show_hide_cat_${name}`),
    ];
    if (!list || !control) return;
    list.style.display = isShown ? 'block' : 'none';
    control.ariaExpanded = `${isShown}`;
    const picture = `${korvane_url}img/_sm_${isShown ? 'down' : 'horiz'}.gif`;
    control.replaceChildren(makePicture(picture, isShown ? '▾' : '▸', this.texts.collapse));
  }

  remove(): void {
    // Disconnected first, since an observed element that leaves the page loses its size, which
    // would call fitSpacer once more.
    this.sizes.disconnect();
    this.spacer.remove();
    this.host.remove();
  }

  private fitSpacer(): void {
    force(this.spacer, { height: `${this.host.offsetHeight}px` });
  }

  private makeCategory(category: number): HTMLElement {
    const { highlighter } = this;
    const { class_prefix: prefix } = highlighter;
    const concepts = [...this.counts.keys()].filter(({ colorId }) => colorId === category);
    // One highlighted concept is enough for a checked box, even if two others of the category
    // aren't highlighted.
    const box = make('input', {
      id: `${prefix}checkCat_${category}`,
      type: 'checkbox',
      checked: concepts.some(({ isHL }) => isHL),
      onchange: () => highlighter.toggleHighlightCat(category),
    });
    // Stays without content until showList puts the picture in.
    const fold = make('button', {
      id: `${prefix}show_hide_cat_${category}`,
      type: 'button',
      class: 'plain',
      onclick: () => highlighter.showHideConceptsList(category),
    });
    const list = make('div', { id: prefix + category }, ...concepts.map((one) => this.makeConcept(one)));
    return make(
      'section',
      {},
      fold,
      make('label', {}, box, highlighter.categories[category] ?? `${category}`),
      list,
    );
  }

  private makeConcept(concept: Concept): HTMLElement {
    const { highlighter } = this;
    // The bare key goes to scroll_to, while the id of the entry has the prefix before it.
    const key = `term_${concept.id}`;
    const { fg, bg } = highlighter.getColor(concept.colorId);
    const onclick = () => highlighter.toggleHighlight(concept.id);
    const entry = make(
      'button',
      { id: highlighter.class_prefix + key, type: 'button', onclick },
      concept.term,
    );
    Object.assign(entry.style, { color: fg, background: bg });
    const name = `${this.texts.next} ${concept.term}`;
    const jump = make(
      'button',
      { type: 'button', class: 'plain', title: name },
      `${this.counts.get(concept)} ›`,
    );
    // The position is read from data-next at each press and counts as 0 while that is unset. The
    // button is passed along, so the callee has the element that carries it.
    jump.addEventListener('click', () => highlighter.scroll_to(key, Number(jump.dataset.next ?? 0), jump));
    return make('span', { class: 'concept' }, entry, jump);
  }
}
