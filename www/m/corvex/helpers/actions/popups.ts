/*
 * Opens views in dialogs, side popups and anchored popups, and picks the view that shows a
 * document's relevance. The heavier modules sit behind lazy loaders, so importing these functions
 * doesn't load them. App.isMobileSize() is read at each call: a phone gets a full-screen dialog by
 * way of showInDialog, a wider screen a popup. Callers wait for the loading, and a popup or dialog
 * listens on the vent channel for the event that closes it.
 */
import App from '@/app';
import type Newsletter from '@/corvex/models/newsletter.model';
import { Events } from '@/events';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { displayStars } from '@/lib/helpers/helpers-templates';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View, type AnyModel, type AnyView, type Collection } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { loadView, type ViewSource } from '@/lib/view-source';
import { mainChannel, ventChannel } from '@/message-channels';
import type { DialogOptions, HostingDialog } from '@/corvex/helpers/helpers-dialogs';

const loadDialogs = lazy(() => import('@/corvex/helpers/helpers-dialogs'));
const loadSidePopup = lazy(() => import('@/ui/SidePopup/SidePopup.module'));
const loadPopupProxy = lazy(() => import('@/ui/popups/popup-proxy'));
const loadPreferences = lazy(() => import('@/corvex/components/user-preferences/user-preferences.view'));
const loadRelevance = lazy(
  () => import('@/corvex/components/relevance/relevance-average-inline/relevance-average-inline.view'),
);

/**
 * Loads the dialog code and the view side by side, as neither needs the other, then hands
 * displayDialog the view's class with its options. The answer can be undefined, so callers must
 * check it before they use the dialog.
 */
async function showInDialog(
  title: string,
  view: ViewSource,
  options: object,
  dialogOptions: DialogOptions,
): Promise<HostingDialog | undefined> {
  return openLate(Promise.all([loadDialogs(), loadView(view)]), ([{ displayDialog }, Child]) =>
    displayDialog(title, Child, options, dialogOptions),
  );
}

/** Shows a view at the side of the page or, on a phone, over all of it. HIDE_INNER_LAYOUT_RIGHT closes both. */
export async function showViewInSidePopup(
  view: ViewSource,
  title: string,
  options: object = {},
): Promise<void> {
  if (App.isMobileSize()) return showViewInSidePopupMobile(view, title, options);
  await openLate(Promise.all([loadSidePopup(), loadView(view)]), ([SidePopupModule, Child]) => {
    const popup = new SidePopupModule().openView(new Child(), { width: '40%', label: title });
    popup.listenTo(ventChannel, Events.HIDE_INNER_LAYOUT_RIGHT, () => popup.dismiss());
  });
}

export async function showViewInSidePopupMobile(
  view: ViewSource,
  title: string,
  options: object = {},
): Promise<void> {
  const dialog = await showInDialog(title, view, options, { isFullScreen: true });
  // Closing goes through the dialog's own VIEW_CANCEL event, where the side popup is dismissed
  // directly.
  dialog?.listenTo(ventChannel, Events.HIDE_INNER_LAYOUT_RIGHT, () => dialog.trigger(Events.VIEW_CANCEL));
}

/** Lists the newsletters of a topic at an element. */
export async function showNewslettersPopup(
  collection: Collection<Newsletter>,
  anchorElement: HTMLElement,
  options: object = {},
): Promise<void> {
  // An empty collection ends here, before anything is loaded or shown.
  if (collection.length === 0) return;
  const List = await mainChannel.request('portal:loadNewsletterList');
  // The collection comes last in the spread, so one inside the options can't replace it.
  const listOptions = { ...options, collection };
  if (App.isMobileSize()) {
    await showInDialog(t('main:newsletter.title'), List, listOptions, { isFullScreen: true });
    return;
  }
  const popupProxy = await loadPopupProxy();
  popupProxy({
    menu: { anchorElement, contentClass: 'dashboard-newsletters-popup-viewer' },
    view: new List(listOptions),
  });
}

/** A document's relevance: the stars alone or, where readers vote, the widget for it. */
export async function showEditableRelevance(document: AnyModel): Promise<AnyView> {
  // A null relevance draws as 0 stars, but reaches the voting widget as null.
  const relevance = document.get('relevance') as number | null;
  if (!getQivConfigValue('documentViewer', 'relevanceVoteActivated')) {
    return new View({ template: () => displayStars(relevance ?? 0) });
  }
  const Relevance = await loadRelevance();
  // Only a strict true counts as voted: a field that is missing leaves hasVoted false.
  return new Relevance({
    documentId: document.id!,
    average: relevance,
    hasVoted: document.get('hasVotedForRelevance') === true,
  });
}

/** Welcomes somebody whom another system has signed in for the first time, with his profile. */
export async function displayNewSSOUserProfile(): Promise<void> {
  const user = await mainChannel.request('store:user:getCurrent');
  const title = t('main:user-profile.token-welcome-dialog-title', { name: user.get('name') });
  // The loader itself is passed, not its result: showInDialog resolves it together with the dialog
  // code.
  await showInDialog(
    title,
    loadPreferences,
    {},
    { isFullScreen: App.isMobileSize(), className: 'user-pref-dialog' },
  );
}
