/*
 * Holds two bars in one place: commands with a search field, and a bar for the selected rows that
 * starts hidden. The owner reports the number of selected rows to showSelected, which switches
 * between the bars. In return the toolbar only triggers events for searching, deselecting and
 * deleting, and leaves the work to its owner; commands run by themselves or open a menu that is
 * built on first use.
 */
import { createActionsMenu, type MenuHandle, type MenuItem } from '@/corvex/helpers/actions/menus';
import GridSearchView from '@/corvex/components/grid-generic/grid-search.view';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { focusNear } from '@/ui/core/returning-focus';

/** A button of the toolbar, which runs something or opens a menu. */
export type Command = { label: string; icon: string } & ({ run(): void } | { menu: MenuItem[] });

interface AdminToolbarOptions {
  commands: Command[];
  /** The key of the text before the number of selected records. */
  selectedText: string;
  canDelete: boolean;
  /** The text that the rows are searched for at first. */
  searched?: string;
}

/** A tab's commands and search or, while rows are selected, what is done to them. Triggers "search", "deselect" and "delete". */
export default class AdminToolbar extends View<AdminToolbarOptions> {
  /**
   * The command objects are the keys, so a menu is found again only while the options keep the
   * same objects.
   */
  declare private menus: Map<Command, MenuHandle>;

  preinitialize() {
    this.menus = new Map();
  }

  className() {
    return 'entity-admin__toolbars';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  ui() {
    return { normal: '.js-normal', selected: '.js-selected', count: '.js-count' };
  }

  regions() {
    return { search: '.js-search' };
  }

  events() {
    return { 'click [data-command]': 'onCommand' };
  }

  triggers() {
    return { 'click .js-deselect': 'deselect', 'click .js-delete': 'delete' };
  }

  template() {
    const { commands, selectedText, canDelete } = this.options;
    // The index is written into the button and is the only link back to its command, so the array
    // must keep its order after rendering. A command with a menu also gets an arrow and tells
    // assistive technology that a menu opens.
    const buttons = commands.map(
      (command, index) =>
        html`<span class="relative-position"
          ><button
            zelk-btn
            flat
            color="primary"
            icon="${command.icon}"
            label="${t(command.label)}"
            data-command="${index}"
            ${'menu' in command && html`icon-right="menu-down" aria-haspopup="menu"`}
          ></button
        ></span>`,
    );
    return html`<div zelk-toolbar class="entity-admin__toolbar js-normal">
        ${buttons}
        <div class="entity-admin__search js-search"></div>
      </div>
      <div zelk-toolbar class="entity-admin__toolbar bg-contextual text-on-contextual js-selected" hidden>
        <button
          zelk-btn
          flat
          round
          icon="close"
          class="js-deselect"
          aria-label="${t('main:entity.admin.actions.deselect')}"
        ></button>
        <span role="status">${t(selectedText)} <b class="js-count"></b></span>
        ${canDelete && html`<button zelk-btn flat icon="trash" class="js-delete" label="${t('main:entity.admin.actions.delete')}"></button>`}
      </div>`;
  }

  onRender() {
    this.showChildView(
      'search',
      new GridSearchView({
        // The search view reports through a callback, which is passed on as this view's own event.
        search: (text) => this.triggerMethod('search', text),
        searched: this.options.searched,
      }),
    );
  }

  /**
   * With 3 rows selected the normal bar is covered, the other appears and the count reads 3. Back
   * at 0, the class goes and the second bar is hidden again. Before rendering there are no
   * elements to change, so the call does nothing.
   */
  showSelected(count: number): void {
    if (!this.isRendered()) return;
    // Asked before the bar is hidden, because an element inside a hidden one can't keep the focus
    // and the answer would be lost.
    const hadFocus = this.getUI('selected')[0]!.contains(document.activeElement);
    // It keeps its room: whoever ticks one row and the next at once would hit another one.
    this.getUI('normal').toggleClass('entity-admin__toolbar--covered', count > 0);
    this.getUI('selected').prop('hidden', count === 0);
    this.getUI('count').text(count);
    // The button that was just used is gone from view, so a keyboard user is led back to the
    // search field. Focus that was elsewhere, as on a row, isn't moved.
    if (hadFocus && count === 0) focusNear(this.el.querySelector('input')!);
  }

  onCommand({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    // The attribute is text: "1" becomes 1 and finds the second command.
    const command = this.options.commands[Number(currentTarget.dataset.command)]!;
    if ('run' in command) return command.run();
    // Built on the first click and kept, so later clicks show the same menu instead of adding
    // another span.
    if (!this.menus.has(command)) {
      const menu = this.own(createActionsMenu(command.menu));
      // The menu is placed beside the button, inside the wrapper, and not within the button
      // itself.
      menu.mount(currentTarget.parentElement!.appendChild(document.createElement('span')));
      this.menus.set(command, menu);
    }
    this.menus.get(command)!.show().catch(console.error);
  }
}
