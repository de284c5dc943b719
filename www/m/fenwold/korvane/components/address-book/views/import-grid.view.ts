/*
 * Draws the contacts of an import as a table whose name, mail and comment can be edited in place.
 * The first column shows either a check mark or the row's first violation, with the full list in a
 * tooltip, and follows the row's violations as they change. The last column draws a button with
 * the class js-drop, and its cell binds no click itself.
 */
import GridCell from '@/corvex/components/grid-generic/cells/grid-cell.view';
import GenericGrid, { type GridColumn } from '@/corvex/components/grid-generic/generic-grid.view';
import { html } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';
import type { ImportRow } from '@/fenwold/korvane/components/address-book/contact-import';
import { bookText } from '@/corvex/components/address-book/modal-params';

class ValidityCell extends GridCell<ImportRow> {
  regions() {
    return { tooltip: '.js-tooltip' };
  }

  /**
   * The check mark and the message are different markup, so the cell is rendered whole, which also
   * runs onRender again for a new tooltip.
   */
  modelEvents() {
    return { 'change:violations': 'render' };
  }

  template() {
    const [first] = this.model.get('violations') ?? [];
    if (!first) {
      const label = bookText('import-from-csv-valid-column');
      return html`<i class="icon icon-check-1 contact-import__valid" role="img" aria-label="${label}"></i>`;
    }
    return html`<span class="contact-import__fault richTooltip_relativeWrapper">
      <i class="icon icon-cancel-1" aria-hidden="true"></i>${first.message}<span class="js-tooltip"></span>
    </span>`;
  }

  onRender() {
    const violations = this.model.get('violations');
    if (!violations) return;
    // The cell itself has room for one message. The tooltip repeats it and adds the others, so two
    // violations give two lines.
    const primaryHtml = html`${violations.map(({ message }) => html`<div>${message}</div>`)}`;
    this.showChildView('tooltip', new RichTooltip({ position: 'right', primaryHtml }));
  }
}

class DeleteCell extends GridCell<ImportRow> {
  className() {
    return 'tableCell-action';
  }

  template() {
    return iconButton('icon-cancel-1', bookText('import-from-csv-drop'), { class: 'btn-sm js-drop' });
  }
}

/** The rows of an import, which are corrected in their cells. */
export default class ImportGrid extends GenericGrid<ImportRow> {
  columns(): GridColumn<ImportRow>[] {
    return [
      {
        name: 'violations',
        label: bookText('import-from-csv-valid-column'),
        sortable: false,
        cell: ValidityCell,
      },
      { name: 'name', label: bookText('grid-name'), editable: true, expand: '18%' },
      { name: 'mail', label: bookText('grid-email'), editable: true, expand: '28%' },
      {
        name: 'groups',
        label: bookText('grid-group'),
        sortable: false,
        // Groups are models, so their names are joined here: groups A and B read "A, B", and a
        // contact without groups gets an empty cell.
        formatter: (row) =>
          row
            .get('groups')
            .map((group) => group.get('name'))
            .join(', '),
      },
      { name: 'comment', label: bookText('grid-comment'), editable: true, expand: '20%' },
      { name: 'drop', cell: DeleteCell },
    ];
  }

  emptyText() {
    return bookText('import-from-csv-empty');
  }
}
