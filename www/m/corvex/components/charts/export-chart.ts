/*
 * Saves an element of the page as a PNG, PDF or SVG. PNG and PDF start from the canvas of
 * `drawPicture`, SVG from the text of `drawVectors`, which `drawPicture` also uses for an element
 * without a chart. Both prefer a canvas from `ownPictures`, then the chart drawn in the element;
 * failing both, the element is rebuilt from its measured boxes and texts. It must therefore be
 * laid out in the page when it is saved.
 */
import { getInstanceByDom, init, use, type EChartsType } from 'echarts/core';
import { SVGRenderer } from 'echarts/renderers';
import { ownPictures } from '@/corvex/helpers/own-pictures';
import { pictureToPdf } from '@/lib/helpers/pdf';
import { escapeHtml } from '@/lib/html';

// The chart kit registers only the canvas renderer, and `redraw` needs this one.
use([SVGRenderer]);

const drawings = {
  async exportImage(element: HTMLElement) {
    return toBlob(await drawPicture(element), 'image/png');
  },
  async exportPDF(element: HTMLElement) {
    const picture = await drawPicture(element);
    // JPEG keeps no transparency, so the ground that `drawPicture` paints first matters here.
    const jpeg = await (await toBlob(picture, 'image/jpeg')).arrayBuffer();
    return pictureToPdf(new Uint8Array(jpeg), picture);
  },
  exportSVG: async (element: HTMLElement) => new Blob([drawVectors(element)], { type: 'image/svg+xml' }),
};

/** The forms in which a chart can be saved. */
export type DrawingExport = keyof typeof drawings;

/** Draws a chart, or another element with text on coloured grounds, as a file. */
export default function exportChart(element: HTMLElement, how: DrawingExport): Promise<Blob> {
  return drawings[how](element);
}

/** For prints and large screens. */
const FINENESS = 2;

const toBlob = (picture: HTMLCanvasElement, type: string) =>
  new Promise<Blob>((resolve, reject) => {
    // The browser answers null when it can't make the picture, which becomes a rejection here. The
    // quality of 0.95 counts for JPEG; PNG has none.
    picture.toBlob(
      (blob) => (blob ? resolve(blob) : reject(new Error('The chart is too large'))),
      type,
      0.95,
    );
  });

async function drawPicture(element: HTMLElement): Promise<HTMLCanvasElement> {
  const own = ownPictures.get(element);
  // Returned as it is, without the ground and the scaling below.
  if (own) return own();
  const chart = getInstanceByDom(element);
  const source = new Image();
  // The text has to be encoded, since the # of a colour would end the address.
  source.src = chart
    ? chart.getDataURL({ pixelRatio: FINENESS })
    : `data:image/svg+xml,${encodeURIComponent(drawVectors(element))}`;
  // An image that is not yet loaded would leave nothing on the canvas.
  await source.decode();
  // An element of 300 by 200 gets a canvas of 600 by 400.
  const canvas = Object.assign(document.createElement('canvas'), {
    width: element.offsetWidth * FINENESS,
    height: element.offsetHeight * FINENESS,
  });
  const context = canvas.getContext('2d')!;
  // The ground goes first, because the charts themselves have a transparent background.
  context.fillStyle = groundOf(element);
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(source, 0, 0, canvas.width, canvas.height);
  return canvas;
}

function drawVectors(element: HTMLElement): string {
  const own = ownPictures.get(element)?.();
  if (own) {
    const size = `width="${own.width}" height="${own.height}"`;
    // An own picture consists of pixels, so the SVG only wraps it as an embedded image.
    return `<svg xmlns="http://www.w3.org/2000/svg" ${size}><image ${size} href="${own.toDataURL()}"/></svg>`;
  }
  const chart = getInstanceByDom(element);
  return chart ? redraw(chart, groundOf(element)) : drawBoxes(element);
}

function redraw(chart: EChartsType, backgroundColor: string): string {
  const size = { width: chart.getWidth(), height: chart.getHeight() };
  // Without an element there is nothing to measure, so the copy is told the size of the chart on
  // the page.
  const copy = init(null, null, { renderer: 'svg', ssr: true, ...size });
  // Without animation the text holds the finished drawing.
  copy.setOption({ ...chart.getOption(), backgroundColor, animation: false });
  const text = copy.renderToSVGString();
  copy.dispose();
  return text;
}

/** The colour that the element stands on. */
function groundOf(element: Element | null): string {
  // Above the root element there is nothing left to ask, and white is assumed.
  if (!element) return '#fff';
  const { backgroundColor } = getComputedStyle(element);
  return isTransparent(backgroundColor) ? groundOf(element.parentElement) : backgroundColor;
}

/**
 * A half-transparent colour such as rgba(0, 0, 0, 0.5) does not match and counts as a ground.
 */
const isTransparent = (color: string) => color === 'transparent' || /^rgba.*, 0\)$/.test(color);

/** The text of an element, as far as there is room for it. */
function visibleText({ textContent, clientWidth, clientHeight, scrollWidth, scrollHeight }: Element): string {
  const text = textContent.trim();
  // If 20 letters need 300 pixels and have 150, the share is 0.5: 9 letters stay, and the ellipsis
  // takes the place of the tenth.
  const share = Math.min(clientWidth / scrollWidth, clientHeight / scrollHeight);
  return share < 1 ? `${text.slice(0, Math.floor(text.length * share) - 1)}…` : text;
}

/** Grounds and texts as they stand in the page. */
function drawBoxes(root: HTMLElement): string {
  const origin = root.getBoundingClientRect();
  // Elements come in document order, so a parent's ground lies beneath its children.
  const parts = [...root.querySelectorAll('*')].map((element) => {
    const style = getComputedStyle(element);
    // A visible child of a hidden parent is still drawn, since each element is asked for its own
    // computed value.
    return style.visibility === 'hidden'
      ? ''
      : drawGround(element, style, origin) + drawText(element, style, origin);
  });
  const { width, height } = origin;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${parts.join('')}</svg>`;
}

function drawGround(element: Element, style: CSSStyleDeclaration, origin: DOMRect): string {
  const { backgroundColor, borderRadius, opacity, maskImage } = style;
  if (isTransparent(backgroundColor)) return '';
  const { left, top, width, height } = element.getBoundingClientRect();
  const place = `x="${left - origin.left}" y="${top - origin.top}" width="${width}" height="${height}"`;
  // An icon is a ground behind a mask, whose address holds the drawing.
  if (maskImage?.startsWith('url')) {
    // A mask whose address holds no plain drawing gives an empty text, and the icon is left out.
    const [drawing = ''] = /<svg .*<\/svg>/s.exec(maskImage) ?? [];
    // Shapes in `currentColor` take the colour of the ground.
    return drawing.replace('<svg', `<svg ${place} color="${backgroundColor}"`);
  }
  return `<rect ${place} rx="${Number.parseFloat(borderRadius) || 0}" fill="${backgroundColor}" opacity="${opacity}"/>`;
}

function drawText(element: Element, style: CSSStyleDeclaration, origin: DOMRect): string {
  // Otherwise a parent would write the text of its children a second time.
  if (element.childElementCount) return '';
  const text = style.overflow === 'visible' ? element.textContent.trim() : visibleText(element);
  if (!text) return '';
  // A range measures the text itself, without the padding and free room of its element.
  const range = document.createRange();
  range.selectNodeContents(element);
  const { left, top, width, height } = range.getBoundingClientRect();
  const [x, y] = [left - origin.left, top - origin.top];
  const isUpright = style.writingMode !== 'horizontal-tb';
  const size = Number.parseFloat(style.fontSize);
  // The letters stand a little above the lower edge of their line.
  const place = isUpright
    ? `translate(${x + (width + size * 0.7) / 2} ${y + height}) rotate(-90)`
    : `translate(${x} ${y + (height + size * 0.7) / 2})`;
  // Another font than that of the page takes the same room.
  const length = Math.min(
    isUpright ? height : width,
    (isUpright ? element.clientHeight : element.clientWidth) || Infinity,
  );
  return `<text transform="${place}" font-family="${escapeHtml(style.fontFamily)}" font-size="${size}" fill="${style.color}" textLength="${length}" lengthAdjust="spacingAndGlyphs">${escapeHtml(text)}</text>`;
}
