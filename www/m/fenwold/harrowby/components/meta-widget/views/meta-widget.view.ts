import LoaderView from '@/corvex/components/loader/views/loader.view';
import { getMetaWidgetUrl, type MetaWidget } from '@/corvex/models/widget/widget-kinds';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { Collection, View, type AnyCollection, type AnyModel, type Id, type Model } from '@/lib/mvc';
import { noteLook, readLook } from '@/lib/navigation/steps';
import { mainChannel, ventChannel } from '@/message-channels';
import FilterListView, { type FilterRecord, type MetaFilters } from './filter-list.view';
import WidgetContentView from './widget-content.view';

/** The content of a meta widget: three views of one analysis. */
export interface MetaWidgetContent {
  graph?: { graphType?: string };
  tagCloud?: { data?: object[] };
  documents?: AnyCollection;
}

export interface MetaWidgetOptions {
  /** The look of its charts. */
  graphTemplateName?: string;
}

/** The filters that the widget's settings hold. */
export function getConfiguredFilters(widget: MetaWidget): FilterRecord[] {
  const settings = widget.get('configurationAttributes') as Partial<Record<string, string>> | undefined;
  const { from, to, query } = settings ?? {};
  const date = { ...(from && { from }), ...(to && { to }) };
  return [
    ...(from || to ? [{ date, fromCfg: true }] : []),
    ...(query ? [{ name: query, fromCfg: true }] : []),
  ];
}

/** Documents, a chart and a cloud of words about the same analysis, with filters that compute them anew. */
export default class MetaWidgetView extends View<MetaWidgetOptions, MetaWidget> {
  static sayIsReady = true;

  declare private request?: JQuery.jqXHR;

  className() {
    return 'meta-widget';
  }

  regions() {
    return { filtersRegion: '.js-filters', contentRegion: '.js-content', loader: '.js-loader' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.METAWIDGET_FILTERS_UPDATED, this.onFiltersUpdated);
  }

  childViewEvents() {
    return { 'concept:press': 'onPressConcept' };
  }

  template() {
    return html`<div class="js-filters"></div>
      <div class="js-content"></div>
      <div class="js-loader" hidden></div>`;
  }

  onRender() {
    const widgetId = this.model.id!;
    const asked = readLook<MetaFilters>(`widget ${widgetId}`);
    const collection = new Collection<Model<FilterRecord>>(
      asked ? [{ date: asked }, { name: asked.query }] : getConfiguredFilters(this.model),
    );
    const concepts = asked?.concepts.map(({ name }) => name);
    this.showChildView('filtersRegion', new FilterListView({ collection, widgetId, concepts }));
    this.showChildView(
      'contentRegion',
      new WidgetContentView({
        ...(this.model.attributes as MetaWidgetContent),
        graphTemplateName: this.options.graphTemplateName,
        widgetModel: this.model,
        widgetId,
        widgetEl: this.el,
      }),
    );
    this.showChildView('loader', new LoaderView());
    if (asked) this.onFiltersUpdated(widgetId, asked);
  }

  onBeforeDestroy() {
    this.request?.abort();
  }

  onPressConcept(name: string) {
    this.filterList().addConcept(name);
  }

  /** Has the server compute the widget with other filters. The latest ones count. */
  onFiltersUpdated(id: Id, asked: MetaFilters): void {
    if (String(id) !== String(this.model.id)) return;
    const { model } = this;
    const { concepts, ...filters } = asked;
    noteLook(`widget ${id}`, asked);
    this.request?.abort();
    this.toggleLoading(true);
    // The filters end with this view: whoever shows the widget next needs its whole content again.
    model.alreadyUpdated = false;
    const request = model.fetch({
      url: getMetaWidgetUrl(model, { ...filters, concepts: concepts.map(({ name }) => name) }),
      silent: true,
      success: () => {
        this.toggleLoading(false);
        ventChannel.trigger(Events.METAWIDGET_RESET, id, model);
      },
      error: (_model: AnyModel, response: JQuery.jqXHR) => {
        // What was there before stays, unless newer filters are under way.
        if (response.statusText === 'abort') return;
        this.toggleLoading(false);
        this.filterList().allowRetry();
        mainChannel.trigger('controller:handleHTTPGlobalErrors', response);
      },
    });
    this.request = request;
  }

  private filterList(): FilterListView {
    return this.getChildView('filtersRegion') as FilterListView;
  }

  /** The widget keeps its height meanwhile, so that the page stays still. */
  private toggleLoading(isLoading: boolean): void {
    const content = this.getRegion('contentRegion').el;
    if (isLoading && !content.hidden) this.el.style.height = `${this.el.offsetHeight}px`;
    if (!isLoading) this.el.style.height = '';
    content.hidden = isLoading;
    this.getRegion('loader').el.hidden = !isLoading;
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** A meta widget has been computed with other filters. */
    [Events.METAWIDGET_RESET](id: Id, model: MetaWidget): void;
  }
}
