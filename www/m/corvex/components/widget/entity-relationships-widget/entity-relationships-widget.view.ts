import EmptyWidgetView from '@/corvex/components/empty-view/empty-widget.view';
import LoaderView from '@/corvex/components/loader/views/loader.view';
import type Entity from '@/corvex/models/entity.model';
import { Consts } from '@/consts';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { ViewClass } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import Form from '@/ui/form/form.view';
import WidgetContentView, { sayIsDrawn } from '../widget-content.view';
import EntityRelationshipsGraphView, { EntityOrganizationChartView } from './graph/graph.view';
import EntityRelationshipsListView from './list/list.view';
import type { DisplayMode, RelationshipsAttributes, RelationshipsOptions } from './relationships';
import { displayFields, displayModes } from './settings';

const DISPLAYS: Record<DisplayMode, ViewClass> = {
  graph: EntityRelationshipsGraphView,
  orgchart: EntityOrganizationChartView,
  list: EntityRelationshipsListView,
};
const LARGEST_DEPTH = 5;

type Filters = Pick<RelationshipsAttributes, 'displayMode' | 'depth' | 'entityTypes'>;

/** What an entity has to do with others, as far away and of the types that the reader wants to see. */
export default class EntityRelationshipsWidgetView extends WidgetContentView<RelationshipsAttributes> {
  declare private entity?: Entity;

  className() {
    return 'relationships-widget';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { filters: '.js-filters', display: '.relationships-widget__display' };
  }

  template() {
    return html`<div class="relationships-widget__filters" hidden>
        <div class="js-filters"></div>
        <button
          zelk-btn
          flat
          round
          icon="undo-1"
          aria-label="${t('korvane:widget.entityRelationshipsWidget.resetFilters')}"
          tooltip="${t('korvane:widget.entityRelationshipsWidget.resetFilters')}"
          on-click="onResetFilters"
        ></button>
      </div>
      <div class="relationships-widget__display"></div>`;
  }

  onRender() {
    const filters = new Form({ schema: displayFields(), data: this.configuredFilters() });
    this.listenTo(filters, 'change', () => this.showDisplay());
    this.showChildView('filters', filters);
    this.showChildView('display', new LoaderView());
  }

  onAttach() {
    const id = this.model.get('relatedEntity');
    if (!id) return this.showEmpty();
    mainChannel
      .request('store:entity:getItem', {
        id,
        includes: { with_graphEntities: true, neighboors_deep: LARGEST_DEPTH },
        context: this,
      })
      .done((entity) => {
        if (this.isDestroyed()) return;
        this.entity = entity;
        this.showDisplay();
      })
      .fail(() => this.showEmpty());
  }

  /** Shows and hides what can be chosen; the button for it stands in the widget's header. */
  toggleFilters(): void {
    this.$('.relationships-widget__filters').prop('hidden', (_index, isHidden: boolean) => !isHidden);
  }

  onResetFilters(): void {
    (this.getChildView('filters') as Form).setValue({ ...this.configuredFilters() });
    this.showDisplay();
  }

  private showDisplay(): void {
    const { entity } = this;
    if (!entity?.get('entityGraph')) return this.showEmpty();
    const { displayMode, depth, entityTypes } = (this.getChildView('filters') as Form).getValue() as Filters;
    const Display = DISPLAYS[displayMode ?? 'list'];
    const options: RelationshipsOptions = {
      entity,
      displayParameters: { depth: Number(depth), entityTypes: entityTypes ?? [] },
    };
    const display = new Display(options);
    this.listenTo(display, 'rendered', () => sayIsDrawn(this));
    this.showChildView('display', display);
  }

  private showEmpty(): void {
    if (!this.isDestroyed()) this.showChildView('display', new EmptyWidgetView({ model: this.model }));
  }

  private configuredFilters() {
    const { displayMode = 'graph', depth = 2, entityTypes } = this.model.attributes;
    const modes = displayModes();
    return {
      displayMode: modes.includes(displayMode) ? displayMode : modes[0],
      depth: Number(depth),
      entityTypes: entityTypes?.length ? entityTypes : Consts.ENTITY_TYPES,
    };
  }
}
