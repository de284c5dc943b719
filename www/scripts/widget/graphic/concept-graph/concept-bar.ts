/*
 * Builds the controls above a concept graph and turns presses into calls on a `Steering` passed to
 * the constructor, so it holds no graph itself. Layout and fit go straight to the steering. The
 * concept actions ask it for the selection and hand that, as one comma-joined text, to the
 * toolbox. In the other direction, `show`, `showSelected` and `showMenuAt` bring the layout,
 * legend, count and menu in line with the drawing.
 */
import { T, TF } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { Menu } from '@classic/shell/menus/menu';
import { ownerOf } from '@classic/shell/owner';
import { html } from '@/lib/html';
import type { ConceptLayout } from '@classic/widget/graphic/data';
import { add, addSelector, legend } from '@classic/widget/graphic/drawing';
import { currentSubTabs, KNOWLEDGE_ACTIONS, LIST_ACTIONS, qiv_js_rclick, qiv_js_toolbox } from './toolbox';

const LAYOUTS: ConceptLayout[] = ['radial', 'tree', 'indent', 'circle', 'force'];

interface Steering {
  /** The ids of the selected concepts, joined by commas. */
  selection(): string;
  setLayout(layout: ConceptLayout): void;
  fit(): void;
}

/** Above a concept graph: its layout, its legend and, in an analysis, what can be done with the selected concepts. */
export class ConceptBar {
  private readonly layouts: HTMLSelectElement;
  private readonly legend: HTMLElement;
  private readonly selected: HTMLElement;
  /**
   * Looked up once, when the bar is built: without an analysis at that moment there are neither
   * action buttons nor a node menu later on. The toolbox looks the analysis up again at each
   * action.
   */
  private readonly hasActions = Boolean(currentSubTabs());
  private menu?: Menu;

  constructor(
    parent: HTMLElement,
    private readonly steering: Steering,
  ) {
    const bar = add(parent, html`<div class="graphic-bar print-hide"></div>`);
    const addButton = (text: string, press: (button: HTMLElement) => void) => {
      const button = add(bar, html`<button type="button" class="mdc-button">${text}</button>`);
      button.addEventListener('click', () => press(button));
    };
    const entries = LAYOUTS.map((layout): [ConceptLayout, string] => [layout, T(`graphic_layout_${layout}`)]);
    this.layouts = addSelector(bar, T('graphic_layout'), entries, undefined, (layout) =>
      steering.setLayout(layout),
    );
    addButton(T('graphic_fit'), () => steering.fit());
    this.selected = add(bar, html`<span class="concept-graph__selected" role="status"></span>`);
    this.legend = add(parent, html`<div></div>`);
    ownerOf(bar).onEnd(() => this.menu?.destroy());
    if (!this.hasActions) return;
    for (const action of LIST_ACTIONS)
      addButton(T(`graphic_action_${action}`), () => qiv_js_toolbox(steering.selection(), action));
    addButton(T('graphic_knowledge'), (button) => {
      const menu = this.menuOf(KNOWLEDGE_ACTIONS, qiv_js_toolbox);
      menu.setCaller(button);
      menu.show();
    });
  }

  show(layout: ConceptLayout, categories: [name: string, color: string][]): void {
    // A value set by script fires no change event, so showing the layout doesn't order it a second
    // time.
    this.layouts.value = layout;
    showFragment(this.legend, legend(categories));
  }

  showSelected(count: number): void {
    this.selected.textContent = count > 0 ? TF('graphic_selected', count) : '';
  }

  showMenuAt(spot: HTMLElement): void {
    if (!this.hasActions) return;
    const menu = this.menuOf([...LIST_ACTIONS, ...KNOWLEDGE_ACTIONS], qiv_js_rclick);
    menu.setCaller(spot);
    menu.show();
  }

  /**
   * The selection is read when an item is pressed, not when the menu is built, so the action gets
   * what is selected by then.
   */
  private menuOf(actions: string[], run: typeof qiv_js_toolbox): Menu {
    this.menu = new Menu('conceptGraph');
    this.menu.addItems(
      actions.map((action) => ({
        text: T(`graphic_action_${action}`),
        onclick: { fn: () => run(this.steering.selection(), action) },
      })),
    );
    return this.menu;
  }
}
