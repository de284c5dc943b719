/*
 * Lays out the term lists as a table with name, number of terms, hashtags, detection level and an
 * on/off switch. It saves nothing itself: the switch is given the event name
 * autoHashtagsList:onToggle, which the list view listens for and the declaration at the end types.
 */
import { Consts } from '@/consts';
import GridCell from '@/corvex/components/grid-generic/cells/grid-cell.view';
import SelectionCell from '@/corvex/components/grid-generic/cells/selection-cell.view';
import TagCell from '@/corvex/components/grid-generic/cells/tag-cell.view';
import ToggleCell, { type ToggleChange } from '@/corvex/components/grid-generic/cells/toggle-cell.view';
import GenericGrid, { type GridColumn } from '@/corvex/components/grid-generic/generic-grid.view';
import type KDBList from '@/corvex/models/kdb-list.model';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';

/** How many terms a list has; pointing at the number names them. */
class TermsCell extends GridCell<KDBList> {
  regions() {
    return { terms: '.js-terms' };
  }

  template() {
    return html`<span class="auto-hashtags__count richTooltip_relativeWrapper" tabindex="0">
      ${this.model.get('termsCount')}<span class="js-terms"></span>
    </span>`;
  }

  onRender() {
    // A list without terms gives an empty string and gets no tooltip, while its count is still
    // shown.
    const terms = (this.model.get('termsList') ?? []).join(', ');
    if (terms)
      this.showChildView('terms', new RichTooltip({ position: 'bottom', primaryHtml: html`${terms}` }));
  }
}

export default class AutoHashtagsGrid extends GenericGrid<KDBList> {
  className() {
    return 'autoHashtagsTable';
  }

  /**
   * The order of the detection options carries meaning: the list view takes option 2 as level 1
   * and option 1 as level 0, so swapping the labels would swap what users choose. The right to
   * edit hashtags is read when the columns are built.
   */
  columns(): GridColumn<KDBList>[] {
    return [
      { name: 'value', label: t('korvane:autoHashtags:grid.name') },
      { name: 'termsCount', label: t('korvane:autoHashtags:grid.termsCount'), cell: TermsCell },
      {
        name: 'hashtags',
        label: t('korvane:autoHashtags:grid.hashtags'),
        cell: TagCell,
        attributeName: 'hashtags',
        sortable: false,
        expand: '33%',
        showMax: 8,
        disabled: !checkUserRight(Consts.MODULE_HASHTAG, Consts.RIGHT_EDIT),
      },
      {
        name: 'detectionLevel',
        label: t('korvane:autoHashtags:grid.detection'),
        cell: SelectionCell,
        optionValues: [
          t('korvane:autoHashtags:detectionLevel.title-summary'),
          t('korvane:autoHashtags:detectionLevel.title-summary-text'),
        ],
      },
      {
        name: 'activeAutoHashtags',
        label: t('korvane:autoHashtags:grid.active'),
        cell: ToggleCell,
        fieldName: 'activeAutoHashtags',
        customEvent: 'autoHashtagsList:onToggle',
      },
    ];
  }
}

/**
 * Merged into the channel's own interface. The key has to match the customEvent of the switch
 * column letter for letter.
 */
declare module '@/message-channels' {
  interface GridListNotifications {
    'autoHashtagsList:onToggle'(change: ToggleChange): void;
  }
}
