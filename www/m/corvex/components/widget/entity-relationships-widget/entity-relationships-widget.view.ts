/*
 * Shows the surroundings of the configured entity as a graph, an organisation chart or a list.
 * When the widget comes in sight, the entity is loaded with its graph, and `showDisplay` creates
 * the view for the current mode; changed filters draw again from the entity already loaded.
 * `filters` starts with the reader's remembered look or else the configuration, and is replaced as
 * a whole on a change. `entity` stays unset until a load has succeeded.
 */
import { Consts } from '@/consts';
import EmptyWidgetView from '@/corvex/components/empty-view/empty-widget.view';
import LoaderView from '@/corvex/components/loader/views/loader.view';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { lazy, type Lazy } from '@/lib/lazy';
import type { AnyView } from '@/lib/mvc';
import { noteLook, readLook } from '@/lib/navigation/steps';
import { mainChannel, ventChannel } from '@/message-channels';
import WidgetContentView from '@/corvex/components/widget/widget-content.view';
import WidgetFailureView from '@/corvex/components/widget/widget-failure.view';
import type { DisplayMode, Filters, RelationshipsAttributes, RelationshipsOptions } from './relationships';

/**
 * The keys also decide which configured modes `configuredFilters` accepts.
 */
const DISPLAYS: Record<DisplayMode, Lazy<new (options: RelationshipsOptions) => AnyView>> = {
  graph: lazy(() => import('./graph/graph.view')),
  orgchart: lazy(() => import('./graph/organization-chart.view')),
  list: lazy(() => import('./list/list.view')),
};
const loadFilters = lazy(() => import('./filters.view'));
/**
 * The graph is requested to this depth whatever the filter says, so going from 2 to 5 needs no new
 * request.
 */
const LARGEST_DEPTH = 5;

/** What an entity has to do with others, as far away and of the types that the reader wants to see. */
export default class EntityRelationshipsWidgetView extends WidgetContentView<RelationshipsAttributes> {
  declare private entity?: Entity;
  declare private filters: Filters;

  initialize() {
    // Must be set before rendering, as the template reads the display mode from it.
    this.filters = readLook<Filters>(this.lookName()) ?? this.configuredFilters();
    this.listenTo(ventChannel, Events.ENTITY_NEW_RELATION_CREATED, () => {
      if (this.entity) this.load();
    });
  }

  className() {
    return 'relationships-widget';
  }

  regions() {
    return { filters: '.js-bar', display: '.relationships-widget__display' };
  }

  template() {
    return html`<div class="js-bar" hidden></div>
      <div class="relationships-widget__display" data-mode="${this.filters.displayMode}"></div>`;
  }

  onAttach() {
    if (!this.model.get('relatedEntity')) return this.showEmpty();
    // A reader with a remembered look finds the filter bar open from the start.
    if (readLook(this.lookName())) this.toggleFilters();
    this.showChildView('display', new LoaderView());
    this.whenInSight(() => this.load());
  }

  /** Shows and hides what can be chosen; the button for it stands in the widget's header. */
  toggleFilters(): void {
    const region = this.getRegion('filters');
    const bar = this.el.querySelector<HTMLElement>('.js-bar')!;
    bar.hidden = !bar.hidden;
    this.whileAlive(loadFilters())
      .then((FiltersView) => {
        // The bar's view is made once. Later toggles, or a second click while the import is under
        // way, find it here and keep its state.
        if (region.hasView()) return;
        const view = new FiltersView({ configured: this.configuredFilters(), chosen: this.filters });
        this.listenTo(view, 'change', (filters: Filters) => {
          this.filters = filters;
          noteLook(this.lookName(), filters);
          this.showDisplay();
        });
        region.show(view);
      })
      .catch(console.error);
  }

  private load(): void {
    // Fetches the code of the view while the entity is loading, instead of after it.
    DISPLAYS[this.filters.displayMode].preload();
    void mainChannel.request('store:entity:getItem', {
      id: this.model.get('relatedEntity')!,
      includes: { with_graphEntities: true, neighboors_deep: LARGEST_DEPTH },
      // A new relation between any two entities may belong here.
      useCache: false,
      context: this,
      success: (entity) => {
        this.entity = entity;
        this.showDisplay();
      },
      error: (_entity, _response, event) => {
        event.preventDefault();
        this.showFailure();
      },
    });
  }

  private showDisplay(): void {
    const { entity, filters } = this;
    // Filters may change before the entity has arrived; the new ones are drawn when the load
    // succeeds.
    if (!entity) return;
    if (!entity.get('entityGraph')) return this.showEmpty();
    const { displayMode, ...displayParameters } = filters;
    this.whileAlive(DISPLAYS[displayMode]()).then(
      (Display) => {
        // Each change brings a new filter object. If the reader picks the list and then the graph
        // while the list's code is loading, the list is dropped here.
        if (filters !== this.filters) return;
        const display = new Display({ entity, displayParameters });
        // Has to listen before the view is shown: the list triggers "rendered" while it is being
        // attached.
        this.listenTo(display, 'rendered', () => sayIsDrawn(this));
        this.el.querySelector<HTMLElement>('[data-mode]')!.dataset.mode = displayMode;
        this.showChildView('display', display);
      },
      () => this.showFailure(),
    );
  }

  private showEmpty(): void {
    this.showChildView('display', new EmptyWidgetView({ model: this.model }));
  }

  private showFailure(): void {
    // The store may answer with an error after the widget is gone, since that request isn't
    // wrapped in `whileAlive`.
    if (this.isDestroyed()) return;
    const retry = () => {
      this.showChildView('display', new LoaderView());
      this.load();
    };
    this.showChildView('display', new WidgetFailureView({ retry }));
  }

  /**
   * Contains the widget's id, so two relationship widgets remember their looks separately.
   */
  private lookName(): string {
    return `relationships ${this.model.id}`;
  }

  /**
   * Stored settings may be incomplete: an unknown mode becomes the graph, a depth of '3' becomes
   * the number 3, and no types means all types.
   */
  private configuredFilters(): Filters {
    const { displayMode = 'graph', depth = 2, entityTypes } = this.model.attributes;
    return {
      displayMode: Object.hasOwn(DISPLAYS, displayMode) ? displayMode : 'graph',
      depth: Number(depth),
      entityTypes: entityTypes?.length ? entityTypes : Consts.ENTITY_TYPES,
    };
  }
}
