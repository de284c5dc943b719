/*
 * Gives tables of sources their clicks, their action menu and a check against repeated requests. A
 * press on a name or a menu button is traced to its row by position, then has to pass isKnown
 * before the subclass's edit or actionsOf runs. Subclasses supply those two and load their rows
 * through askOnce.
 */
import { showConfirmDialog } from '@classic/dialogs/messages';
import type { Fields } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { Menu, type MenuItem } from '@classic/shell/menus/menu';
import { DataTable, type LoadOptions } from '@classic/widget/data-table/data-table';
import { updateSourcesList } from '@classic/mod/sources/actions';
import type { SourceRow } from './protocol';
import type SectionSourceMonitoring from './section';

export interface SourceTableOptions {
  /** A table in a widget has none, and offers no actions. */
  section: SectionSourceMonitoring | false;
  saas: boolean;
  advanced: boolean;
}

export const menuItem = (text: MenuItem['text'], fn: () => unknown, separator = false): MenuItem => ({
  text,
  separator,
  onclick: { fn },
});

/** A table with a row for each source, whose name leads to its form, and whose button opens its actions. */
export abstract class SourceTable<Row extends SourceRow> extends DataTable<Row, SourceTableOptions> {
  /**
   * The parameters last sent; false until then, so the first request goes out.
   */
  lastrequestparam: Fields | false = false;
  /**
   * Made on the first press and reused for all rows of the table.
   */
  private menu?: Menu;

  addEventListener(): void {
    super.addEventListener();
    // Without a section there is nobody to open forms or hold rights, so no handlers are attached.
    if (!this.cfg.section) return;
    this.onPress('.menu_source_name', (row) => this.isKnown(row) && this.edit(row));
    this.table.delegate(
      'click',
      (_event, button) => this.showMenusActionsOnCell(button),
      '.menu_on_monitoring_item',
    );
    this.owner.onEnd(() => this.menu?.destroy());
  }

  showMenusActionsOnCell(caller: HTMLElement): void {
    const row = this.rowAt(caller);
    if (!this.isKnown(row)) return;
    const menu = (this.menu ??= new Menu(`menuForDataTable${this.id}`, null, {
      classMenu: 'nlyzContextMenu',
    }));
    // The menu still holds the entries of the row pressed before, whose handlers act on that row.
    menu.clear();
    menu.addItems(this.actionsOf(row).filter((item) => item !== false));
    menu.setCaller(caller);
    menu.show();
  }

  protected abstract actionsOf(row: Row): (MenuItem | false)[];

  protected abstract edit(row: Row): void;

  protected onPress(selector: string, run: (row: Row) => unknown): void {
    this.table.delegate('click', (_event, element) => run(this.rowAt(element)), selector);
  }

  /** The same question isn't asked twice. */
  protected async askOnce(params: Fields, options?: LoadOptions<Row>): Promise<void> {
    // Falsy values count as unchanged, and the others are compared by identity, so an array or
    // object built anew makes the request count as different.
    const last = this.lastrequestparam;
    if (last && Object.entries(params).every(([name, value]) => !value || value === last[name])) return;
    // Noted before the wait, so an equal call made while the answer is on its way returns at once.
    this.lastrequestparam = params;
    // It has to be super: subclasses override getData to call askOnce, and going through this
    // would loop.
    await super.getData('ajax.php', params, options);
  }

  private rowAt(element: Element): Row {
    // The index counts within the table section, so header rows don't shift it. It holds as long
    // as the drawn rows and the rows array have the same order.
    return this.table.rows[element.closest('tr')!.sectionRowIndex]!;
  }

  /** A source of the cloud service can't be handled before the platform has read that list again. */
  private isKnown({ sourceid }: Row): boolean {
    // False comes back as soon as the dialog opens, so the press itself is dropped and not resumed
    // afterwards.
    if (sourceid || !this.cfg.saas) return true;
    showConfirmDialog(htmlLabel('source_saas_not_synchronized'), () => !updateSourcesList(), null, {
      validateLabel: htmlLabel('source_saas_synchronize'),
    });
    return false;
  }
}
