/*
 * Serves all boxes with a single menu object. An opener sets `widget` and the shown items, then
 * calls `toggleVisible`, which builds a new `Menu` from `items`. The commands are worked out at
 * each reading from the user's rights, the settings and the current widget, so nothing has to be
 * updated when these change. Keys hidden by `showItem` are left out of the menu but still count in
 * `items`.
 */
import { htmlLabel } from '@classic/shell/labels';
import { Menu } from '@classic/shell/menus/menu';
import { getModuleRight, isOn, settings } from '@classic/shell/settings';
import type { Html } from '@/lib/html';
import type { WidgetId } from './protocol';
import type { qivSpaceWidget } from './space-widget';

export interface BoxCommand {
  key: string;
  text: Html;
  run(widget: qivSpaceWidget): void;
  separator?: boolean;
}

/** What the boxes need of their menu, be it ours or the server's. */
export interface BoxMenu {
  readonly items: readonly unknown[];
  /**
   * Each box adds its own button here; a click outside these buttons opens nothing.
   */
  openers: HTMLElement[];
  /** The widget that it opens for. */
  widget?: qivSpaceWidget;
  showItem(key: string, shown: boolean): void;
  toggleVisible(event: MouseEvent): void;
  isVisible(): boolean;
  getItemId(): WidgetId | undefined;
}

/** One menu for all boxes of a page. `moves` answers the ways in which a box can be moved without dragging it. */
export class SharedBoxMenu implements BoxMenu {
  openers: HTMLElement[] = [];
  widget?: qivSpaceWidget;
  /**
   * A key stays hidden, whichever widget comes next, until `showItem` is called for it with true.
   */
  private readonly hidden = new Set<string>();
  private menu?: Menu;

  constructor(private readonly moves: (widget: qivSpaceWidget) => BoxCommand[]) {}

  get items(): BoxCommand[] {
    const { widget } = this;
    const commands: (BoxCommand | false)[] = [
      getModuleRight('space', 'edit') && {
        key: 'edit',
        text: htmlLabel('space_modify_item'),
        run: (chosen) => chosen.showEditDialog(),
      },
      getModuleRight('space', 'add') && {
        key: 'clone',
        text: htmlLabel('space_duplicate_item'),
        run: (chosen) => chosen.clone(),
      },
      isOn(settings.QIV_FEATURE_SOCIAL) &&
        getModuleRight('space', 'add') && {
          key: 'publish',
          text: htmlLabel('space_publish_item'),
          run: (chosen) => chosen.publish(),
        },
      ...(widget && getModuleRight('space', 'edit') ? this.moves(widget) : []),
      getModuleRight('space', 'delete') && {
        key: 'delete',
        text: htmlLabel('main_delete'),
        run: (chosen) => chosen.del(),
      },
    ];
    // A command that the user has no right to, or whose feature is off, stands in the list as
    // false and is dropped here.
    return commands.filter((command) => command !== false);
  }

  showItem(key: string, shown: boolean): void {
    if (shown) this.hidden.delete(key);
    else this.hidden.add(key);
  }

  toggleVisible({ target }: MouseEvent): void {
    // Held in a constant, so the commands act on the widget that the menu was opened for, even if
    // `this.widget` changes later.
    const { widget } = this;
    // The click may land on an icon inside the button, so `contains` is asked rather than
    // comparing the target.
    const opener = this.openers.find((one) => target instanceof Node && one.contains(target));
    if (!widget || !opener) return;
    // A second click on the same button closes the menu. A click on another box's button goes on
    // and builds a menu there.
    if (this.menu?.isVisible() && this.menu.caller === opener) return this.menu.hide();
    this.menu = new Menu('boxMenu', opener);
    this.menu.addItems(
      this.items
        .filter(({ key }) => !this.hidden.has(key))
        .map((command) => ({ ...command, onclick: { fn: () => command.run(widget) } })),
    );
    this.menu.show();
  }

  isVisible(): boolean {
    return this.menu?.isVisible() ?? false;
  }

  getItemId(): WidgetId | undefined {
    // Still names the last widget after the menu has closed, so it tells of an open menu only
    // together with `isVisible`.
    return this.widget?.id;
  }
}
