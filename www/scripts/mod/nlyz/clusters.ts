/* The analyst's own groups of values. They live in the element "clusters", as "12,15:7,9,20". */
import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { html } from '@/lib/html';
import { askToCheck, getArrayFromChk, inAnalysis } from './checked-values';

/** Those of the sheet's `--cluster-0` and following. */
const COLOURS = 10;

/** The names of clustered values: the list may have been narrowed to others since. */
const names = new Map<string, string>();

const colourOf = (index: number) => `var(--cluster-${index % COLOURS})`;

export const clusterText = () => inAnalysis('clusters')?.textContent.trim() ?? '';

const readClusters = () =>
  clusterText()
    .split(':')
    .flatMap((ids) => (ids ? [ids.split(',')] : []));

function writeClusters(clusters: string[][]): void {
  inAnalysis('clusters')?.replaceChildren(clusters.map((ids) => ids.join()).join(':'));
}

/** The clusters of a text, with only those values that there are. */
export const withoutUnknown = (text: string, known: Set<string>) =>
  text
    .split(':')
    .map((ids) => ids.split(',').filter((id) => known.has(id)))
    .filter((ids) => ids.length > 1)
    .join(':');

/** Of those values that are in none yet, if they are at least two. */
export function addCluster(ids: string[]): void {
  const clusters = readClusters();
  const free = ids.filter((id) => !clusters.flat().includes(id));
  if (free.length < 2) return;
  writeClusters([...clusters, free]);
  updateCluster();
}

export function removeCluster(index: number): void {
  const clusters = readClusters();
  const [removed] = clusters.splice(index, 1);
  if (!removed) return;
  writeClusters(clusters);
  updateCluster(removed.join());
}

/** Without a number it makes a cluster of the checked values; with one it removes that cluster. */
export function processCluster(index?: number | string): void {
  if (index !== undefined) return removeCluster(Number(index));
  const ids = getArrayFromChk()?.[1].split(',') ?? [];
  if (ids.length < 2) askToCheck(2);
  else addCluster(ids);
}

function swatch(ids: string[], index: number): HTMLElement {
  const name = ids.flatMap((id) => names.get(id) ?? []).join(' + ');
  const node = createNode(
    html`<button type="button" class="nlyz-cluster" title="${T('ct_remove_cluster')}">
      <span>${name || index + 1}</span><i class="icon-close" aria-hidden="true"></i>
    </button>`,
  );
  node.style.background = colourOf(index);
  node.addEventListener('click', () => removeCluster(index));
  return node;
}

/** Gives the values the colours of their clusters, and draws a swatch for each. */
export function updateCluster(removedIds = ''): void {
  const swatches = inAnalysis('cluster_checks');
  if (!swatches || !inAnalysis('clusters')) return;
  for (const id of removedIds.split(',').filter(Boolean)) inAnalysis(id)?.style.removeProperty('color');
  const clusters = readClusters();
  for (const [index, ids] of clusters.entries())
    for (const id of ids) {
      const value = inAnalysis(id);
      if (!value) continue;
      names.set(id, value.textContent.trim());
      value.style.setProperty('color', colourOf(index));
    }
  swatches.replaceChildren(...clusters.map(swatch));
}
