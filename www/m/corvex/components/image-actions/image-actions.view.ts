/*
 * Wraps pictures in a frame that carries a menu of actions. Configuration decides which entries
 * the menu has, and choosing one loads the dialogs and opens the matching one for that picture.
 * The menus are mounted by hand, so their end is tied to the events of the given view.
 */
import { createActionsBtnMenu, type MenuItem } from '@/corvex/helpers/actions/menus';
import type Document from '@/corvex/models/documents/document.model';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { openLate } from '@/lib/navigation/leaving';
import type { AnyView, Id } from '@/lib/mvc';

const loadDialogs = lazy(() => import('./picture-dialogs'));

function actionsFor(picture: HTMLImageElement, documentId: Id | undefined): MenuItem[] {
  const canSearch = getQivConfigValue('documentViewer', 'image_search_tineye', 'enabled');
  const hasDetails = getQivConfigValue('documentViewer', 'showExifData');
  const search = () => openLate(loadDialogs(), (dialogs) => dialogs.searchPicture(picture, documentId));
  const describe = () => openLate(loadDialogs(), (dialogs) => dialogs.showDetails(picture));
  return [
    ...(canSearch
      ? [{ label: t('main:img-search.search'), fn: () => void search().catch(console.error) }]
      : []),
    ...(hasDetails
      ? [{ label: t('main:img-search.details'), fn: () => void describe().catch(console.error) }]
      : []),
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
    // A picture framed by an earlier call is skipped, so calling again adds no second menu.
    if (picture.parentElement?.matches('.picture-with-actions')) continue;
    const menu = createActionsBtnMenu(actionsFor(picture, documentId), {
      tooltip: t('main:img-search.actions'),
      end: true,
    });
    // Which entries exist depends on configuration and not on the picture, so a missing menu ends
    // the whole loop.
    if (!menu) return;
    const frame = window.document.createElement('span');
    const place = window.document.createElement('span');
    frame.className = 'picture-with-actions';
    // The text goes on flowing around it, or stands beside it as the picture says.
    frame.style.float = window.getComputedStyle(picture).float;
    frame.style.verticalAlign = picture.style.verticalAlign;
    place.className = 'picture-with-actions__menu';
    // The frame has to take the picture's place before the picture moves into it. The other way
    // round, the frame would have to be put inside itself, which the DOM refuses.
    picture.replaceWith(frame);
    frame.append(picture, place);
    menu.mount(place);
    // The menu belongs to no region, so it must be destroyed here when the view renders again or
    // goes away.
    view?.once('before:render before:destroy', () => menu.destroy());
  }
}
