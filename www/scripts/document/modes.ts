import { byId } from '@classic/shell/nodes';
import type { Id } from '@/lib/mvc';
import type { DocumentView } from './document-view';
import { displayedLang, i18nElements, setShown } from './elements';
import { toggleActiveI18nButtons } from './languages';
import { switcherOf } from './view-switcher';

/* A document shows its text, or one of its files. */

export function setTextShown(id: Id, shown: boolean): void {
  const lang = displayedLang(id);
  for (const element of [...i18nElements(id, 'text'), ...i18nElements(id, 'msg')])
    setShown(element, shown && element.dataset.i18n === lang);
}

export function showViewMode(view: DocumentView, preferred?: string): void {
  const { id } = view;
  window.cur_art_id = id;
  view.closeTextEditor();
  // Who prefers files keeps that preference over a document that has none.
  const keepsFiles = preferred === 'original' && !switcherOf(id)?.isVisible(`original${id}`);
  if (!view.noSaveView) view.saveViewMode(keepsFiles ? 'original' : 'read');
  view.noSaveView = false;
  setTextShown(id, true);
  toggleActiveI18nButtons(id, true);
  hideFiles(id);
}

export function showOriginalMode(view: DocumentView): void {
  const { id } = view;
  window.cur_art_id = id;
  view.closeTextEditor();
  // A document that is shown by its main file leaves no choice to remember.
  if (switcherOf(id)?.isVisible(`read${id}`)) view.saveViewMode('original');
  setTextShown(id, false);
  setShown(byId(`attachments_viewer_${id}`), true);
  view.createAttachedMenu();
}

/** A file that isn't seen neither plays nor loads. */
export function hideFiles(id: Id): void {
  const display = byId(`attachments_viewer_${id}`);
  setShown(display, false);
  display?.querySelector('.viewer')?.replaceChildren();
}
