/*
 * Lists the related entities in one section per type. On rendering, `groupRelated` filters and
 * sorts the graph, and each group gets its own region with a collection of item views. If no group
 * is left, a message takes their place.
 */
import type { EntityType } from '@/corvex/models/entity.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, View, type Model } from '@/lib/mvc';
import {
  groupRelated,
  type EntityGraphRecord,
  type RelatedEntity,
  type RelationshipsOptions,
} from '@/corvex/components/widget/entity-relationships-widget/relationships';
import EntityItemView from './entity-item.view';

/**
 * `key` is the type, while `entityType` holds the entities of that type.
 */
interface GroupOptions {
  key: EntityType;
  entityType: RelatedEntity[];
}

/** The related entities of one type. */
class EntityListItemView extends CollectionView<GroupOptions> {
  static childView = EntityItemView;

  tagName() {
    return 'section';
  }

  initialize() {
    this.collection = new Collection<Model<RelatedEntity>>(this.options.entityType);
  }

  childViewContainer() {
    return 'ul';
  }

  template() {
    const { key, entityType } = this.options;
    return html`<h4>${t(`main:entity.entity-types.${key}`)} (${entityType.length})</h4>
      <ul class="relationships-widget__entities"></ul>`;
  }
}

/** The surroundings of an entity as a list. Triggers "rendered". */
export default class EntityRelationshipsListView extends View<RelationshipsOptions> {
  className() {
    return 'relationships-widget__list';
  }

  template() {
    return html`<div></div>`;
  }

  onRender() {
    const { entity, displayParameters } = this.options;
    const graph = entity.get('entityGraph') as EntityGraphRecord | undefined;
    // An entity without a graph is treated like one whose filters match nothing.
    const groups = graph ? groupRelated(entity.id!, graph, displayParameters) : [];
    // Setting the text also removes the template's div; with no groups the loop below adds
    // nothing.
    if (groups.length === 0) this.el.textContent = t('main:entity.graph.nothing-matches');
    for (const { type, entities } of groups) {
      const el = document.createElement('div');
      this.el.append(el);
      // The type can serve as region name because `groupRelated` returns each type once.
      this.addRegion(type, { el, replaceElement: true });
      this.showChildView(type, new EntityListItemView({ key: type, entityType: entities }));
    }
  }

  /**
   * The sections are in place by now. A listener has to be registered before this view is shown.
   */
  onAttach() {
    this.trigger('rendered');
  }
}
