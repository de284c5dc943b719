/*
 * Builds the entries of a widget's action menu from its type and the user's right to edit. Each
 * entry closes over the widget, so nothing happens until it is pressed. Deletion first asks in a
 * dialog, then goes out as a request on the main channel.
 */
import { Consts } from '@/consts';
import type { MenuItem } from '@/corvex/helpers/actions/menus';
import { whileLoading } from '@/corvex/helpers/while-loading';
import { runWithDialogs } from '@/corvex/models/commands';
import type { ChartExport } from '@/corvex/models/widget/widget.model';
import type Widget from '@/corvex/models/widget/widget.model';
import { checkWidgetRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';

/** What the chart of a widget can be saved as. */
const CHART_FILES: readonly ChartExport[] = [
  { ext: 'png', fn: 'exportImage', type: 'image/png' },
  { ext: 'pdf', fn: 'exportPDF', type: 'application/pdf' },
  { ext: 'svg', fn: 'exportSVG', type: 'image/svg+xml' },
];

/** Whether the user may move widgets, set them up and delete them, on whichever page they stand. */
export const mayChangeWidgets = (): boolean => checkWidgetRight(Consts.RIGHT_EDIT);

/**
 * Right and type are read once, while the list is built, so a later change shows only in a new
 * list. Without the right, a graph still gives its three exports and other kinds give an empty
 * array.
 */
export function getWidgetActions(widget: Widget): MenuItem[] {
  const mayChange = mayChangeWidgets();
  const actions: MenuItem[] = [];
  if (mayChange) {
    actions.push({ label: t('main:widget.configure'), fn: () => widget.onClickEdit() });
  }
  if (widget.get('type') === Consts.WIDGET_TYPE_GRAPH) {
    for (const file of CHART_FILES) {
      actions.push({ label: t(`main:graph.save.${file.ext}`), fn: () => widget.exportGeneric(file) });
    }
  }
  if (mayChange) actions.push({ label: t('main:common.delete'), fn: () => deleteWidget(widget) });
  return actions;
}

function deleteWidget(widget: Widget): void {
  const { id, name } = widget.attributes;
  const text = 'harrowby:dashboard.delete-widget';
  runWithDialogs(async ({ mayDelete }) => {
    // The request waits for a truthy answer; declining leaves the widget as it is.
    if (await mayDelete(`${text}-title`, text, { name }))
      await whileLoading(mainChannel.request('store:widget:delete', { id }));
  });
}
