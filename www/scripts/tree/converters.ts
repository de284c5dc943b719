import type { TreeData } from './tree-controller';
import { Kind, subtree, trackingKey, type DataNode, type TreePayload } from './tree-data';
import type { TreeView } from './tree-view';

/** The whole answer, or its payload. */
type TreeAnswer = TreePayload & { YUIParam?: TreePayload };

/** Which parts of the data the tree's modes need. */
type Modes = Record<keyof TreeData, boolean>;

export type JsonConverter = (this: TreeView, answer: TreeAnswer, modes: Modes) => TreeData;

const payloadOf = (answer: TreeAnswer): TreePayload => answer.YUIParam ?? answer;
const rootOf = ({ hrub }: TreePayload) => (Array.isArray(hrub) ? hrub[0] : hrub);

function toData(root: DataNode | undefined, { pin }: TreePayload, modes: Modes): TreeData {
  return {
    // The two lists take their names and counts from the nodes, too.
    tree: (modes.tree || modes.pin || modes.stats) && (root ?? false),
    pin: modes.pin && { pinnedR: pin?.pinnedR ?? [], latestR: pin?.latestR ?? [] },
    stats: false,
  };
}

export const defaultJsonConverter: JsonConverter = (answer, modes) =>
  toData(rootOf(payloadOf(answer)) ?? { r: 0 }, payloadOf(answer), modes);

/** Of the collection's tree only scenarios can be chosen, pinned and listed. */
export const scenarioJsonConverter: JsonConverter = (answer, modes) => {
  const root = rootOf(payloadOf(answer));
  for (const node of root ? subtree(root) : []) {
    if (node.i !== Kind.SCENARIO) Object.assign(node, { clickable: false, pinable: false, statable: false });
  }
  return toData(root, payloadOf(answer), modes);
};

/** Turns the selection, which names sources and their types of data, into the ids of nodes. */
export const dataTrackingJsonConverter: JsonConverter = function (answer, modes) {
  const data = defaultJsonConverter.call(this, answer, modes);
  const nodes = data.tree ? subtree(data.tree) : [];
  const keys = this.controller.getSelectedIds();
  this.controller.setSelectedIds(
    keys.flatMap((key) => nodes.find((node) => trackingKey(node) === key)?.r ?? []),
  );
  return data;
};
