import { getClassicController } from '@/lib/classic';
import { safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { Region, type AnyView, type Id, type ViewClass } from '@/lib/mvc';

const loadConfirmed = lazy(() => import('@/ui/Dialog/confirmed'));

/** Null when the browser refuses, and always for a window that is not to know its opener. */
export function openLocalWindow(
  url: string,
  name?: string | null,
  features?: string,
): Window | null | undefined {
  const address = safeUrl(url);
  return address ? window.open(address, name ?? '', features) : undefined;
}

/**
 * For a window that waits for a save: browsers open one only while the user presses, and a slow server takes longer. He then
 * presses again.
 */
export async function openSavedDocument(url: string, confirmLabel: string, features?: string): Promise<void> {
  const open = () => openLocalWindow(url, null, features);
  if (open() !== null) return;
  const confirmed = await loadConfirmed();
  if (await confirmed({ title: t('main:document-viewer.ready'), confirmLabel })) open();
}

export function triggerPrint(): void {
  window.print();
}

/** Shows a document of the surrounding classic page anew, as its reader has asked for. */
export function reloadKorvaneArticle(id: Id): void {
  // It is read alone: who has gone on to another one, or writes on in this one, isn't interrupted.
  if (window.documentViewer) window.documentViewer.reloadDocument(id);
  else getClassicController()?.getView().reload({ pos: 'right' });
}

/** Shows a view in an element that a component owns. */
export function viewComponentView(el: HTMLElement, Child: ViewClass, options?: object): AnyView {
  const view = new Child(options);
  new Region({ el }).show(view);
  return view;
}
