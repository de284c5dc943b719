/*
 * Lists the files of a document and offers actions on each one and on the document as a whole. A
 * line does not delete its file: its event climbs through the collection view to the outer view,
 * which asks for confirmation, has the store delete the file and then removes it from the shared
 * collection. That removal takes the line away and brings the buttons below up to date. Those
 * buttons depend on the reader's rights, on the page around and on whether videos are being
 * fetched.
 */
import type Attachment from '@/corvex/models/attachment.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { downloadFileBasic, formatFileSize } from '@/lib/helpers/helpers-files';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type Collection, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { holdFor } from '@/ui/core/hold';
import { iconButton } from '@/ui/core/icon-button';
import confirmed from '@/ui/Dialog/confirmed';
import { openLocalWindow } from '@/corvex/helpers/actions/pages';
import { canFetchVideos } from '@/corvex/components/document-viewer-generic/videos';

/** One file of a document, with what can be done with it. */
class AttachmentLine extends View<object, Attachment> {
  className() {
    return 'attachment-line';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    const { model } = this;
    const { size, downloadUrl, viewUrl } = model.attributes;
    const icon = model.getFileIcon();
    const button = (action: string, iconName: string, label: string) =>
      iconButton(`icon-${iconName}`, label, { 'mdc-icon-button': true, 'on-click': action });
    // Download and view need an address and an unbroken file. Deletion depends on canDelete alone,
    // so a broken file can still be removed.
    return html`${icon && html`<i class="icon-${icon}" aria-hidden="true"></i>`}
      <span class="attachment-line__name">
        ${model.get('name')}
        ${model.get('isMain') && html`<span class="text-muted">(${t('korvane:attachments.is-main')})</span>`}
      </span>
      ${size && html`<span class="attachment-line__size">${formatFileSize(size)}</span>`}
      ${downloadUrl && !model.isBrokenFile() && button('download', 'download-alt', t('main:attachmentList.download'))}
      ${viewUrl && !model.isBrokenFile() && button('view', 'eye', t('main:attachmentList.view'))}
      ${model.canDelete() && button('remove', 'trash', t('main:attachmentList.delete'))}`;
  }

  download(): void {
    const { model } = this;
    downloadFileBasic(model.get('name'), model.get('downloadUrl')).catch(console.error);
  }

  view(): void {
    openLocalWindow(safeUrl(this.model.get('viewUrl')), '_blank', 'noopener');
  }

  remove(): void {
    // Only announces the wish; AttachmentList asks and deletes.
    this.triggerMethod('attachment:remove', this.model);
  }
}

class AttachmentLines extends CollectionView<object, unknown, Collection<Attachment>, AttachmentLine> {
  static childView = AttachmentLine;

  childViewTriggers() {
    // Passes the event of a line on under the same name. Without this, askToRemove would not be
    // called.
    return { 'attachment:remove': 'attachment:remove' };
  }

  viewFilter({ model }: AttachmentLine) {
    // Filtered files stay in the collection, where showActions still finds the temporary video
    // files.
    return model.shouldBeDisplayed() && !model.isTmpVideoFile();
  }
}

/** The files of a document in its viewer. */
export default class AttachmentList extends View<object, Document, Collection<Attachment>> {
  className() {
    return 'attachment-list';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { list: '.js-list' };
  }

  childViewEvents() {
    return { 'attachment:remove': 'askToRemove' };
  }

  collectionEvents() {
    // Extraction is recognised by files in the collection, so each arrival or departure can change
    // which buttons are shown.
    return { 'add remove reset': 'showActions' };
  }

  template() {
    return html`<div class="js-list"></div>
      <div class="attachment-list__actions">
        <button mdc-button on-click="joinAsPdf" class="js-join">
          <i class="icon-file-code"></i> ${t('diff:diff_download_as_PDF')}
        </button>
        <button mdc-button on-click="extractVideos" class="js-videos">
          <i class="icon-video"></i> ${t('diff:diff_download_videos')}
        </button>
      </div>`;
  }

  onRender() {
    this.showChildView('list', new AttachmentLines({ collection: this.collection }));
    this.showActions();
  }

  /** Runs after a file has been taken away. */
  onRemove(_attachment: Attachment): void {}

  async askToRemove(attachment: Attachment): Promise<void> {
    const question = {
      title: t('main:attachmentList.delete-title'),
      message: t('main:attachmentList.delete-message', { name: attachment.get('name') }),
      confirmLabel: t('main:button.delete'),
    };
    // Nothing has been changed up to here, so a refusal needs no undoing.
    if (!(await confirmed(question))) return;
    const deletion = mainChannel
      .request('store:attachment:delete', { model: attachment, id: attachment.id, docId: this.model.id })
      .done(() => {
        // Happens only after the store has succeeded, so after a failure the file stays listed.
        // The removal triggers showActions before onRemove runs.
        this.collection.remove(attachment);
        this.onRemove(attachment);
      });
    // The store tells of a failure.
    await holdFor(deletion, [this.el]).catch(() => {});
  }

  joinAsPdf(): void {
    // The function exists only if the page around has set it; showActions hides the button
    // otherwise.
    window.joinPDFVersionToDocument?.(this.model.id!);
  }

  extractVideos(): void {
    const { model } = this;
    if (!(model instanceof CapitalizedDocument)) return;
    // Hidden at once, so that a second click cannot start another extraction while the request
    // runs.
    this.$('.js-videos').addClass('hidden');
    mainChannel.request('store:capitalized-document:extractVideos', { model, context: this }).always(() => {
      // Runs after success and failure alike, so a failed request brings the button back. The view
      // may have been closed meanwhile.
      if (!this.isDestroyed()) this.showActions();
    });
  }

  private showActions(): void {
    const { model } = this;
    const canEdit = model.canBeEdited();
    // One temporary video file is enough: with two ordinary files and one temporary one, the list
    // shows at most two lines and the video button stays hidden.
    const isExtracting = this.collection.some((file) => file.isTmpVideoFile());
    // Joining needs both the right to edit and the page's function.
    this.$('.js-join').toggleClass('hidden', !(canEdit && window.joinPDFVersionToDocument));
    this.$('.js-videos').toggleClass('hidden', !canFetchVideos(model) || isExtracting);
  }
}

declare global {
  interface Window {
    /** Lets a classic page join a PDF version of a document to it. */
    joinPDFVersionToDocument?(documentId: Id): void;
  }
}
