/*
 * Starts the term marking and the image actions of a document, and stops the players in articles.
 * The heavier modules are imported on demand, so both starts finish later than their call and
 * check that the document's life hasn't ended before they go on. The function that marks a
 * document again is kept by root element, for refreshHighlights to call after an edit.
 */
import { whenStarted } from '@classic/bridges/front-end';
import { all } from '@classic/shell/nodes';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type { AnalysisTerms } from '@/corvex/models/documents/document.model';
import { canSeeImageActions } from '@/lib/helpers/helpers-config';
import { lazy } from '@/lib/lazy';
import { $, View, type Id } from '@/lib/mvc';
import { i18nElements, lifeOf, rootOf } from './elements';
import { keepSources } from './texts';

export const loadHighlighter = lazy(() => import('./highlighter'));
const loadImageActions = lazy(() => import('@/corvex/components/image-actions/image-actions.view'));

/** How each document marks its texts anew. */
const refreshers = new WeakMap<Element, () => void>();

export function initTermsHighlight(
  id: Id,
  analysisTerms: AnalysisTerms[] | undefined,
  searchTerms: readonly string[] | undefined,
  model: CapitalizedDocument,
): void {
  // Root and life are taken at once, for the document as it is at this call; if that life has
  // ended after the wait, nothing is marked.
  const [root, life] = [rootOf(id), lifeOf(id)];
  keepSources(id);
  Promise.all([loadHighlighter(), whenStarted()])
    .then(([highlight]) => {
      if (root && !life.hasEnded)
        refreshers.set(root, highlight(id, root, { terms: analysisTerms, searchTerms, model }));
    })
    .catch(console.warn);
}

export function refreshHighlights(id: Id): void {
  const root = rootOf(id);
  // Does nothing until the highlighter has loaded, since the first marking sets the refresher.
  if (root) refreshers.get(root)?.();
}

async function addImageActions(id: Id): Promise<void> {
  const life = lifeOf(id);
  const holders = [
    ...(rootOf(id)?.querySelectorAll('.doc_summary, .document_image') ?? []),
    ...i18nElements(id, 'text'),
  ];
  const pictures = holders.flatMap((holder) => [...holder.querySelectorAll('img')]);
  // A .document_image inside a .doc_summary would give its pictures twice; the Set keeps one of
  // each.
  const wanted = $([...new Set(pictures)].filter((picture) => !picture.closest('.noexif')));
  if (wanted.length === 0) return;
  await whenStarted();
  if (!canSeeImageActions()) return;
  const addActions = await loadImageActions();
  // The document may have gone during the two waits above.
  if (life.hasEnded) return;
  // The menus end with the view that they are given.
  const holder = new View();
  life.onEnd(() => holder.destroy());
  addActions(holder, wanted, { document: id });
}

export function initImagesActions(id: Id): void {
  keepSources(id);
  addImageActions(id).catch(console.warn);
}

export function stopVideos(): void {
  // Loading a frame again stops its player. That of the editor has no address.
  for (const frame of all<HTMLIFrameElement>('.article iframe[src^="http"], .article iframe[src^="/"]'))
    frame.setAttribute('src', frame.getAttribute('src')!);
  for (const video of all<HTMLVideoElement>('.article video')) video.pause();
}
