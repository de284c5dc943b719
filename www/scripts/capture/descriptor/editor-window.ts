/*
 * Builds the editor's window and a second panel for trying an address, both in one shadow root,
 * and gives the editor methods to show tabs, problems and answers in them. What the user does goes
 * the other way: the handlers here call the editor, which calls back to change what is shown. The
 * public fields hold the inputs that the editor reads and fills, so these needn't be looked up by
 * id.
 */
import { AnswerFrame } from '../common/answer-frame';
import { force, getMaxZIndex, make, makeDraggable, makeIsland, makePicture } from '../common/dom';
import island from '../common/island.css?inline';
import { inLanguage, type Language } from '../common/texts';
import type { DescriptorEditor } from './descriptor-editor';
import sheet from './editor-window.css?inline';
import { TEXTS, type Texts } from './texts';

/**
 * These names do three jobs: they make the ids of the panels, they are keys in TEXTS, and their
 * order is that of the tabs. A new one needs a text and a panel in makeWindow.
 */
export const TABS = ['zones', 'source', 'scripts'] as const;
const SOURCE_TYPES = ['type_article', 'type_s2_blog', 'type_s2_forum'] as const;

export const tabId = (tab: (typeof TABS)[number]) => `_qiv_tab_${tab}`;

/**
 * A button without a type is a submit button, so the type is set here; it comes first, so that the
 * attributes may still replace it.
 */
const button = (attributes: Parameters<typeof make>[1], ...content: (Node | string)[]) =>
  make('button', { type: 'button', ...attributes }, ...content);

/** The editor's window: its markup, and what it shows of it. Every control calls the editor. */
export class EditorWindow {
  readonly main: HTMLElement;
  readonly root: ShadowRoot;
  readonly answer: AnswerFrame;
  readonly texts: Texts;

  readonly problem = make('p', { class: 'problem', role: 'alert', hidden: true });
  readonly clickedPath = make('div', { id: '_main_result_' });
  readonly areaChooser = make('select', { id: '_result_type_select' });
  readonly zones = make('table');
  readonly typeInput = make('select', { id: '_qiv_source_type', name: '_qiv_source_type' });
  readonly scriptInput = make('textarea', {
    name: '_qiv_script_onFindCommentLinks',
    rows: 8,
    spellcheck: 'false',
  });
  readonly tryAddress = make('input', { id: '_sel_try_url', type: 'url', value: location.href });
  readonly isVerbose = make('input', { id: '_sel_try_verb', type: 'checkbox' });
  readonly isPopUp = make('input', { id: '_sel_try_pop', type: 'checkbox' });

  constructor(
    private readonly editor: DescriptorEditor,
    language: Language,
  ) {
    // The texts and the answer frame must exist before the markup is made, since makeWindow and
    // makeTryPanel read both.
    this.texts = inLanguage(TEXTS, language);
    this.answer = new AnswerFrame(language, () => editor.answerLoaded());
    // It stays in sight while the user scrolls to what he wants to point at.
    const place = { position: 'fixed', 'z-index': getMaxZIndex() + 2 };
    ({ host: this.main, root: this.root } = makeIsland('qivdescriptor_main', island + sheet, place));
    this.main.lang = language;
    // Dragging comes after this, because part finds the title bar only once it is in the root.
    this.root.append(this.makeWindow(), this.makeTryPanel());
    makeDraggable(this.main, this.part('qiv_titlebar'));
    // It goes beside the body rather than into it, so a Pointer whose root is the body finds no
    // levels in it and leaves its clicks alone.
    document.documentElement.append(this.main);
  }

  /**
   * Ids in a shadow root aren't found from the document, so the lookup starts at the root. An
   * unknown id gives null in spite of the return type, and the caller then fails on its first use.
   */
  part(id: string): HTMLElement {
    return this.root.getElementById(id)!;
  }

  /**
   * Expects the id of a panel, such as _qiv_tab_zones. With the bare name "zones", or with the id
   * of a control, nothing would match and every panel would be hidden.
   */
  showTab(shown: string): void {
    for (const id of TABS.map(tabId)) {
      const control = this.part(`${id}_ctl`);
      control.className = `${id === shown ? '_qiv_tab_selected' : '_qiv_tab_std'} _qiv_tab_rounded`;
      control.ariaSelected = `${id === shown}`;
      this.part(id).hidden = id !== shown;
    }
  }

  /**
   * Without an argument it empties and hides the message, so the same call clears an earlier
   * problem.
   */
  tell(problem?: 'noAnswer' | 'unreadable'): void {
    this.problem.textContent = problem ? this.texts[problem] : '';
    this.problem.hidden = !problem;
  }

  /**
   * The panel has to be shown before it takes the focus, since a hidden element can't have it; its
   * tabindex of -1 lets a script focus it.
   */
  openTryPanel(address: string, again: () => void): void {
    this.part('_sel_try_url_title').textContent = encodeURI(address);
    this.part('_sel_try_').hidden = false;
    this.part('_sel_try_').focus();
    this.answer.wait(again);
  }

  /** The size follows the content by itself; this moves back into sight what has grown out of it. */
  keepInSight(): void {
    // The rectangle is measured from the viewport, as are the top and left of a fixed element, so
    // the numbers can be used directly. With a view 800 high, a window 600 high at top 300 moves
    // to 200. One 900 high would get -100, which the outer Math.max makes 0, so that the title bar
    // stays in reach.
    const { top, left, width, height } = this.main.getBoundingClientRect();
    const { clientWidth } = document.documentElement;
    force(this.main, {
      top: `${Math.max(0, Math.min(top, innerHeight - height))}px`,
      left: `${Math.max(0, Math.min(left, clientWidth - width))}px`,
    });
  }

  /**
   * Ends the answer frame's work at once, while the two close buttons pass their work to its leave
   * method as a callback.
   */
  remove(): void {
    this.answer.stop();
    this.main.remove();
  }

  private makeWindow(): HTMLElement {
    const { editor, texts } = this;
    // No panel starts out hidden, so all three stand open until showTab has run.
    const tab = (name: (typeof TABS)[number], ...content: HTMLElement[]) =>
      make('div', { id: tabId(name), role: 'tabpanel', 'aria-label': texts[name] }, ...content);
    // The editor receives the id of the control, with _ctl at its end, and not that of the panel.
    const controls = TABS.map((name) => {
      const id = `${tabId(name)}_ctl`;
      return button({ id, role: 'tab', onclick: () => editor.activeTab(id) }, texts[name]);
    });
    this.scriptInput.ariaLabel = texts.script;
    this.scriptInput.addEventListener('input', () => editor.changeInput(this.scriptInput));

    return make(
      'div',
      { id: '_qiv_window', class: 'window', role: 'dialog', 'aria-label': texts.title, tabindex: -1 },
      make(
        'div',
        { id: 'qiv_titlebar', class: 'bar' },
        make('span', {}, texts.title),
        this.makeControl(texts.reduce, editor.reduceImg, '–', () => editor.reduce()),
        this.makeControl(texts.close, editor.closeImg, '×', () => this.answer.leave(() => editor.hide())),
      ),
      make(
        'div',
        { id: '_qiv_main_control_' },
        this.problem,
        make('div', { role: 'tablist' }, ...controls),
        make(
          'div',
          { id: '_qiv_tab_draw_area' },
          tab('zones', ...this.makeZones()),
          tab('source', ...this.makeSource()),
          tab('scripts', make('p', { class: 'hint' }, texts.script), this.scriptInput),
        ),
        this.makeBottom(),
      ),
    );
  }

  private makeZones(): HTMLElement[] {
    const { editor, texts } = this;
    return [
      make('p', { class: 'hint' }, texts.point),
      this.clickedPath,
      make(
        'div',
        { id: '_result_type_', class: 'line', hidden: true },
        make('label', {}, texts.area, this.areaChooser),
        button({ id: '_result_type2_', class: 'main', onclick: () => editor.sel_addResult() }, texts.add),
      ),
      this.zones,
      make('p', { id: '_qiv_narrow', class: 'hint' }, texts.narrow),
    ];
  }

  private makeSource(): HTMLElement[] {
    const { editor, texts, typeInput } = this;
    // The options are added to a field that lasts as long as the window, so calling this method
    // twice would list each type twice.
    typeInput.append(...SOURCE_TYPES.map((type) => make('option', { value: type }, texts[type])));
    typeInput.addEventListener('change', () => editor.changeType(typeInput.value));
    // It starts hidden and with an empty label; nothing in this class fills or shows it.
    const known = button(
      { id: '_qiv_api_descriptor', hidden: true, onclick: () => editor.useApiDescriptor() },
      `${texts.useKnown} `,
      make('b', { id: '_qiv_api_descriptor_label' }),
    );
    return [
      make('label', {}, texts.type, typeInput),
      make('p', { id: '_qiv_desc_type_blog', class: 'hint' }, texts.comments),
      make('p', { class: 'hint' }, texts.point),
      make('div', { class: 'line' }, known),
    ];
  }

  private makeBottom(): HTMLElement {
    const { editor, texts, tryAddress } = this;
    tryAddress.ariaLabel = tryAddress.placeholder = texts.address;
    tryAddress.addEventListener('keydown', ({ key }) => key === 'Enter' && editor.sel_tryTopo(true));
    return make(
      'div',
      { id: '_qiv_bottom_controls', class: 'line' },
      tryAddress,
      make('label', {}, this.isVerbose, texts.verbose),
      make('label', {}, this.isPopUp, texts.popUp),
      make(
        'div',
        { class: 'line end' },
        button({ onclick: () => editor.sel_tryTopo(false) }, texts.topo),
        button({ id: '_sel_try_button', onclick: () => editor.sel_tryTopo(true) }, texts.tryIt),
      ),
    );
  }

  private makeTryPanel(): HTMLElement {
    // Only handlers call this, so panel, declared further down, has its value by then. The focus
    // goes back to the button that opens a trial, since it would otherwise be lost with the hidden
    // panel.
    const hide = () => {
      panel.hidden = true;
      this.answer.stop();
      this.part('_sel_try_button').focus();
    };
    const close = () => this.answer.leave(hide);
    const panel = make(
      'div',
      {
        id: '_sel_try_',
        class: 'window',
        role: 'dialog',
        'aria-label': this.texts.tryIt,
        tabindex: -1,
        hidden: true,
      },
      make(
        'div',
        { class: 'bar' },
        make('span', { id: '_sel_try_url_title' }),
        this.makeControl(this.texts.close, this.editor.closeImg, '×', close),
      ),
      make('div', { id: '_sel_try_content_' }, this.answer.element),
    );
    panel.addEventListener('keydown', ({ key }) => key === 'Escape' && close());
    return panel;
  }

  /**
   * The content is only a picture or a sign, so the name is given both to screen readers and as a
   * tooltip.
   */
  private makeControl(name: string, picture: string, sign: string, onclick: () => void): HTMLElement {
    // The base address is read while the window is being built, so the editor must have korvaneUrl
    // set before it makes one.
    const content = makePicture(this.editor.korvaneUrl + picture, sign);
    return button({ class: 'plain', 'aria-label': name, title: name, onclick }, content);
  }
}
