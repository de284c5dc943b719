/*
 * Draws a document list, a line chart and a cloud of words from its options, or a notice when
 * there are no documents. A METAWIDGET_RESET for this widget replaces the data in the options and
 * renders again, after which populateRegions builds the views anew. Each view is expected to
 * report its drawing with VIEW_RENDERED, and the widget's element then sends one such event for
 * them all.
 */
import ChartLine from '@/corvex/components/charts/views/chart-line.view';
import TagCloudView from '@/corvex/components/tagcloud/views/tagcloud.view';
import type { Tag } from '@/corvex/components/tagcloud/views/tag-collection.view';
import EmptyWidgetError from '@/corvex/components/widget/empty-widget.error';
import { Consts } from '@/consts';
import CapitalizedDocuments from '@/corvex/collections/documents/capitalized-documents.coll';
import { waitForMultipleDomEvents } from '@/corvex/helpers/actions/waiting';
import type { MetaWidget } from '@/corvex/models/widget/widget-kinds';
import { Events } from '@/events';
import { createCustomEvent } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, Model, View, type AnyView, type Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import DocumentListView from '@/fenwold/harrowby/components/document-list/views/document-list.view';
import type { MetaWidgetContent, MetaWidgetOptions } from './meta-widget.view';

interface ContentOptions extends MetaWidgetOptions, MetaWidgetContent {
  widgetModel: MetaWidget;
  widgetId: Id;
  /** Tells the page that all three views are drawn. */
  widgetEl: HTMLElement;
}

/** The three views of a meta widget. Triggers "concept:press" with the word of the cloud that was pressed. */
export default class WidgetContentView extends View<ContentOptions> {
  className() {
    return 'meta-widget__content';
  }

  regions() {
    return {
      documentListRegion: '.js-documents',
      chartRegion: '.js-chart',
      cloudRegion: '.js-cloud',
    };
  }

  initialize() {
    this.listenTo(ventChannel, Events.METAWIDGET_RESET, (id: Id, model: MetaWidget) => {
      // Other meta widgets use the same channel. Ids are compared as strings, so 12 and "12" are
      // the same widget.
      if (String(id) !== String(this.options.widgetId)) return;
      const { graph, tagCloud, documents } = model.attributes as MetaWidgetContent;
      // All three keys are written even when undefined, so a result without a cloud clears the
      // former one instead of leaving it beside new documents.
      Object.assign(this.options, { graph, tagCloud, documents });
      this.render();
    });
  }

  template() {
    if (this.isEmpty()) return html`<p class="widget-notice">${t('harrowby:meta-widget.no-documents')}</p>`;
    return html`<div class="js-documents meta-widget__documents"></div>
      <div class="js-chart"></div>
      <div class="js-cloud"></div>`;
  }

  onDomRefresh() {
    this.populateRegions();
  }

  populateRegions(): void {
    const { graph, documents, graphTemplateName: templateName, widgetId, widgetEl } = this.options;
    // Sent from the widget's element, which contains this one, so the event doesn't reach the wait
    // below, which listens on this view's own element.
    const sayIsDrawn = () =>
      widgetEl.dispatchEvent(createCustomEvent(Events.VIEW_RENDERED, { viewId: this.cid }, true));
    // Without a graph no view is built and no event is sent. This comes before the test for
    // emptiness, so it holds with or without documents.
    if (!graph) return;
    if (this.isEmpty()) {
      sayIsDrawn();
      return;
    }
    const views: Record<string, AnyView | undefined> = {
      documentListRegion: new DocumentListView({
        collection: new CapitalizedDocuments([...(documents ?? [])]),
        context: Consts.TYPE_WIDGET,
        contextId: widgetId,
        openDocInSidePopup: true,
      }),
      chartRegion: new ChartLine({
        data: new Model(graph),
        graphType: graph.graphType,
        widgetId,
        templateName,
      }),
      cloudRegion: this.createTagCloud(),
    };
    // The cloud may be undefined. The count below must match the views really shown: without a
    // cloud two events are awaited, not three.
    const shown = Object.entries(views).filter((entry): entry is [string, AnyView] => Boolean(entry[1]));
    // The wait starts before the views are shown, since one that draws at once would otherwise
    // send its event before it is listened for.
    void waitForMultipleDomEvents({
      $element: this.$el,
      eventName: Events.VIEW_RENDERED,
      idKey: 'viewId',
      eventCount: shown.length,
      maxWait: 45_000,
    }).then(sayIsDrawn);
    for (const [region, view] of shown) this.showChildView(region, view);
  }

  /**
   * Missing documents and an empty collection count alike. The template and populateRegions both
   * ask here, so views are built only when the template has made places for them.
   */
  private isEmpty(): boolean {
    return !this.options.documents?.length;
  }

  /** A text in which no word stands out has no cloud. */
  private createTagCloud(): TagCloudView | undefined {
    const { tagCloud, widgetModel } = this.options;
    try {
      const collection = new Collection<Tag>(tagCloud?.data);
      const cloud = new TagCloudView({ collection, widgetModel, customClick: true });
      // The word goes up to the parent view, which adds it to the filters and fetches; the answer
      // comes back here as METAWIDGET_RESET.
      this.listenTo(cloud, 'tag:press', (tag: Tag) =>
        this.triggerMethod('concept:press', tag.get('concept')),
      );
      return cloud;
    } catch (error) {
      // Any other error is thrown on, and leaves populateRegions before a single view is shown.
      if (error instanceof EmptyWidgetError) return undefined;
      throw error;
    }
  }
}
