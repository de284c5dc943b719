import { asHtml, createNode, type Markup } from '@classic/shell/markup/fragments';
import { html } from '@/lib/html';
import type { Numeric } from '@classic/widget/graphic/data';
import { readPosition } from './geography';

/** A place with documents, as the server computes it. */
export interface DataPoint {
  /** The longitude and the latitude; a blank where it isn't known. */
  x?: Numeric;
  y?: Numeric;
  label?: string;
  /** The name of a colour, or its six digits. */
  color?: string;
  alt?: string;
  /** The address or the query of its documents. */
  target?: string;
  /** In pixels, of the smallest markers. */
  size?: Numeric;
  /** How many documents speak of it. */
  volume?: Numeric;
  /** Takes the place of the link to them. */
  contentToolTip?: Markup;
  locationName?: string;
}

export const defaultPoint = { label: 'gis localization.', color: 'red', size: 10, volume: 1 };

/** The server names plain colours; these are ours, on which the map's ground and white can be told apart. */
const COLORS: Partial<Record<string, string>> = {
  red: 'var(--c2)',
  orange: 'var(--accent)',
  yellow: 'var(--c6)',
  green: 'var(--c4)',
  blue: 'var(--c1)',
  purple: 'var(--c3)',
  pink: 'var(--c5)',
  brown: 'var(--c8)',
  gray: 'var(--text-3)',
  black: 'var(--text)',
};

export function colorOf({ color }: DataPoint): string {
  const digits = /^#?([\da-f]{6})$/i.exec(color ?? '')?.[1];
  return digits ? `#${digits}` : (COLORS[color ?? ''] ?? COLORS[defaultPoint.color]!);
}

export const positionOf = ({ x, y }: DataPoint) => readPosition(y, x);

export const volumeOf = ({ volume }: DataPoint) => Number(volume) || defaultPoint.volume;

export const labelOf = ({ label }: DataPoint) => label || defaultPoint.label;

export const titleOf = ({ volume }: DataPoint) => (Number(volume) ? `${volume} document(s)` : 'from gis ');

/** The surface of a marker grows with its volume, up to three times its size across. */
export function radiusOf(point: DataPoint, mostVolume: number): number {
  const growth = Math.sqrt((volumeOf(point) - 1) / Math.max(9, mostVolume - 1)) || 0;
  return ((Number(point.size) || defaultPoint.size) / 2) * (1 + 2 * growth);
}

/** What a point says of itself, with the way to its documents. */
export function createTooltip(point: DataPoint, openDocuments: (target: string) => void): HTMLElement {
  const { contentToolTip, target, volume, alt } = point;
  if (contentToolTip) return createNode(html`<div>${asHtml(contentToolTip)}</div>`);
  const name = html`<span class="gis-tooltip__place" style="color: ${colorOf(point)}"
    >${labelOf(point)}</span
  >`;
  const tooltip = createNode(
    html`<div class="gis-tooltip">
      ${target ? html`<button type="button" class="gis-tooltip__link" title="${alt}">${name}</button>` : name}
      ${Number(volume) > 0 && html`<span class="gis-tooltip__count">${titleOf(point)}</span>`}
    </div>`,
  );
  if (target) tooltip.querySelector('button')!.addEventListener('click', () => openDocuments(target));
  return tooltip;
}
