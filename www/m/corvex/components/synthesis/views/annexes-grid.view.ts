/*
 * Shows annexes as a table with a number, a title that opens the annex, and buttons to edit or
 * unlink it. The grid changes nothing itself: the buttons trigger events on the row's model, which
 * the owner hears through the collection, and a click on a title is passed up as "openSlideView".
 */
import InlineActionCell from '@/corvex/components/grid-generic/cells/inline-action-cell.view';
import GenericGrid, { type GridColumn } from '@/corvex/components/grid-generic/generic-grid.view';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Model } from '@/lib/mvc';
import type { NumberedAnnex } from '@/corvex/components/synthesis/annexes';

type Row = Model<NumberedAnnex>;

/** What can be done with an annex. Its list hears "annex:delete" and "annex:edit" with the row. */
class ActionDeleteCell extends InlineActionCell<Row> {
  onActionClick({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    // Whatever isn't "delete" counts as edit, so a third action needs a branch of its own.
    if (currentTarget.dataset.action === 'delete') this.deleteRow();
    else this.model.trigger('annex:edit', this.model);
  }

  /** Takes the link between the document and the annex away. */
  deleteRow(): void {
    this.model.trigger('annex:delete', this.model);
  }
}

export default class AnnexesGrid extends GenericGrid<Row, { canEdit: boolean }> {
  events() {
    // The events of the generic grid have to be spread in, or this method would replace them.
    return { ...super.events(), 'click [data-annex]': 'openAnnex' };
  }

  columns(): GridColumn<Row>[] {
    const { canEdit } = this.options;
    return [
      { name: 'numAnnexTitle', sortable: false },
      {
        name: 'title',
        sortable: false,
        expand: true,
        // The button carries the place from 0, not the id; openAnnex turns it back into a number
        // for the slide view.
        formatter: (row) =>
          html`<button
            type="button"
            class="synthesis__title"
            data-annex="${row.get('numAnnexId')}"
            dir="auto"
          >
            ${row.get('title')}
          </button>`,
      },
      {
        name: 'actions',
        sortable: false,
        cell: ActionDeleteCell,
        actions: [
          { action: 'edit', iconName: 'pencil', label: t('main:synthesis.edit'), permission: canEdit },
          { action: 'delete', iconName: 'close', label: t('main:synthesis.unlink'), permission: canEdit },
        ],
      },
    ];
  }

  openAnnex({ currentTarget }: JQuery.ClickEvent): void {
    this.triggerMethod('openSlideView', Number((currentTarget as HTMLElement).dataset.annex));
  }
}
