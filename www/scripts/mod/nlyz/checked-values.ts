import { showInformDialog } from '@classic/dialogs/messages';
import { htmlLabel } from '@classic/shell/labels';
import { byId } from '@classic/shell/nodes';
import type { CheckedValues } from './protocol';

/** Each open analysis has elements of the same ids: those of the one in front come first. */
export function inAnalysis(id: string): HTMLElement | null {
  const front = byId('nlyz_content');
  return front ? front.querySelector(`[id=${JSON.stringify(id)}]`) : byId(id);
}

/** Reads boxes whose names are "<criterion>,<id>". Nothing when none is left. */
export function readBoxes(
  boxes: Iterable<HTMLInputElement>,
  {
    all = false,
    onlyami = false,
  }: { all?: boolean; /** Leaves the ontology's concepts out. */ onlyami?: boolean },
): CheckedValues | undefined {
  const names = [...boxes]
    .filter((box) => (all || box.checked) && !(onlyami && box.classList.contains('c_ont')))
    .map(({ name }) => name.split(','));
  if (names.length === 0) return undefined;
  return [names.map(([criterion]) => criterion).join(), names.map(([, id]) => id).join()];
}

/** The checked values of the analysis in front, or of another element. */
export function getArrayFromChk(onlyPlatform = false, containerId?: string): CheckedValues | undefined {
  const boxes = containerId
    ? byId(containerId)?.querySelectorAll<HTMLInputElement>('input[type="checkbox"]')
    : byId('nlyz_content')?.querySelector('#list_meta')?.querySelectorAll<HTMLInputElement>('.c_qiv, .c_ont');
  return readBoxes(boxes ?? [], { onlyami: onlyPlatform });
}

export function askToCheck(least: 1 | 2): void {
  showInformDialog(htmlLabel('ErrorCheckConcept', least));
}
