/*
 * Opens a widget's settings form, reloads its content, has its analysis run again and hands its
 * chart over as a file. The form views and the chart exporter sit behind dynamic imports, so
 * loading this module doesn't load them. Content is read by a request on the main channel or by
 * the widget's own refreshContent, and the functions work on the widget that they are given.
 */
import { Consts } from '@/consts';
import { openForm } from '@/corvex/helpers/model-dialogs';
import { Events } from '@/events';
import { formatFileName } from '@/lib/helpers/formats';
import { handOverFile } from '@/lib/helpers/helpers-files';
import { t } from '@/lib/i18n';
import confirmed from '@/ui/Dialog/confirmed';
import { lazy, type Lazy } from '@/lib/lazy';
import { type ViewClass } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { change, type ServerFailure } from '@/lib/server';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import { mainChannel, ventChannel } from '@/message-channels';
import { notePlace } from '@/ui/core/refusals';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type Widget from '@/corvex/models/widget/widget.model';
import type { ChartExport } from '@/corvex/models/widget/widget.model';

/* What users do with a widget. */

interface ConfigForm {
  view: Lazy<ViewClass>;
  title: string;
  className?: string;
}

/**
 * Keyed by widget type. A type without an entry gives undefined, which sends edit to the classic
 * dialog, so adding an entry here is what moves a type to a form of its own.
 */
const FORMS: Partial<Record<string, ConfigForm>> = {
  [Consts.WIDGET_TYPE_FREETEXT]: {
    view: lazy(() => import('@/corvex/components/widget/freetext-widget/freetext-widget-config.view')),
    title: 'korvane:widget.freetextWidget.title',
  },
  [Consts.WIDGET_TYPE_CONTACT_INFORMATION]: {
    view: lazy(
      () =>
        import('@/corvex/components/widget/contact-information-widget/contact-information-widget-config.view'),
    ),
    title: 'korvane:widget.contactInformationWidget.title',
  },
  [Consts.WIDGET_TYPE_SPREADSHEET]: {
    view: lazy(() => import('@/corvex/components/widget/spreadsheet-widget/spreadsheet-widget-config.view')),
    title: 'korvane:widget.spreadsheetWidget.title',
  },
  [Consts.WIDGET_TYPE_ENTITY_RELATIONSHIPS]: {
    view: lazy(
      () =>
        import('@/corvex/components/widget/entity-relationships-widget/entity-relationships-widget-config.view'),
    ),
    title: 'korvane:widget.entityRelationshipsWidget.title',
  },
  [Consts.WIDGET_TYPE_ENTITY_CUSTOMFIELDS]: {
    view: lazy(
      () =>
        import('@/corvex/components/widget/entity-customfields-widget/entity-customfields-widget-config.view'),
    ),
    title: 'korvane:widget.entityCustomfieldsWidget.title',
    className: 'entity-customfields-config-dialog',
  },
  [Consts.WIDGET_TYPE_TIMELINE]: {
    view: lazy(() => import('@/corvex/components/widget/timeline-widget/timeline-widget-config.view')),
    title: 'korvane:widget.timelineWidget.title',
  },
  [Consts.WIDGET_TYPE_RECENT_ENTITIES]: {
    view: lazy(
      () => import('@/corvex/components/widget/recent-entities-widget/recent-entities-widget-config.view'),
    ),
    title: 'korvane:widget.recentEntitiesWidget.title',
  },
};

const loadExportChart = lazy(() => import('@/corvex/components/charts/export-chart'));

/**
 * Under either identifier, a relationships widget gets the ontology title in edit.
 */
const ONTOLOGY = ['onto.ont_inst', 'ont_inst'];

/** Opens the form of the widget's kind; the classic kinds have theirs on the platform's pages. */
export async function edit(widget: Widget): Promise<void> {
  const form = FORMS[widget.get('type')];
  if (!form) return widget.displayClassicDialog();
  // A folded widget hasn't asked for its content: the form would save an empty one over it.
  const reading = !widget.alreadyUpdated && mainChannel.request('store:widget:refresh', { id: widget.id! });
  // The value of reading is false for a widget that is already updated, and the pending request
  // otherwise. The callback ignores what was read, because the form works on the widget itself,
  // which it gets as its model.
  await openLate(reading, () => {
    // This form brings its own buttons.
    if (widget.get('type') === Consts.WIDGET_TYPE_ENTITY_CUSTOMFIELDS) widget.set('showFooter', false);
    // Both conditions have to hold: a relationships widget with the identifier "ont_inst" gets the
    // ontology title, while another type with that identifier keeps the title from its entry.
    const isOntology =
      widget.get('type') === Consts.WIDGET_TYPE_ENTITY_RELATIONSHIPS &&
      ONTOLOGY.includes(widget.get('identifier'));
    return openForm(form.view, {
      title: t(isOntology ? 'onto:my_ont_instance' : form.title),
      customClassName: form.className,
      childViewOptions: { model: widget },
    });
  });
}

/** Refreshes a widget; one that takes long to compute after a question. */
export async function refresh(widget: Widget): Promise<void> {
  // A missing reloadType counts as 0. So 0 and 1 refresh at once, and 2 or more goes on to the
  // question.
  if ((widget.get('reloadType') ?? 0) <= 1) return widget.refreshContent();
  const question = {
    title: t('main:widget.reload-confirm-title', { name: widget.get('name') }),
    message: t('main:widget.reload-confirm'),
    confirmLabel: t('main:widget.reload'),
  };
  if (await confirmed(question)) widget.refreshContent(true);
}

/** Lets the platform run the widget's analysis again, then reads what came out. */
export async function refreshAnalysis(widget: Widget): Promise<void> {
  // The id is encoded so that it stays one value: "a&b" becomes "a%26b" and can't start another
  // parameter.
  const query = `mod=nlyz&action=search&nid=${encodeURIComponent(widget.get('nlyzId') ?? '')}&ajax=1`;
  const url = getDynamicQivUrl('mod.php', query);
  ventChannel.trigger(Events.WIDGET_REFRESH_START, widget.id!);
  // The start event is already out, so the finally block has to send its counterpart whether the
  // analysis, the reading or onAfterRefresh fails. Without it, listeners would be left with a
  // refresh that never ends.
  try {
    const tell = notePlace();
    // The global handler gets a failure only if tell returns false, so that it isn't reported
    // twice. Throwing it again skips the reading below and lets the caller know.
    await change(url, { data: { includeJS: 1, returnJSON: 1 } }).catch((failure: ServerFailure) => {
      if (!tell(failure)) mainChannel.trigger('controller:handleHTTPGlobalErrors', failure);
      throw failure;
    });
    // This has to wait for the analysis, or it could read the earlier result. Its own failure
    // doesn't pass through the catch above.
    await mainChannel.request('store:widget:refresh', { id: widget.id!, refreshNlyz: true });
    widget.onAfterRefresh();
  } finally {
    ventChannel.trigger(Events.WIDGET_REFRESH_DONE, widget.id!);
  }
}

/** Saves the chart that the page shows of a widget. */
export async function saveChart(widget: Widget, { ext, fn, type }: ChartExport): Promise<void> {
  // CSS.escape also works inside the quotes: the id 7 becomes "\37 ", which the selector parser
  // reads as 7 again. The first chart or map inside the element with that id is taken.
  const chart = document.querySelector<HTMLElement>(
    `[data-id="${CSS.escape(String(widget.id))}"] :is(.chart-content, .gis-map)`,
  );
  if (!chart) {
    SnackBarModule().warning(t('main:graph.emptyGraph'));
    return;
  }
  // The exporter is loaded only once there is a chart to export. After that, fn goes to the
  // exporter, ext into the file name and type onto the Blob, so the three have to describe the
  // same format.
  const exportChart = await loadExportChart();
  const file = await exportChart(chart, fn);
  await handOverFile(formatFileName(widget.get('name'), ext), new Blob([file], { type }));
}
