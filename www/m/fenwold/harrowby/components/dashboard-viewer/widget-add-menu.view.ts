import SortableCollectionView from '@/corvex/components/sortable/sortable-collection.view';
import SortableItemView from '@/corvex/components/sortable/sortable-item.view';
import WidgetDefinitions from '@/corvex/collections/widget-definitions.coll';
import type WidgetDefinition from '@/corvex/models/widget/widget-definition.model';
import type { WidgetGroup } from '@/corvex/stores/widget.store';
import { Events } from '@/events';
import { colon } from '@/lib/helpers/formats';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type AnyModel, type Collection } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import SideToolbarSection from '@/ui/SideToolbar/views/SideToolbarSection.view';
import type { MoveEvent } from 'sortablejs';
import type DashboardController from './dashboard-viewer.controller';

export interface WidgetAddMenuOptions {
  /** Connects the menu with the page that gets the widgets. */
  controller: DashboardController;
  /** The page belongs to an entity. */
  entityMode?: boolean;
}

/** Shows the key figures of the entity whose page holds it: on a topic it stays empty and has nothing to set up. */
const KEY_FIGURES = 'onto.fields';

/** An entry of the catalogue: to be dragged to its place, or added to the top of the page by its button. */
class WidgetDefinitionView extends SortableItemView<object, WidgetDefinition> {
  className() {
    return 'widget-definition';
  }

  triggers() {
    return { 'click button': 'choose' };
  }

  template() {
    const name = this.model.get('name');
    return html`<i class="icon icon-drag-handle" aria-hidden="true"></i>
      <b class="widget-definition__name">${name}</b>
      <button
        type="button"
        class="widget-definition__add"
        title="${t('harrowby:dashboard.add-to-page')}"
        aria-label="${`${t('harrowby:dashboard.add-to-page')}${colon()}${name}`}"
      >
        <i class="icon icon-plus"></i>
      </button>`;
  }
}

class WidgetListView extends SortableCollectionView<
  WidgetAddMenuOptions,
  AnyModel,
  WidgetDefinitions,
  WidgetDefinitionView
> {
  static childView = WidgetDefinitionView;

  className() {
    return 'widget-definitions';
  }

  childViewEvents() {
    return {
      choose: ({ model }: WidgetDefinitionView) => this.options.controller.trigger('widget:add', model),
    };
  }

  getConnectWith() {
    return '.dashboard-column';
  }

  /** The catalogue has an order of its own. */
  onMove({ to }: MoveEvent) {
    return to !== this.el;
  }

  onStart() {
    this.options.controller.trigger(Events.TOGGLE_DRAG, true);
  }

  onEnd() {
    this.options.controller.trigger(Events.TOGGLE_DRAG, false);
  }

  // What happens to the widgets is up to the page that gets them.
  onChange() {}

  onMoveKey() {}
}

/** The widget catalogue, module by module. Triggers "close" when the user has enough. */
export default class WidgetAddMenuView extends View<WidgetAddMenuOptions, AnyModel, Collection<WidgetGroup>> {
  className() {
    return 'widget-add-menu';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { groups: '.widget-add-menu__groups' };
  }

  template() {
    return html`<header class="widget-add-menu__header">
        <h2>${t('harrowby:dashboard.add-widget')}</h2>
        <button
          zelk-btn
          round
          flat
          icon="close"
          on-click="onClickClose"
          aria-label="${t('main:dialog.close')}"
        ></button>
      </header>
      <p class="widget-add-menu__hint">${t('harrowby:dashboard.add-widget-hint')}</p>
      <div class="widget-add-menu__groups"></div>`;
  }

  onRender() {
    const groups = new CollectionView();
    this.showChildView('groups', groups);
    const { controller, entityMode } = this.options;
    for (const [index, group] of this.collection.models.entries()) {
      const offered = group
        .get('widgets')
        .filter((definition) => entityMode || definition.get('identifier') !== KEY_FIGURES);
      const childView = new WidgetListView({ collection: new WidgetDefinitions(offered), controller });
      const section = { title: group.get('name'), expandable: true, show: index === 0, childView };
      groups.addChildView(new SideToolbarSection(section));
    }
  }

  onClickClose() {
    this.triggerMethod('close');
  }
}
