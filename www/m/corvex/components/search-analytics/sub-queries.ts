/** One value of a property, as the statistics name it: the label stands behind the first "-)" of `key`. */
export interface Statistic {
  facet_id: string;
  facet: string;
  key_id: string;
  key: string;
}

export interface SubQueryNode {
  label: string;
  value: string;
  children?: SubQueryNode[];
}

/** The properties of the results, each with its values; numbered ones come first. */
export function buildSubQueries(stats: readonly Statistic[]): SubQueryNode[] {
  const facets = new Map<string, SubQueryNode & { children: SubQueryNode[] }>();
  for (const { facet_id, facet, key_id, key } of stats) {
    const node = facets.get(facet_id) ?? { label: facet, value: facet_id, children: [] };
    facets.set(facet_id, node);
    if (!node.children.some(({ value }) => value === key_id)) {
      node.children.push({ label: key.split('-)')[1] ?? '', value: key_id });
    }
  }
  const isNumber = ({ value }: SubQueryNode) => /^\d+$/.test(value);
  const nodes = [...facets.values()];
  return [
    ...nodes.filter(isNumber).toSorted((one, other) => Number(one.value) - Number(other.value)),
    ...nodes.filter((node) => !isNumber(node)),
  ];
}
