/*
 * Redraws a live map on a fresh canvas, taking positions from the page as laid out: the background
 * first, then the tiles of each layer, then the markers stamped on top.
 */
import type { Map as LeafletMap } from 'leaflet';
import { Stamps, type Spot } from './spots';

const isDrawable = (tile: HTMLImageElement | HTMLCanvasElement) =>
  tile instanceof HTMLCanvasElement || (tile.complete && tile.naturalWidth > 0);

/** Paints what a map shows: its tiles, then its markers. */
export function paintMap(map: LeafletMap, markers: Iterable<Spot>): HTMLCanvasElement {
  const container = map.getContainer();
  const frame = container.getBoundingClientRect();
  const canvas = Object.assign(document.createElement('canvas'), {
    width: frame.width,
    height: frame.height,
  });
  const context = canvas.getContext('2d')!;
  context.fillStyle = getComputedStyle(container).backgroundColor;
  context.fillRect(0, 0, frame.width, frame.height);
  for (const layer of container.querySelectorAll<HTMLElement>('.leaflet-layer')) {
    // An unset opacity is an empty string, which `Number` would turn into 0; "0" is not empty and
    // stays 0.
    context.globalAlpha = Number(layer.style.opacity || 1);
    for (const tile of layer.querySelectorAll<HTMLImageElement | HTMLCanvasElement>('img, canvas')) {
      const { left, top, width, height } = tile.getBoundingClientRect();
      // A broken image would make `drawImage` throw. Tile positions count from the viewport, hence
      // the subtraction.
      if (isDrawable(tile)) context.drawImage(tile, left - frame.left, top - frame.top, width, height);
    }
  }
  new Stamps(1).paint(context, map, markers);
  return canvas;
}
