import App from '@/app';
import { createActionsBtnMenu, type MenuItem } from '@/corvex/helpers/actions/menus';
import type Document from '@/corvex/models/documents/document.model';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { MnObject, type AnyView, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import MetaView from '../exif-data-viewer/exif-data-viewer.view';
import ImageSearchPopup, { getAttributesFromQivMMData } from '../image-search/image-search-popup.view';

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
    const eventBus = new MnObject();
    this.listenTo(eventBus, 'video:aside:close', () => this.close(this.strings.CLOSE_ACTION));
    this.showChildView('details', new MetaView({ data: this.options.data, eventBus }));
  }
}

const dataOf = (picture: HTMLImageElement) =>
  picture.getAttribute(DATA) ?? `src=${encodeURIComponent(picture.src)}`;

function searchPicture(picture: HTMLImageElement, documentId: Id | undefined): void {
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

function showDetails(picture: HTMLImageElement): void {
  const { id = null, cc } = getAttributesFromQivMMData(dataOf(picture));
  const tellNothing = () => void SnackBarModule().warning(t('main:img-search.text.no-details'));
  mainChannel.request('store:attachment:getMediaExif', { id, cc }).then((answer) => {
    const data = answer as Record<string, unknown>;
    if (Object.keys(data).length > 0) open(new PictureDetailsDialog({ data }));
    else tellNothing();
  }, tellNothing);
}

function actionsFor(picture: HTMLImageElement, documentId: Id | undefined): MenuItem[] {
  const canSearch = getQivConfigValue('documentViewer', 'image_search_tineye', 'enabled');
  const hasDetails = getQivConfigValue('documentViewer', 'showExifData');
  return [
    ...(canSearch
      ? [{ label: t('main:img-search.search'), fn: () => searchPicture(picture, documentId) }]
      : []),
    ...(hasDetails ? [{ label: t('main:img-search.details'), fn: () => showDetails(picture) }] : []),
  ];
}

/** Gives pictures of a document a menu: where else they stand, and what the camera wrote into them. */
export default function ImageActionsViewFactory(
  view: AnyView | undefined,
  pictures: JQuery,
  { document }: { document: Document | Id },
): void {
  const documentId = typeof document === 'object' ? document.id : document;
  for (const picture of pictures.toArray() as HTMLImageElement[]) {
    if (picture.parentElement?.matches('.picture-with-actions')) continue;
    const menu = createActionsBtnMenu(actionsFor(picture, documentId), {
      tooltip: t('main:img-search.actions'),
      end: true,
    });
    if (!menu) return;
    const frame = window.document.createElement('span');
    const place = window.document.createElement('span');
    frame.className = 'picture-with-actions';
    place.className = 'picture-with-actions__menu';
    picture.replaceWith(frame);
    frame.append(picture, place);
    menu.mount(place);
    view?.once('before:render before:destroy', () => menu.destroy());
  }
}
