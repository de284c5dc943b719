/*
 * Fills a dialog with one attachment, drawn as a CSS background instead of an img element. The
 * role and aria-label therefore have to name the picture for screen readers. In full screen a
 * close button takes the place of the heading.
 */
import type Attachment from '@/corvex/models/attachment.model';
import { cssUrl, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';

/** Shows a picture as large as it can be. */
export default class ImageViewerDialog extends MDCDialog<MDCDialogOptions, Attachment> {
  className() {
    return 'image-viewer-dialog';
  }

  template() {
    const viewUrl = this.model.get('viewUrl');
    // The || also passes over an empty title: '' with the file name 'plan.png' gives 'plan.png'.
    const title = this.model.get('title') || this.model.get('fileName');
    return html`${
        this.isFullScreen
          ? html`<button
              type="button"
              class="mdc-dialog__close-icon image-viewer-dialog__close icon-close"
              aria-label="${t('main:dialog.close')}"
            ></button>`
          : html`<h2 class="mdc-dialog__title">${title}</h2>`
      }
      <div
        class="mdc-dialog__content image-viewer-dialog__picture"
        role="img"
        aria-label="${title}"
        style="background-image: ${cssUrl(viewUrl)}"
      ></div>`;
  }
}
