/*
 * Keeps one menu per id, so that a menu can be looked up by its id and, on opening, can have the
 * others hidden.
 */
import type { Menu } from './menu';

/** The menus of the page by their ids. */
export class QivMenuManager {
  private readonly menus = new Map<string, Menu>();

  registerMenu(menu: Menu): void {
    this.menus.set(menu.id, menu);
  }

  unRegisterMenu(menu: Menu): void {
    // The id may already stand for a newer menu, whose entry must stay.
    if (this.menus.get(menu.id) === menu) this.menus.delete(menu.id);
  }

  setKnown(menu: Menu, isKnown: boolean): void {
    if (isKnown) this.registerMenu(menu);
    else this.unRegisterMenu(menu);
  }

  getMenuWithId(id: string): Menu | undefined {
    return this.menus.get(id);
  }

  hideAll(except?: Menu): void {
    for (const menu of this.menus.values()) if (menu !== except) menu.hide();
  }
}

export const menuManager = new QivMenuManager();
