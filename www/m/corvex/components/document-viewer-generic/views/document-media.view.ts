import type Attachment from '@/corvex/models/attachment.model';
import type Document from '@/corvex/models/documents/document.model';
import type { VideoJob } from '@/corvex/stores/attachment.store';
import { html } from '@/lib/html';
import { Collection, View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import MediaCardsView from '@/corvex/components/media-list/views/media-list.view';
import VideoListLoadingMessage from './video-list-loading-message.view';

/** How often the platform is asked how far it is, and how often it may fail to answer. */
const PAUSE = 3000;
const PATIENCE = 5;

/** The pictures and videos of a document. While the platform fetches videos, it tells how far that is. */
export default class MediaList extends View<object, Document> {
  /** The user has stopped the work on the videos. */
  declare isAborted: boolean;
  declare private timer?: ReturnType<typeof setTimeout>;
  declare private shownJob?: string;
  declare private failures: number;

  preinitialize() {
    this.isAborted = false;
    this.failures = 0;
  }

  className() {
    return 'videoList';
  }

  regions() {
    return { content: '.js-content' };
  }

  template() {
    return html`<div class="js-content"></div>`;
  }

  initialize() {
    // A request for its videos gives the document a file that stands for them.
    const attachments = this.model.get('attachments');
    this.listenTo(attachments, 'add', (file: Attachment) => {
      if (file.isTmpVideoFile()) this.isAborted = false;
    });
    this.listenTo(attachments, 'add remove reset', () => {
      clearTimeout(this.timer);
      this.timer = setTimeout(() => this.display());
    });
  }

  onRender() {
    this.display();
  }

  onBeforeDestroy() {
    clearTimeout(this.timer);
  }

  displayVideosWhenReady(): void {
    this.followJob().catch(console.error);
  }

  displayVideoList(): void {
    this.shownJob = undefined;
    const media = this.model
      .get('attachments')
      .filter((file) => Boolean(file.get('mediaType')) && !file.isBrokenFile() && file.shouldBeDisplayed());
    if (media.length === 0) this.getRegion('content').empty();
    else {
      const collection = new Collection<Attachment>(media);
      this.showChildView('content', new MediaCardsView({ collection }));
    }
  }

  onVideoExtractionCancel(): void {
    this.isAborted = true;
    this.readDocument().catch(console.error);
  }

  private display(): void {
    if (!this.isAborted && this.getJob()) this.displayVideosWhenReady();
    else this.displayVideoList();
  }

  private getJob(): string | undefined {
    const file = this.model.get('attachments').find((attachment) => attachment.isTmpVideoFile());
    return file?.getVideoProgressJobName() || undefined;
  }

  private async followJob(): Promise<void> {
    clearTimeout(this.timer);
    const id = this.getJob();
    if (!id) return;
    let job: VideoJob | undefined;
    try {
      job = await mainChannel.request('store:attachment:getVideoJobStatus', { id });
      this.failures = 0;
    } catch {
      this.failures++;
    }
    if (this.isDestroyed() || this.isAborted) return;
    if (job && job.status !== 'running') {
      await this.readDocument();
    } else if (this.failures < PATIENCE) {
      if (job) this.showProgress(job);
      this.timer = setTimeout(() => this.displayVideosWhenReady(), PAUSE);
    } else this.displayVideoList();
  }

  /** A step is shown once: its bar moves by itself. */
  private showProgress({ step, total, message, taskId }: VideoJob): void {
    const shown = JSON.stringify([step, total, message, taskId]);
    if (shown === this.shownJob) return;
    this.shownJob = shown;
    const progress = new VideoListLoadingMessage({ step, total, message, taskId });
    progress.on('video-extraction:cancel', () => this.onVideoExtractionCancel());
    this.showChildView('content', progress);
  }

  /** Reads which files there are now. */
  private async readDocument(): Promise<void> {
    await mainChannel.request('store:capitalized-document:getItem', { id: this.model.id!, useCache: false });
    if (!this.isDestroyed()) this.displayVideoList();
  }
}
