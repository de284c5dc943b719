import App from '@/app';
import type Document from '@/corvex/models/documents/document.model';
import { lazy } from '@/lib/lazy';
import type { AnyView, Id } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { mainChannel } from '@/message-channels';

export const loadViewer = lazy(
  () => import('@/fenwold/harrowby/components/document-viewer/views/document-viewer.view'),
);
const loadDialogs = lazy(() => import('@/corvex/helpers/helpers-dialogs'));
const loadSidePopup = lazy(() => import('@/ui/SidePopup/SidePopup.module'));

/** Shows a document beside its list or, on a phone, over all of it. */
export function openInSidePopup(item: AnyView, { id }: Document): void {
  openBesidePage(id!, item);
}

/** The same by a document's id. With an item of a list, it opens only while that is there. */
export default function openBesidePage(id: Id, item?: AnyView): void {
  loadViewer.preload();
  const reading = mainChannel.request('store:capitalized-document:getItem', {
    id,
    context: item,
    with_tags: true,
    withRubrique: true,
    withRelevance: true,
    withDupScore: true,
  });
  // The store tells what failed.
  openLate(reading, (model) => show(item, model)).catch(console.warn);
}

async function show(item: AnyView | undefined, model: Document): Promise<void> {
  if (App.isMobileSize()) {
    await openLate(loadDialogs(), ({ displayDialog }) =>
      displayDialog('', loadViewer, { model, doNotFetch: true }, { isFullScreen: true }),
    );
    return;
  }
  await openLate(Promise.all([loadViewer(), loadSidePopup()]), ([Viewer, SidePopupModule]) => {
    if (item?.isDestroyed()) return;
    const options = { model, hideCloseButton: true, doNotFetch: true };
    new SidePopupModule().openView(new Viewer(options));
  });
}
