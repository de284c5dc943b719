import type Document from '@/corvex/models/documents/document.model';
import { canSeeImageActions } from '@/lib/helpers/helpers-config';
import { lazy } from '@/lib/lazy';
import type { AnyView } from '@/lib/mvc';

const loadImageActions = lazy(() => import('@/corvex/components/image-actions/image-actions.view'));

/** Gives pictures of a document their menu: where else they appear, and what the camera wrote into them. */
export async function addImageActions(view: AnyView, pictures: JQuery, document: Document): Promise<void> {
  if (pictures.length === 0 || !canSeeImageActions()) return;
  const addActions = await loadImageActions();
  if (!view.isDestroyed()) addActions(view, pictures, { document });
}
