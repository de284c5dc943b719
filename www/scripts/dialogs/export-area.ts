import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { isOn, settings } from '@classic/shell/settings';
import { downloadFrom, takeUpChoices } from './export-form';
import { DialogForm } from './form-dialog';
import { createInformDialog } from './messages';

const exporters = new WeakMap<Element, () => Promise<unknown>>();

/** Says how the chart in the element "chart_<n>" gives its picture to the server, before a page is exported. */
export function offerChartExport(chart: Element, sendPicture: () => Promise<unknown>): void {
  exporters.set(chart, sendPicture);
}

/** Lets the user choose among the charts of a my-space page, sends their pictures, then asks for the file. */
export class ExportArea extends DialogForm {
  constructor(pageId: string | number) {
    super('exportAreaDialog', () => this.exportCharts(), {
      modal: true,
      validateLabel: htmlLabel('main_export'),
    });
    this.path = `ajax.php?${stringifyRequest({ mod: 'space', section: 'myspace', my: pageId, action: 'export' })}&`;
  }

  onRendering(): void {
    takeUpChoices(this);
  }

  private async exportCharts(): Promise<boolean> {
    const form = this.getForm();
    const ticked = [...(form?.querySelectorAll<HTMLInputElement>('[type="checkbox"]:checked') ?? [])];
    const charts = ticked.map(({ name }) => byId(`chart_${name}`));
    const pictures = charts.flatMap((chart) => (chart && exporters.get(chart)) ?? []);
    const isComplete = pictures.length === 0 || (await sendPictures(pictures, ticked.length));
    if (form && isComplete && !this.owner.hasEnded) downloadFrom(this, form);
    return true;
  }
}

/** Answers false when the user gives up. */
async function sendPictures(pictures: (() => Promise<unknown>)[], total: number): Promise<boolean> {
  let done = total - pictures.length;
  const message = () => waitingMessage(htmlLabel('space_export_update', Math.min(done + 1, total), total));
  const progress = createInformDialog(message(), false, htmlLabel('space_export_update_dialog_label'), {
    validateLabel: htmlLabel('cancel'),
  });
  progress.initAndShow();
  const sent = pictures.map(async (sendPicture) => {
    await sendPicture();
    done++;
    showFragment(progress.getBody().querySelector('.labelDialogInform')!, message());
  });
  const cancelled = new Promise<boolean>((resolve) => progress.owner.onEnd(() => resolve(false)));
  return Promise.race([Promise.all(sent).then(() => true), cancelled]).finally(() => progress.destroy());
}

/** False where the platform exports nothing, and while the dialog is open. */
export function showExportArea(pageId: string | number): boolean {
  if (!isOn(settings.QIV_FEATURE_OFFICE_EXPORT)) return false;
  const dialog = new ExportArea(pageId);
  dialog.initAndShow();
  return !dialog.alreadyFound;
}
