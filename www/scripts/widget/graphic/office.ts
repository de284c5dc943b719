import { downloadBy } from '@classic/dialogs/tell-failure';
import { platformUrl } from '@classic/shell/io/addresses';
import { change } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { chartAsJpeg, findChart } from './chart-picture';

declare module '@classic/shell/io/ask' {
  interface Actions {
    /** `image` is a JPEG as a data address. */
    'nlyz.saveGraphPicture': { fields: { refid: string; image: string } };
  }
}

/** A second press, while a picture is sent, does nothing. */
const underWay = new Set<string>();

/** Gives the server the picture of what is drawn in a place, then has the document saved that holds it. */
export async function exportToOffice(place: Element | null, refid: string): Promise<void> {
  const chart = findChart(place);
  if (!chart || underWay.has(refid)) return;
  underWay.add(refid);
  const stopWaiting = showPageWaiting();
  try {
    await change('nlyz.saveGraphPicture', { refid, image: await chartAsJpeg(chart) });
  } finally {
    underWay.delete(refid);
    stopWaiting();
  }
  const query = stringifyRequest({ mod: 'nlyz', action: 'graph', refid, word: 1 });
  downloadBy(platformUrl(`mod.php?${query}`));
}
