/*
 * Defines the table of hashtags: a check box, the value, the group, four count columns and the row
 * actions. The count columns come from a function of their own because the merge dialog shows them
 * too. Ticks are kept under a shared selection label, and the permissions passed in as options
 * decide on the edit and delete actions.
 */
import ActionCell from '@/corvex/components/grid-generic/cells/action-cell.view';
import CheckAvatarCell from '@/corvex/components/grid-generic/cells/check-avatar-cell.view';
import HeaderCheckCell from '@/corvex/components/grid-generic/cells/header-check-cell.view';
import GenericGrid, { type GridColumn } from '@/corvex/components/grid-generic/generic-grid.view';
import type Hashtag from '@/corvex/models/hashtag.model';
import { t } from '@/lib/i18n';
import { hashtagText } from '@/fenwold/korvane/components/hashtags/messages';

/**
 * The hashtags view reads its selection from another collection under this same label, so the row
 * cells, the header cell and that view have to agree on it.
 */
export const SELECT_LABEL = 'adminHashtags';

export type Permissions = Record<'add' | 'edit' | 'delete' | 'admin', boolean>;

class CheckCell extends CheckAvatarCell<Hashtag> {
  static selectLabel = SELECT_LABEL;

  boxLabel() {
    return hashtagText('select', { name: this.model.get('value') });
  }
}

class PageCheckCell extends HeaderCheckCell {
  static selectLabel = SELECT_LABEL;
}

/** How many documents, sources, entities and lists carry a hashtag. */
export const countColumns = (): GridColumn<Hashtag>[] =>
  ['Documents', 'Sources', 'Entities', 'Lists'].map((carriers) => ({
    name: `count${carriers}`,
    label: hashtagText(`mergeLabel${carriers}`),
    numeric: true,
    sortable: false,
  }));

export default class HashtagsGrid extends GenericGrid<Hashtag, { permissions: Permissions }> {
  columns(): GridColumn<Hashtag>[] {
    const { permissions } = this.options;
    // The hashtags view listens for these action names behind the prefix "contextMenu:", so a name
    // changed here must change there as well.
    const actions = [
      { action: 'hashtag-edit', label: t('main:common.edit'), permission: permissions.edit },
      { action: 'hashtag-delete', label: t('main:common.delete'), permission: permissions.delete },
    ];
    return [
      { name: 'hashtag-check', cell: CheckCell, headerCell: PageCheckCell },
      { name: 'value', label: hashtagText('mergeLabelHashtag'), sortType: 'toggle', expand: '35%' },
      {
        name: 'group',
        label: hashtagText('hashtagGroup'),
        sortable: false,
        expand: '25%',
        // A hashtag without a group gives undefined here instead of throwing.
        formatter: (hashtag) => hashtag.get('group')?.get('name'),
      },
      ...countColumns(),
      { name: 'actions', cell: ActionCell, actions },
    ];
  }

  emptyText() {
    return hashtagText('noHashtag');
  }
}
