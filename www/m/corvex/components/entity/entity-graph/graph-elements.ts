import type { EntityType, GraphEdge, GraphNode } from '@/corvex/models/entity.model';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';

/** An edge whose other half, with the same label, says all of it is never drawn. */
export type DrawnEdge = GraphEdge & { data: { hide?: boolean } };

export interface DisplayParameters {
  /** How many relations away from the centre the drawing goes. */
  depth: number;
  entityTypes: readonly string[];
}

export interface GraphData {
  nodes: readonly GraphNode[];
  edges: readonly DrawnEdge[];
}

/** Makes one edge of two that say the same in both directions. */
export function groupBiDirectionalEdges(edges: readonly DrawnEdge[]): void {
  for (const [index, { data: first }] of edges.entries()) {
    for (const { data: second } of edges.slice(index + 1)) {
      const isReverse = first.source === second.target && first.target === second.source;
      if (!isReverse || first.label !== second.label) continue;
      second.hide = true;
      first.arrows = 'both';
    }
  }
}

/** What is drawn of an entity's surroundings, with the labels as they are read. */
export function chooseElements(
  entityId: Id,
  { nodes, edges }: GraphData,
  { depth, entityTypes }: DisplayParameters,
): GraphData {
  const center = `qiventities_entity/${entityId}`;
  const kept = nodes.filter(
    ({ data: { id, level, entityType } }) =>
      id === center || (level <= depth && entityTypes.includes(entityType)),
  );
  const types = new Map<string, EntityType>(kept.map(({ data }) => [data.id, data.entityType]));
  const drawn = edges
    .filter(({ data: { hide, source, target } }) => !hide && types.has(source) && types.has(target))
    .map(({ data }) => {
      // Between two of a kind, the label alone leaves open who is meant.
      const isUnclear = data.arrows !== 'both' && types.get(data.source) === types.get(data.target);
      const around = (key: string) => (isUnclear ? t(`main:entity.wizard.Relation.${key}`) : '');
      return {
        data: { ...data, label: `${around('is_of_prefix')} ${data.label} ${around('is_of_suffix')}` },
      };
    });
  return { nodes: kept, edges: drawn };
}
