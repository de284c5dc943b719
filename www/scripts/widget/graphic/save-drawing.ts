/*
 * Turns a drawn chart into a PNG and passes it to `handOverFile`, with a waiting message before
 * the chart for as long as that takes.
 */
import { htmlLabel } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { handOverFile } from '@/lib/helpers/helpers-files';
import { drawChart, findChart } from './chart-picture';

/** While a drawing is being saved, a second press does nothing. */
export default async function saveDrawing(anchorId: string, fileName: string): Promise<void> {
  const drawing = findChart(byId(anchorId));
  const waitingId = `${anchorId}_waiting`;
  // The message's own id serves as the lock, so no flag is kept; `finally` takes the message away
  // after a failure too, and a later press works again.
  if (!drawing || byId(waitingId)) return;
  const waiting = Object.assign(createNode(waitingMessage(htmlLabel('downloading'))), { id: waitingId });
  drawing.before(waiting);
  try {
    const canvas = await drawChart(drawing);
    const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'));
    if (!file) throw new Error('The drawing is too large, or not in sight');
    await handOverFile(fileName, file);
  } finally {
    waiting.remove();
  }
}
