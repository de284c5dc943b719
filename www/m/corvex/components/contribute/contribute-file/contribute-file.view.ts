/*
 * Turns one file into the start of a document, whether it was picked in the uploader or shared by
 * another app. Both ways meet in _onUploadSuccess, which passes the attachment to the inherited
 * guess step. When a step fails, a closure that repeats just that step is kept for the retry
 * button, and a new attempt withdraws it first.
 */
import { Consts } from '@/consts';
import '@/corvex/components/upload/attachment-uploader.editor';
import type Attachment from '@/corvex/models/attachment.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import ContributeStarter, {
  type FullyShowOptions,
} from '@/corvex/components/contribute/contribute-starter/contribute-starter.view';
import { describeUploadFailure, uploadSharedFile } from './shared-file';

/** Begins a document from a file, as soon as that has arrived. */
export default class FileView extends ContributeStarter {
  /** Repeats the step that failed, so that the file needn't be found again. */
  declare private retry?: () => Promise<void>;
  /** What another app has shared: the form doesn't hold it, and it may not have arrived. */
  declare private sharedPath?: string;

  get contributeType() {
    return Consts.CONTRIBUTE_TYPE_FILE;
  }

  events() {
    return { 'click .js-retry': 'onClickRetry' };
  }

  onRender() {
    this.showUploader();
  }

  onFullyShow({ sharedData }: FullyShowOptions = {}): void {
    if (sharedData) void this.uploadShared(sharedData.data);
  }

  onClickRetry(): void {
    void this.retry?.();
  }

  /**
   * A shared file counts as input from the moment its path is noted, and nothing in this class
   * clears the path afterwards.
   */
  protected holdsInput(): boolean {
    return this.sharedPath !== undefined || super.holdsInput();
  }

  async _onUploadSuccess(attachment: Attachment): Promise<void> {
    if (this.isInProgress) return;
    this.offerRetry();
    attachment.set({ isMain: true });
    const data = { tmpFile: attachment.get('fileName'), tmpName: attachment.get('name') };
    // The attachment is added to the guessed document in the callback. If guess yields nothing,
    // the retry starts from this same attachment, so the file isn't uploaded twice.
    if (await this.guess(data, (guessed) => guessed.get('attachments').add(attachment))) return;
    this.offerRetry(attachment.get('name'), () => this._onUploadSuccess(attachment));
  }

  protected actions() {
    return html`<p class="contribute-actions__note js-failure"></p>
      <button type="button" class="btn btn-raised btn-primary js-retry" hidden>
        ${t('main:contribute.file.action.retry')}
      </button>`;
  }

  private showUploader(): void {
    this.showForm({ file: { type: 'AttachmentUploader', title: this.title(), noLabel: true } });
    this.listenTo(this.form.getEditor('file')!, 'upload:success', this._onUploadSuccess);
  }

  private async uploadShared(path: string): Promise<void> {
    this.sharedPath = path;
    this.offerRetry();
    // The uploader goes away while the shared file is on its way, and the finally block puts it
    // back.
    this.getRegion('form').empty();
    ventChannel.trigger(Events.SHOW_LOADER);
    try {
      // A guess that fails in here has already offered its own retry, which needs no new upload.
      // The catch below begins again from the path.
      await this._onUploadSuccess(await uploadSharedFile(path));
    } catch (failure) {
      const message = describeUploadFailure(failure);
      SnackBarModule().open(message);
      this.offerRetry(message, () => this.uploadShared(path));
    } finally {
      ventChannel.trigger(Events.HIDE_LOADER);
      if (!this.isDestroyed()) this.showUploader();
    }
  }

  private offerRetry(text = '', retry?: () => Promise<void>): void {
    // Called without arguments, this empties the message and hides the button.
    this.retry = retry;
    this.$('.js-failure').text(text);
    this.$('.js-retry').prop('hidden', !retry);
  }
}
