/*
 * Chooses the element that displays a file by its type: a video for MP4, an image for the picture
 * types, a sandboxed frame for markup, and an object element for the rest, PDFs and unknown types
 * included. The template tries these in that order and the first match wins. Each branch includes
 * the same download row, which is left out when the option disables it or the model has no
 * download address. The buttons name their handlers in the markup, so renaming one of those
 * methods means changing the markup too.
 */
import type Attachment from '@/corvex/models/attachment.model';
import { showFullScreen } from '@/lib/helpers/helpers';
import { downloadFileBasic } from '@/lib/helpers/helpers-files';
import { html, safeUrl, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { iconButton } from '@/ui/core/icon-button';

interface ReaderOptions {
  disableDownloadLink?: boolean;
}

const PDF = 'application/pdf';
/** The pictures that every browser can draw. */
const PICTURE = /^image\/(avif|bmp|gif|jpe?g|png|svg\+xml|webp)$/;
/**
 * The lookahead keeps Office files out: in
 * "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet" the "xml" is followed by
 * "formats", so there is no match, whereas "application/xhtml+xml" matches.
 */
const ACTIVE = /html|xml(?!formats)/;

/** Shows a file in the place of a document's text. */
export default class AttachmentReaderView extends View<ReaderOptions, Attachment> {
  className() {
    return 'attachment-reader';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    const url = safeUrl(this.model.get('viewUrl'));
    const type = this.model.getFileType();
    if (type === 'video/mp4') {
      return html`<video class="attachment-reader__video" controls src="${url}"></video>
        ${this.drawDownload()}`;
    }
    // As a picture, a drawing runs no scripts.
    if (type && PICTURE.test(type)) {
      // This test has to stay ahead of the next one, because "image/svg+xml" matches both
      // patterns.
      return html`<img class="attachment-reader__file" src="${url}" alt="${this.model.get('name')}" />
        ${this.drawDownload()}`;
    }
    // Pages could bring scripts along.
    if (type && ACTIVE.test(type)) {
      // An empty sandbox value applies every restriction of the frame, so each token added here
      // would give the page a right back.
      return html`<iframe
          class="attachment-reader__file"
          sandbox=""
          src="${url}"
          title="${this.model.get('name')}"
        ></iframe>
        ${this.drawDownload()}`;
    }
    const isPdf = type === PDF;
    // A browser draws the children of an object element only when it can't display the data, so
    // here the download row belongs to the fallback.
    return html`${
        isPdf &&
        html`<div class="attachment-reader__bar">
          ${iconButton('icon-resize-full', t('diff:diff_no_viewer_fullscreen'), { 'mdc-icon-button': true, 'on-click': 'showFullScreen' })}
        </div>`
      }
      <object
        class="attachment-reader__file"
        data="${url}"
        type="${type || ''}"
        title="${this.model.get('name')}"
      >
        <div class="attachment-reader__fallback">
          <i class="icon-attach-1" aria-hidden="true"></i>
          <p>${t('diff:diff_no_viewer')}</p>
          ${!isPdf && html`<p>${t('diff:diff_no_viewer_additional_infos')}</p>`} ${this.drawDownload()}
        </div>
      </object>`;
  }

  showFullScreen(): void {
    showFullScreen(this.el.querySelector('.attachment-reader__file'));
  }

  download(_button: unknown, event: Event): void {
    event.preventDefault();
    event.stopPropagation();
    const { model } = this;
    downloadFileBasic(model.get('name'), model.get('downloadUrl')).catch(console.error);
  }

  private drawDownload(): Html | false {
    if (this.options.disableDownloadLink || !this.model.get('downloadUrl')) return false;
    return html`<p class="attachment-reader__download">
      ${t('diff:diff_no_viewer_download')}
      ${iconButton('icon-download-alt', t('main:attachmentList.download'), { 'mdc-icon-button': true, 'on-click': 'download' })}
    </p>`;
  }
}
