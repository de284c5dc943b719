import { showConfirmDialog } from '@classic/dialogs/messages';
import { htmlLabel } from '@classic/shell/labels';
import { qivSpaceWidget } from '@classic/space/space-widget';

/** The result of an outside service's analysis. A new run takes time and may be charged, so the user is asked first. */
class ServiceAnalyzer extends qivSpaceWidget {
  reload(): void {
    const run = () => {
      super.reload();
      return true;
    };
    const label = htmlLabel('space_refresh_item');
    showConfirmDialog(htmlLabel('space_confirm_run_analysis', this.name), run, label, {
      validateLabel: label,
    });
  }
}

export class MyLookwellAnalyzer extends ServiceAnalyzer {}

export class MyToriqAnalyzer extends ServiceAnalyzer {}
