/*
 * Builds the columns of a grid of sources and the cells that fill them. SourceListGrid names the
 * cell class for most columns, and each of these cells reads its own row's model. What a row
 * offers depends on the checks from './rights', which the cells ask row by row, while columns()
 * asks mayEdit once for the whole tags column. Nothing is changed or loaded here: a click on a
 * name goes out on gridListChannel with its source, for a listener such as the list view to act
 * on.
 */
import ActionCell from '@/corvex/components/grid-generic/cells/action-cell.view';
import CheckAvatarCell from '@/corvex/components/grid-generic/cells/check-avatar-cell.view';
import GridCell from '@/corvex/components/grid-generic/cells/grid-cell.view';
import HeaderCheckCell from '@/corvex/components/grid-generic/cells/header-check-cell.view';
import TagCell from '@/corvex/components/grid-generic/cells/tag-cell.view';
import ToggleCell, { type ToggleChange } from '@/corvex/components/grid-generic/cells/toggle-cell.view';
import GenericGrid, { type GridColumn } from '@/corvex/components/grid-generic/generic-grid.view';
import type Source from '@/corvex/models/source.model';
import { getClassicController } from '@/lib/classic';
import { formatSourceDate } from '@/lib/helpers/helpers-templates';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { gridListChannel } from '@/message-channels';
import { hashtagsLabel } from '@/fenwold/korvane/components/source/hashtags-label';
import { canChange, canOpen, canSwitch, isMedia, mayDelete, mayEdit } from './rights';

/**
 * Adds the two events to the channel's typed notifications, so that trigger and listenTo are
 * checked against these payloads. The click carries a source, but the toggle carries a
 * ToggleChange, so a listener can't treat both alike.
 */
declare module '@/message-channels' {
  interface GridListNotifications {
    'sourceList:onClick'(source: Source): void;
    'sourceList:onToggle'(change: ToggleChange<Source>): void;
  }
}

class CheckCell extends CheckAvatarCell<Source> {
  boxLabel() {
    return t('korvane:cairnel:sourceList.select', { name: this.model.get('name') });
  }
}

/**
 * The name is a button where canOpen allows it and plain text elsewhere. The class name and the
 * template ask the same question, so the "clickable" look and the button go together.
 */
class SourceNameCell extends GridCell<Source> {
  className() {
    return canOpen(this.model) ? 'source-list__name clickable' : 'source-list__name';
  }

  events() {
    return { 'click button': 'onClick' };
  }

  modelEvents() {
    return { 'change:name': 'onRename' };
  }

  template() {
    const { name, sourceKey } = this.model.attributes;
    // The data attribute is left out altogether for a source without a key.
    const text = sourceKey ? html`<span data-sourcekey="${sourceKey}">${name}</span>` : html`${name}`;
    return canOpen(this.model) ? html`<button type="button">${text}</button>` : text;
  }

  /**
   * Rendering replaces the button, and the focus would go with it. So the focus is looked up
   * before render() and given back to the new button afterwards, without scrolling. If the name is
   * now plain text there is no button, and nothing is focused.
   */
  onRename() {
    const hadFocus = this.el.contains(document.activeElement);
    this.render();
    if (hadFocus) this.el.querySelector('button')?.focus({ preventScroll: true });
  }

  onClick() {
    gridListChannel.trigger('sourceList:onClick', this.model);
  }
}

class SourceTypeCell extends GridCell<Source> {
  className() {
    return 'source-list__type';
  }

  modelEvents() {
    return { 'change:mode': 'render' };
  }

  template() {
    const { icon, label } = this.model.get('mode');
    return html`${icon && html`<img class="source_node_icon mode" src="${safeUrl(icon)}" alt="" />`}${label}`;
  }
}

class SourceTagCell extends TagCell<Source> {
  /**
   * A new object for each read, so that one row's "disabled" doesn't get into the column
   * definition. It also overrides the value that columns() sets for the whole column.
   */
  get column() {
    return { ...super.column, disabled: !canChange(this.model) };
  }
}

class CustomToggleCell extends ToggleCell<Source> {
  isReadOnly() {
    return !canSwitch(this.model);
  }
}

class CustomActionCell extends ActionCell<Source> {
  /**
   * An editable source gets the edit entry; one that can only be opened gets the same action under
   * the overview label. If neither holds, the entry goes together with its separator, so the menu
   * doesn't begin with a line. A media source is not editable here even if canChange allows it,
   * which also sets the permission of its reset entry to false. The list view listens for
   * "contextMenu:" plus these action names, so both sides must change together.
   */
  getActions() {
    const { model } = this;
    const isEditable = canChange(model) && !isMedia(model);
    const separator = { separator: true } as const;
    const open = {
      action: 'source-edit',
      label: t(isEditable ? 'main:common.edit' : 'main:common.overview'),
    };
    return [
      ...(isEditable || canOpen(model) ? [open, separator] : []),
      { action: 'source-explore', label: t('korvane:cairnel:sourceList.menu-explore-documents') },
      { action: 'source-usage', label: t('korvane:cairnel:sourceList.menu-source-usage') },
      separator,
      { action: 'source-report', label: t('korvane:cairnel:sourceList.menu-source-report') },
      separator,
      { action: 'source-reset', label: t('korvane:cairnel:sourceList.menu-reset'), permission: isEditable },
      {
        action: 'source-delete',
        label: t('main:common.delete'),
        permission: mayDelete() && !model.get('readOnly'),
      },
    ];
  }
}

/**
 * The name serves twice, as the column's name and as the attribute that the formatter reads, so it
 * must be an attribute of the source.
 */
const dateColumn = (name: 'creation' | 'modification', label: string): GridColumn<Source> => ({
  name,
  label,
  formatter: (source) => formatSourceDate(source.get(name)),
});

export default class SourceListGrid extends GenericGrid<Source> {
  columns(): GridColumn<Source>[] {
    // Goes into the columns only if the classic controller exists and reports isCairnel(). Without
    // a controller the test gives undefined and the column stays out.
    const key = { name: 'sourceKey', label: t('korvane:cairnel:sourceList.grid-sourcekey') };
    return [
      { name: 'source-check', cell: CheckCell, headerCell: HeaderCheckCell },
      { name: 'name', label: t('korvane:cairnel:sourceList.grid-name'), cell: SourceNameCell, expand: '30%' },
      {
        name: 'tags',
        label: hashtagsLabel(),
        cell: SourceTagCell,
        sortable: false,
        expand: '33%',
        showMax: 4,
        disabled: !mayEdit(),
      },
      ...(getClassicController()?.isCairnel() ? [key] : []),
      { name: 'mode', label: t('korvane:cairnel:sourceList.grid-mode'), cell: SourceTypeCell },
      dateColumn('creation', t('korvane:cairnel:sourceList.grid-date-create')),
      dateColumn('modification', t('korvane:cairnel:sourceList.grid-date-modif')),
      {
        name: 'active',
        label: t('korvane:cairnel:sourceList.grid-activation'),
        cell: CustomToggleCell,
        sortable: false,
        customEvent: 'sourceList:onToggle',
      },
      { name: 'actions', label: t('main:common:grid.actions'), cell: CustomActionCell, sortable: false },
    ];
  }

  /** The list has a notice of its own. */
  emptyText() {
    return '';
  }
}
