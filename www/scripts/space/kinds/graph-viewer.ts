import { offerChartExport } from '@classic/dialogs/export-area';
import { change } from '@classic/shell/io/ask';
import { chartAsJpeg, findChart } from '@classic/widget/graphic/chart-picture';
import { qivSpaceWidget } from '@classic/space/space-widget';

/** A chart that the server draws, in an element "chart_<n>". Its picture goes into the export of its page. */
export class qivMyGraphViewer extends qivSpaceWidget {
  renderContent(): void {
    super.renderContent();
    const holder = this.contentNode?.querySelector('[id^="chart_"]');
    if (holder) offerChartExport(holder, () => this.sendPicture(holder));
  }

  private async sendPicture(holder: Element): Promise<void> {
    const chart = findChart(holder);
    if (chart) await change('space.saveChartPicture', { boxId: this.id, image: await chartAsJpeg(chart) });
  }
}
