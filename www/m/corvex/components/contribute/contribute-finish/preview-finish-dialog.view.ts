/*
 * Gives the finish dialog its content for a document just created, with steps to recommend it, to
 * edit it in a separate window and to go back to the portal. The link is built from the model's
 * id, so the model has to be the saved one.
 */
import App from '@/app';
import {
  recommendByMail,
  recommendInMailer,
} from '@/corvex/components/document-viewer-generic/recommendation';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { getConfig } from '@/lib/helpers/helpers';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import FinishDialogView, { toPortal } from './finish-dialog.view';

const EDIT_WINDOW = 'resizable=1,scrollbars=1,width=1000,height=1000,location=0,titlebar=1';

export default class PreviewFinishDialogView extends FinishDialogView<CapitalizedDocument> {
  protected texts() {
    return {
      title: 'main:contribute.preview.title.finishDialog',
      sent: 'main:contribute.preview.flash.contributionSent',
      hint: 'main:contribute.preview.message.finishDialogHint',
      again: 'main:contribute.preview.action.makeContribution',
    };
  }

  protected steps() {
    return [
      { label: 'main:contribute.preview.action.sendContrib', isOffered: true, run: () => this.send() },
      {
        label: 'main:contribute.preview.action.editContrib',
        isOffered: !App.isMobileSize(),
        // The link already has its pid parameter, so edit is appended with an ampersand. A browser
        // that blocks the window returns null, hence the optional call.
        run: () => window.open(`${this.permalink()}&edit=1`, '_blank', EDIT_WINDOW)?.focus(),
      },
      toPortal('main:contribute.preview.action.backToHarrowby'),
    ];
  }

  private send(): void {
    // The configuration picks the way: the mailer variant needs the link, the other takes a list
    // of ids.
    const sending = getConfig('documentViewer.replaceRecommandWithMailer')
      ? recommendInMailer(this.model, this.permalink())
      : recommendByMail([this.model.id!]);
    sending.catch(console.error);
  }

  private permalink(): string {
    return getDynamicQivUrl('mod.php', `pid=${this.model.id}`, { full: true });
  }
}
