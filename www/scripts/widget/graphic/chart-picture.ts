import { ownPictures } from '@/corvex/helpers/own-pictures';
import { lazy } from '@/lib/lazy';

const loadExportChart = lazy(() => import('@/corvex/components/charts/export-chart'));

/** For prints and large screens. */
const SCALE = 2;

/** What a drawing takes from the page's style sheets, which a picture of it doesn't have. */
const LOOK = `fill fill-opacity stroke stroke-width stroke-opacity stroke-dasharray stop-color opacity display
  paint-order font-family font-size font-weight text-anchor dominant-baseline`.split(/\s+/);

type Chart = HTMLElement | SVGSVGElement;

/** A chart of the kit, a graphic made of other elements, or a drawing; the waiting sign is neither. */
export const findChart = (place: Element | null): Chart | null =>
  place?.querySelector<Chart>('.chart-content, .graphic-picture, .gis-map, svg:not(.zelk-spinner)') ?? null;

/** A copy that needs nothing of the page: neither its styles nor its address before the names of gradients. */
function standAlone(drawing: SVGSVGElement): SVGSVGElement {
  const copy = document.importNode(drawing, true);
  const originals = [drawing, ...drawing.querySelectorAll('*')];
  const local = (value: string) => value.replaceAll(drawing.baseURI.split('#')[0]!, '');
  for (const [index, element] of [copy, ...copy.querySelectorAll<SVGElement>('*')].entries()) {
    const original = originals[index]!;
    const style = getComputedStyle(original);
    // Another font than that of the page takes the same room.
    if (original instanceof SVGTextElement) {
      element.setAttribute('textLength', String(original.getComputedTextLength()));
      element.setAttribute('lengthAdjust', 'spacingAndGlyphs');
    }
    for (const name of LOOK) element.style.setProperty(name, local(style.getPropertyValue(name)));
    for (const name of ['fill', 'clip-path']) {
      const value = element.getAttribute(name);
      if (value) element.setAttribute(name, local(value));
    }
  }
  return copy;
}

function paint(layers: CanvasImageSource[], { width, height }: DOMRect): HTMLCanvasElement {
  const size = { width: width * SCALE, height: height * SCALE };
  const canvas = Object.assign(document.createElement('canvas'), size);
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#fff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  for (const layer of layers) context.drawImage(layer, 0, 0, canvas.width, canvas.height);
  return canvas;
}

async function drawAlone(chart: Chart): Promise<HTMLCanvasElement> {
  const own = ownPictures.get(chart);
  if (own) return own();
  const box = chart.getBoundingClientRect();
  const layers = [...chart.querySelectorAll('canvas')];
  if (layers.length > 0 && !chart.matches('.chart-content')) return paint(layers, box);
  // As vectors it would lose the page's font, and with a wider one the start of its longest labels.
  if (!(chart instanceof SVGSVGElement))
    return paint([await createImageBitmap(await (await loadExportChart())(chart, 'exportImage'))], box);
  const copy = standAlone(chart);
  copy.setAttribute('width', String(box.width));
  copy.setAttribute('height', String(box.height));
  const text = new XMLSerializer().serializeToString(copy);
  const picture = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(text)}` });
  await picture.decode();
  return paint([picture], box);
}

/** Without its legend, which stands beside the drawing, nobody could read the colours of the picture. */
function withLegend(picture: HTMLCanvasElement, legend: HTMLElement): HTMLCanvasElement {
  const frame = legend.getBoundingClientRect();
  const top = frame.height * SCALE;
  const canvas = paint([], new DOMRect(0, 0, picture.width / SCALE, picture.height / SCALE + frame.height));
  const context = canvas.getContext('2d')!;
  context.drawImage(picture, 0, top);
  context.scale(SCALE, SCALE);
  context.translate(-frame.left, -frame.top);
  const { color, fontSize, fontFamily } = getComputedStyle(legend);
  Object.assign(context, { font: `${fontSize} ${fontFamily}`, textBaseline: 'middle' });
  for (const swatch of legend.querySelectorAll('.colorBox')) {
    const { x, y, width, height } = swatch.getBoundingClientRect();
    context.fillStyle = getComputedStyle(swatch).backgroundColor;
    context.fillRect(x, y, width, height);
    context.fillStyle = color;
    context.fillText(swatch.parentElement!.textContent, x + width + 4, y + height / 2);
  }
  return canvas;
}

/** A chart as it stands in the page, on white. */
export async function drawChart(chart: Chart): Promise<HTMLCanvasElement> {
  const picture = await drawAlone(chart);
  const legend = chart.closest('.graphic')?.querySelector<HTMLElement>('.graphic-legend:has(.colorBox)');
  return legend ? withLegend(picture, legend) : picture;
}

/** As a data address. */
export const chartAsJpeg = async (chart: Chart) => (await drawChart(chart)).toDataURL('image/jpeg', 0.9);
