/** One node of the platform's section tree. */
export interface ApiSectionNode {
  /** Its id. */
  r: number | string;
  /** Its name. */
  n: string;
  /** 1: the user may file documents in it; 2: it is only there to lead to others. */
  i?: number;
  /** It has children that are loaded when it opens. */
  hasChild?: boolean;
  /** Its children, when the answer holds them. */
  s?: ApiSectionNode[];
}

export interface SectionEntry {
  id: number;
  name: string;
  allowWrite: boolean;
  isGhost: boolean;
  lazy: boolean;
  children?: SectionEntry[];
}

/** Turns a node with all below it into entries, and records each entry and its path from the root by id. */
export function responseNodeToRubrique(
  apiNode: ApiSectionNode,
  pathFolder: readonly number[] = [],
  rubriquesById?: Record<number, SectionEntry>,
  rubriquesPathIdsById?: Record<number, number[]>,
): SectionEntry {
  const id = Number(apiNode.r);
  const path = [...pathFolder, id];
  const entry: SectionEntry = {
    id,
    name: apiNode.n,
    allowWrite: apiNode.i === 1,
    isGhost: apiNode.i === 2,
    lazy: apiNode.hasChild ?? false,
  };
  if (apiNode.s?.length) {
    entry.children = apiNode.s.map((child) =>
      responseNodeToRubrique(child, path, rubriquesById, rubriquesPathIdsById),
    );
  }
  if (rubriquesById) rubriquesById[id] = entry;
  if (rubriquesPathIdsById) rubriquesPathIdsById[id] = path;
  return entry;
}
