import App from '@/app';
import type Document from '@/corvex/models/documents/document.model';
import { loadModule } from '@/lib/modules';
import type { AnyView, ViewClass } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

const VIEWER = 'harrowby/components/document-viewer/views/document-viewer.view';

/** Shows a document beside its list or, on a phone, over all of it. */
export function openInSidePopup(item: AnyView, { id }: Document): void {
  mainChannel.request('store:capitalized-document:getItem', {
    id: id!,
    context: item,
    with_tags: true,
    withRubrique: true,
    withRelevance: true,
    withDupScore: true,
    success: (model) => void show(item, model).catch(console.error),
  });
}

async function show(item: AnyView, model: Document): Promise<void> {
  if (App.isMobileSize()) {
    const { displayDialog } = await import('@/corvex/helpers/helpers-dialogs');
    await displayDialog('', VIEWER, { model, doNotFetch: true }, { isFullScreen: true });
    return;
  }
  const [Viewer, { default: SidePopupModule }] = await Promise.all([
    loadModule<ViewClass>(VIEWER),
    import('@/ui/SidePopup/SidePopup.module'),
  ]);
  if (item.isDestroyed()) return;
  new SidePopupModule().openView(new Viewer({ model, hideCloseButton: true, doNotFetch: true }));
}
