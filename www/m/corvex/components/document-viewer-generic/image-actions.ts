import type Document from '@/corvex/models/documents/document.model';
import { canSeeImageActions } from '@/lib/helpers/helpers-config';
import type { AnyView } from '@/lib/mvc';
import { hasPart, loadPart } from './parts';

type ImageActionsViewFactory = (
  view: AnyView | undefined,
  pictures: JQuery,
  options: { document: Document },
) => unknown;

/** Gives pictures of a document their menu: where else they appear, and what the camera wrote into them. */
export async function addImageActions(view: AnyView, pictures: JQuery, document: Document): Promise<void> {
  if (pictures.length === 0 || !canSeeImageActions() || !hasPart('imageActions')) return;
  const addActions = await loadPart<ImageActionsViewFactory>('imageActions');
  if (!view.isDestroyed()) addActions(view, pictures, { document });
}
