/*
 * Wraps the steps of the inherited video extraction to switch the page's upload forms off and on,
 * by a class alone.
 */
import MediaList from '@/corvex/components/document-viewer-generic/views/document-media.view';

/** While videos are fetched for a document, the classic page's uploader takes no file. */
export default class ClassicMediaList extends MediaList {
  displayVideosWhenReady(): void {
    // Waiting blocks the forms unless the extraction was already aborted.
    this.enableUploader(this.isAborted);
    super.displayVideosWhenReady();
  }

  displayVideoList(): void {
    this.enableUploader(true);
    super.displayVideoList();
  }

  onVideoExtractionCancel(): void {
    super.onVideoExtractionCancel();
    this.enableUploader(true);
  }

  private enableUploader(isEnabled: boolean): void {
    // The forms are looked up at each call, so redrawn ones are found too.
    for (const form of document.querySelectorAll(`#attach_${this.model.id} form.dd-file-uploader-container`))
      form.classList.toggle('disable_file_uploader', !isEnabled);
  }
}
