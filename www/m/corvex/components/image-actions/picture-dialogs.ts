/*
 * Opens the two dialogs of a picture: the search for its copies on the web and the details stored
 * in its file. Both start from the picture's data string, or from its address when it has none.
 * The search dialog opens at once and does its own request, while the details are fetched first
 * and open a dialog only if there are some.
 */
import App from '@/app';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { MnObject, type Id } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { mainChannel } from '@/message-channels';
import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import MetaView from '@/corvex/components/exif-data-viewer/exif-data-viewer.view';
import ImageSearchPopup, {
  getAttributesFromQivMMData,
} from '@/corvex/components/image-search/image-search-popup.view';

/** The attribute in which a document's pictures carry what the platform knows of them. */
const DATA = 'data-mmdata';

function open(dialog: PictureDetailsDialog | ImageSearchPopup): void {
  DialogManager().addDialog(dialog);
  dialog.open();
}

class PictureDetailsDialog extends MDCDialog<MDCDialogOptions & { data: Record<string, unknown> }> {
  className() {
    return 'picture-details';
  }

  regions() {
    return { details: '.mdc-dialog__content' };
  }

  template() {
    return html`<div class="mdc-dialog__content"></div>`;
  }

  onRender() {
    // The bus is made for this dialog alone, so a close request from the details view closes no
    // other.
    const eventBus = new MnObject();
    this.listenTo(eventBus, 'video:aside:close', () => this.close(this.strings.CLOSE_ACTION));
    this.showChildView('details', new MetaView({ data: this.options.data, eventBus }));
  }
}

/**
 * Encoding keeps "&" and "=" in the address from being read as separators: "?x=1&y=2" stays part
 * of `src`.
 */
const dataOf = (picture: HTMLImageElement) =>
  picture.getAttribute(DATA) ?? `src=${encodeURIComponent(picture.src)}`;

export function searchPicture(picture: HTMLImageElement, documentId: Id | undefined): void {
  const isMobile = App.isMobileSize();
  const multimediaData = dataOf(picture);
  open(
    new ImageSearchPopup({
      multimediaData,
      documentId,
      isMobileBehavior: isMobile,
      isFullScreen: isMobile,
    }),
  );
}

/**
 * A picture known only by its address has no id, so null is sent. An answer without entries and a
 * failed request end in the same notice.
 */
export function showDetails(picture: HTMLImageElement): void {
  const { id = null, cc } = getAttributesFromQivMMData(dataOf(picture));
  const tellNothing = () => void SnackBarModule().warning(t('main:img-search.text.no-details'));
  openLate(mainChannel.request('store:attachment:getMediaExif', { id, cc }), (answer) => {
    const data = answer as Record<string, unknown>;
    if (Object.keys(data).length > 0) open(new PictureDetailsDialog({ data }));
    else tellNothing();
  }).catch(tellNothing);
}
