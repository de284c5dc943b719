import Attachment from '@/corvex/models/attachment.model';
import { restUrl, type Id, type Query } from '@/lib/mvc';
import Store, { type StoreAnswers, type StorePromise, type StoreRequest } from './store';

/** How far the platform is with a video. */
export interface VideoJob {
  step: number;
  total: number;
  message?: string;
  taskId?: string;
  /** "running", or how it ended. */
  status?: string;
}

type JobRequest<T> = StoreRequest<T> & { id: Id };

export class AttachmentStore extends Store<Attachment> {
  static model = Attachment;

  getVideoJobStatus(request: JobRequest<VideoJob>): StorePromise<VideoJob> {
    return this.request(request, '/jobs/get-status', { id: request.id });
  }

  /** What a camera wrote into a picture or a video: names with their values. */
  getMediaExif(request: StoreRequest<object> & { cc?: string }): StorePromise<object> {
    const { id, cc } = request;
    const url = restUrl('/mmserver/get-media-exif', { id, cc });
    // A camera may have written nothing.
    return this.sendQuietly(request, { url, accepts: (answer) => answer !== null });
  }

  /** Stops the work on a video. */
  cancelMMServerTask(request: JobRequest<unknown>): StorePromise<unknown> {
    return this.request(request, '/mmserver/cancel-video-task', { id: request.id }, 'POST');
  }

  /** The media server is asked while people wait: its failures are left to what they look at. */
  private request<T>(
    request: StoreRequest<T>,
    path: string,
    query: Query,
    method: 'GET' | 'POST' = 'GET',
  ): StorePromise<T> {
    return this.sendQuietly(request, { url: restUrl(path, query), method });
  }
}

const operations = ['delete', 'getVideoJobStatus', 'getMediaExif', 'cancelMMServerTask'] as const;

export default new AttachmentStore().answer('attachment', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'attachment', AttachmentStore, typeof operations> {}
}
