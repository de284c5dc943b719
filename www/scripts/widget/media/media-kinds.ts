/*
 * Sets the media input up for pictures or for a single video, through label keys and, for videos,
 * a lookup of their details in the store. Drawing asks for the details and gets an empty record at
 * first; the late answer starts a second drawing, which finds them in the cache.
 */
import { mediaInput, type MediaInputOptions } from './media-input';
import { fetchInfo, isStored, type MediaInfo } from './media-store';

export class imageInput extends mediaInput {
  labels = {
    add_media: 'add_image',
    choose_media_by_url: 'choose_image_url',
    choose_media_by_file: 'choose_image_file',
    no_media: 'qivserver_no_img',
    invalid_media: 'qivserver_invalid_img',
    error_save: 'error_img_save',
    or_upload_from_url: 'space_image_or_upload_from_url',
    upload_from_url: 'space_image_upload_from_url',
    ddupload_drop_here: 'space_image_drop_here_image',
    ddupload_or_browse: 'space_image_or_browse_image',
  };
}

/** Holds one video, and tells its size and duration. */
export class videoInput extends mediaInput {
  labels = {
    add_media: 'add_video',
    choose_media_by_url: 'choose_video_url',
    choose_media_by_file: 'choose_video_file',
    no_media: 'qivserver_no_video',
    invalid_media: 'qivserver_invalid_video',
    error_save: 'error_video_save',
    ddupload_drop_here: 'space_image_drop_here_video',
    ddupload_or_browse: 'space_image_or_browse_video',
  };
  private readonly known = new Map<string, MediaInfo>();

  constructor(cfg?: MediaInputOptions) {
    // Standing after the spread, this wins over a `singleImage` from the caller.
    super({ ...cfg, singleImage: true });
    this.mediaType = 'video';
    this.from_url = false;
  }

  /** The store is asked once, and the page doesn't wait: the item is drawn again when it has answered. */
  getMediaInfo(address: string): MediaInfo {
    if (this.mediaserver && isStored(address) && !this.known.has(address)) {
      // Noted before the answer comes, so that drawings during the wait don't ask again. A failed
      // request removes the note, and the next drawing retries.
      this.known.set(address, {});
      fetchInfo(address, 'Cannot parse getMediaInfo response: ').then(
        (info) => {
          this.known.set(address, info);
          this.drawItems();
        },
        () => this.known.delete(address),
      );
    }
    return this.known.get(address) ?? {};
  }
}
