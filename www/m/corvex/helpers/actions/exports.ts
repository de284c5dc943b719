import { ownPictures } from '@/corvex/helpers/own-pictures';
import type Dashboard from '@/corvex/models/dashboard.model';
import { downloadFileAdvanced, type DownloadOptions } from '@/lib/helpers/helpers-files';
import type { Id } from '@/lib/mvc';
import { getDynamicQivUrl, getQivRestUrl } from '@/lib/helpers-urls';

interface PdfOptions {
  lang?: string;
  /** The parts to show, joined by commas. */
  display_options?: string;
  /** Further fields, such as the logo in the header. */
  custom_options?: DownloadOptions;
}

const WORD = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';
const FAILURE = 'main:articleReader.pdf-export-fail';
const CHART = ':scope > .widget-container > :is(.chart-container, .map) :is(.chart-content, .gis-map)';

/** A chart as the reader sees it; it may consist of several layers. */
function drawChart(chart: Element): string | undefined {
  const own = ownPictures.get(chart);
  const layers = own ? [own()] : [...chart.querySelectorAll('canvas')];
  const [first] = layers;
  if (!first) return undefined;
  const picture = Object.assign(document.createElement('canvas'), {
    width: first.width,
    height: first.height,
  });
  const context = picture.getContext('2d')!;
  context.fillStyle = '#fff';
  context.fillRect(0, 0, picture.width, picture.height);
  for (const layer of layers) context.drawImage(layer, 0, 0);
  return picture.toDataURL('image/png');
}

const underWay = new Map<string, Promise<boolean>>();

/** A file that is still being made isn't made again. */
function makeOnce(order: string, make: () => Promise<boolean>): Promise<boolean> {
  const making = underWay.get(order) ?? make().finally(() => underWay.delete(order));
  underWay.set(order, making);
  return making;
}

/** Saves the shown topic as a Word file. The server writes the texts itself, and takes the charts from the page. */
export function wordExportDashboard(dashboard: Dashboard): Promise<boolean> {
  const widgets = document.querySelectorAll<HTMLElement>('div[data-widgetid]');
  const content: DownloadOptions = {};
  for (const widget of widgets) {
    const chart = widget.querySelector(CHART);
    content[widget.dataset.widgetid!] = (chart && drawChart(chart)) ?? 1;
  }
  const url = dashboard.url({ export: true });
  const failure = 'main:alertGeneric.topic-export-subtitle';
  return makeOnce(url, () =>
    downloadFileAdvanced(url, `topic-${dashboard.id}.doc`, WORD, failure, 'POST', content),
  );
}

/** Saves documents as one Word file. */
export function wordExportDocs(ids: Id | Id[], lang?: string): Promise<boolean> {
  const items = ['f_auto=1', 'f_officexml=1', 'mod=diff', `f_doc[]=${[ids].flat().join(',')}`];
  if (lang) items.push(`lg=${encodeURIComponent(lang)}`);
  const url = getDynamicQivUrl('/mod/diff/xml/xexport.php', items.join('&'));
  return makeOnce(url, () => downloadFileAdvanced(url, 'document.doc', 'application/msword', FAILURE));
}

/** Saves documents as one PDF file; answers whether the server has made it. */
export function pdfExportDoc(ids: Id | Id[], options: PdfOptions = {}): Promise<boolean> {
  const list = [ids].flat();
  const items = [`f_doc=${list.join(',')}`];
  if (options.lang) items.push(`lg=${encodeURIComponent(options.lang)}`);
  if (options.display_options) items.push(`display_options=${encodeURIComponent(options.display_options)}`);
  const url = getQivRestUrl('/capitalized-documents/export-post/pdf', items.join('&'));
  const name = list.length > 1 ? 'documents.pdf' : `document_${list[0]}.pdf`;
  return makeOnce(url + JSON.stringify(options.custom_options), () =>
    downloadFileAdvanced(url, name, 'application/pdf', FAILURE, 'POST', options.custom_options),
  );
}
