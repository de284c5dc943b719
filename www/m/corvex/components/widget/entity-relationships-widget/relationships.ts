import type Entity from '@/corvex/models/entity.model';
import type { EntityType } from '@/corvex/models/entity.model';
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import type { Id } from '@/lib/mvc';

export type DisplayMode = 'graph' | 'orgchart' | 'list';

/** What is shown of an entity's surroundings. */
export interface DisplayParameters {
  /** How many relations away. */
  depth: number;
  entityTypes: readonly EntityType[];
}

export interface RelationshipsAttributes extends WidgetAttributes {
  relatedEntity?: Id | null;
  displayMode?: DisplayMode;
  depth?: number | string;
  entityTypes?: EntityType[];
}

/** What the reader can choose. */
export type Filters = DisplayParameters & { displayMode: DisplayMode };

export interface RelationshipsOptions {
  entity: Entity;
  displayParameters: DisplayParameters;
}

export interface GraphNode {
  /** The path of the entity in the graph database; its id comes last. */
  id: string;
  label: string;
  /** How many relations away it is. */
  level: number;
  entityType: EntityType;
  avatar: string | null;
}

export interface GraphEdge {
  source: string;
  target: string;
  label: string;
}

export interface EntityGraphRecord {
  nodes: { data: GraphNode }[];
  edges: { data: GraphEdge }[];
}

export interface RelatedEntity extends GraphNode {
  /** What its direct relations with the entity are called. */
  relations: string;
}

/** The entities around one, by their type and then by how near they are. */
export function groupRelated(
  entityId: Id,
  { nodes, edges }: EntityGraphRecord,
  { depth, entityTypes }: DisplayParameters,
): { type: EntityType; entities: RelatedEntity[] }[] {
  const center = `qiventities_entity/${entityId}`;
  const relationsOf = ({ id, level }: GraphNode) => {
    const ends = new Set([id, center]);
    const direct = edges.filter(
      ({ data: { source, target } }) => ends.has(source) && ends.has(target) && source !== target,
    );
    // What holds in both directions is stored twice.
    const names = new Set(direct.map(({ data }) => data.label));
    return level === 1 ? [...names].join(' / ') : '';
  };
  const kept = nodes
    .map(({ data }) => data)
    .filter(({ level, entityType }) => level > 0 && level <= depth && entityTypes.includes(entityType))
    .map((node) => ({ ...node, relations: relationsOf(node) }))
    .toSorted((one, other) => one.level - other.level);
  return [...new Set(kept.map(({ entityType }) => entityType))]
    .toSorted()
    .map((type) => ({ type, entities: kept.filter(({ entityType }) => entityType === type) }));
}
