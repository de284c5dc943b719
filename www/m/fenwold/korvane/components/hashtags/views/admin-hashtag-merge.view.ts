/*
 * Lets the user pick one of several hashtags to keep and asks the server to merge the others into
 * it. The choice lives in a single selection on the passed collection: a click on a row sets it,
 * the marker cells follow its events, and submitting reads it. The confirm button stays disabled
 * until there is a choice. A failed request leaves the dialog open with the reason, a successful
 * one closes it and calls the success callback.
 */
import GridCell from '@/corvex/components/grid-generic/cells/grid-cell.view';
import GenericGrid from '@/corvex/components/grid-generic/generic-grid.view';
import type Hashtag from '@/corvex/models/hashtag.model';
import { html } from '@/lib/html';
import { View, type Collection, type Selection } from '@/lib/mvc';
import { tellSignedOut } from '@/lib/quietly';
import { change, reasonOf } from '@/lib/server';
import { getQivRestUrl } from '@/lib/helpers-urls';
import type Dialog from '@/ui/Dialog/Dialog.view';
import type { DialogContent } from '@/ui/Dialog/Dialog.view';
import { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';
import { displaySnackbar, hashtagText } from '@/fenwold/korvane/components/hashtags/messages';
import { countColumns } from './admin-hashtags-grid.view';

interface MergeOptions {
  selectedModels: Collection<Hashtag>;
  success(): void;
}

/**
 * Names the selection on the collection and is part of the event names that the marker cells
 * listen for, so both sides have to use this constant.
 */
const KEPT = 'keptInMerge';
/** From more documents on than this, a merge takes the server a while. */
const MANY_DOCUMENTS = 100;

/** How many documents change at least: those of all hashtags but the most used one. */
export function fewestChanged(counts: readonly number[]): number {
  // Counts of 120, 30 and 5 add up to 155; less the largest, 35 remain. An empty list gives
  // Infinity, because Math.max of nothing is -Infinity.
  return counts.reduce((sum, count) => sum + count, 0) - Math.max(...counts);
}

class MarkerCell extends GridCell<Hashtag> {
  declare private marker: ZELKBtn;

  className() {
    return 'tableCell-checkbox';
  }

  regions() {
    return { marker: 'span' };
  }

  modelEvents() {
    return { [`selected:${KEPT} deselected:${KEPT}`]: 'showChoice' };
  }

  template() {
    return html`<span></span>`;
  }

  onRender() {
    const attributes = { 'aria-label': hashtagText('mergeKeep', { name: this.model.get('value') }) };
    this.marker = new ZELKBtn({
      attributes,
      round: true,
      flat: true,
      dense: true,
      size: 'sm',
      color: 'primary',
    });
    this.showChildView('marker', this.marker);
    // The selection's events only tell of later changes, so the first state is drawn here, after
    // the button it works on has been made.
    this.showChoice();
  }

  showChoice(): void {
    const isKept = this.collection.selection(KEPT).has(this.model);
    this.marker.setProp('icon', isKept ? 'check' : 'check-empty');
    this.marker.el.ariaPressed = String(isKept);
    // While the cell is not inside a table row, closest finds nothing and the class is left alone.
    this.el.closest('tr')?.classList.toggle('selected', isKept);
  }
}

/** Merges hashtags into the one of them that the user chooses. */
export default class AdminHashtagMergeView extends View<MergeOptions> implements DialogContent {
  declare parentDialog?: Dialog;
  declare private choice: Selection<Hashtag>;

  initialize() {
    this.choice = this.options.selectedModels.selection(KEPT, { single: true });
  }

  className() {
    return 'admin-hashtags__merge';
  }

  regions() {
    return { grid: '.js-grid' };
  }

  events() {
    return { 'click tbody tr': 'onClickRow' };
  }

  template() {
    // A missing count is taken as 0. Counts of 250 and 100 give 100, which still hides the
    // warning; 250 and 101 show it.
    const counts = this.options.selectedModels.map((hashtag) => Number(hashtag.get('countDocuments') ?? 0));
    return html`<p>${hashtagText('mergeMessage')}</p>
      <div class="js-grid"></div>
      <p class="admin-hashtags__warning" ${fewestChanged(counts) <= MANY_DOCUMENTS && html`hidden`}>
        ${hashtagText('mergeManyDocuments')}
      </p>
      <p class="admin-hashtags__failure js-failure" role="alert"></p>`;
  }

  onRender() {
    const grid = new GenericGrid<Hashtag>({
      collection: this.options.selectedModels,
      className: 'dense',
      label: hashtagText('mergeTitle'),
      columns: [
        { name: 'marker', cell: MarkerCell },
        { name: 'value', label: hashtagText('mergeLabelHashtag'), sortable: false, expand: true },
        ...countColumns(),
      ],
    });
    this.showChildView('grid', grid);
    this.parentDialog?.getConfirmButton()?.setDisabled(true);
  }

  onBeforeDestroy() {
    // The selection belongs to the passed collection, not to this view, so the choice is taken off
    // it before the view goes.
    this.choice.deselectAll();
  }

  onClickRow({ currentTarget }: { currentTarget: HTMLTableRowElement }) {
    // The row's position in the table body serves as the index into the collection, so both must
    // keep the same order; the value and count columns have sorting switched off.
    this.choice.select(this.options.selectedModels.models[currentTarget.sectionRowIndex]!);
    this.parentDialog?.getConfirmButton()?.setDisabled(false);
  }

  async onSubmit(): Promise<void> {
    const kept = this.choice.model;
    if (!kept) return;
    // With the hashtags 4, 7 and 9 and 7 chosen, merge becomes [4, 9] and keep is 7.
    const merge = this.options.selectedModels
      .filter((hashtag) => hashtag !== kept)
      .map(({ id }) => Number(id));
    // Removes the reason of an earlier try, as the dialog stays open after a failure.
    this.$('.js-failure').text('');
    this.parentDialog?.setWaiting(true);
    try {
      // The server reads this JSON under the content type of a form.
      const data = JSON.stringify({ keep: Number(kept.id), merge });
      await change(getQivRestUrl('/hashtags/merge'), { data, isUnread: true });
    } catch (failure) {
      this.parentDialog?.setWaiting(false);
      if (tellSignedOut(failure)) return;
      const reason = reasonOf(failure) || hashtagText('mergeError');
      // The dialog may have been closed during the request; its failure line is gone then, and the
      // reason goes to a snackbar.
      if (this.isDestroyed()) displaySnackbar(reason, 'error');
      else this.$('.js-failure').text(reason);
      return;
    }
    // There is no check for a destroyed view here: the server has merged by now, so the callback
    // runs even if the dialog was closed meanwhile.
    this.trigger('dialog:close');
    this.options.success();
  }
}
