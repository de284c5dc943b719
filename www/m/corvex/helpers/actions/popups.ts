import App from '@/app';
import { Events } from '@/events';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { displayStars } from '@/lib/helpers/helpers-templates';
import { t } from '@/lib/i18n';
import { hasModule, loadModule } from '@/lib/modules';
import { View, type AnyCollection, type AnyModel, type AnyView, type ViewClass } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { loadScreen } from '../screens';

interface PopupKit {
  plugins: { popupProxy(options: { menu: object; view: AnyView }): unknown };
}

const PREFERENCES = 'corvex/components/user-preferences/user-preferences.view';
const RELEVANCE = 'corvex/components/relevance/relevance-average-inline/relevance-average-inline.view';
const NEWSLETTERS = 'harrowby/components/newsletter-list/newsletter-list.view';

async function showInDialog(
  title: string,
  id: string,
  options: object,
  dialogOptions: object,
): Promise<void> {
  const { displayDialog } = await import('../helpers-dialogs');
  await displayDialog(title, id, options, dialogOptions);
}

/** Shows a view at the side of the page or, on a phone, over all of it. */
export async function showViewInSidePopup(id: string, title: string, options: object = {}): Promise<void> {
  const Child = await loadScreen<ViewClass>(id);
  if (!Child) return;
  if (App.isMobileSize()) {
    await showViewInSidePopupMobile(id, title, options);
    return;
  }
  const { default: SidePopupModule } = await import('@/ui/SidePopup/SidePopup.module');
  const popup = new SidePopupModule().openView(new Child(), { width: '40%' });
  popup.listenTo(ventChannel, Events.HIDE_INNER_LAYOUT_RIGHT, () => popup.dismiss());
}

export function showViewInSidePopupMobile(id: string, title: string, options: object = {}): Promise<void> {
  return showInDialog(title, id, options, { isFullScreen: true });
}

/** Lists the newsletters of a topic at an element. */
export async function showNewslettersPopup(
  collection: AnyCollection,
  anchorElement: Element,
  options: object = {},
): Promise<void> {
  if (collection.length === 0) return;
  const List = await loadScreen<ViewClass>(NEWSLETTERS);
  if (!List) return;
  const listOptions = { ...options, collection };
  if (App.isMobileSize()) {
    await showInDialog(t('main:newsletter.title'), NEWSLETTERS, listOptions, { isFullScreen: true });
    return;
  }
  const { plugins } = await loadModule<PopupKit>('ui/ui');
  plugins.popupProxy({
    menu: { anchorElement, contentClass: 'dashboard-newsletters-popup-viewer' },
    view: new List(listOptions),
  });
}

/** A document's relevance: the stars alone or, where readers vote, the widget for it. */
export async function showEditableRelevance(document: AnyModel): Promise<AnyView> {
  const relevance = document.get('relevance') as number | null;
  if (!getQivConfigValue('documentViewer', 'relevanceVoteActivated') || !hasModule(RELEVANCE)) {
    return new View({ template: () => displayStars(relevance ?? 0) });
  }
  const Relevance = await loadModule<ViewClass>(RELEVANCE);
  return new Relevance({
    documentId: document.id,
    average: relevance,
    hasVoted: document.get('hasVotedForRelevance'),
  });
}

/** Welcomes somebody whom another system has signed in for the first time, with his profile. */
export async function displayNewSSOUserProfile(): Promise<void> {
  if (!hasModule(PREFERENCES)) return;
  const user = await mainChannel.request('store:user:getCurrent');
  const title = t('main:user-profile.token-welcome-dialog-title', { name: user.get('name') });
  await showInDialog(
    title,
    PREFERENCES,
    {},
    { isFullScreen: App.isMobileSize(), className: 'user-pref-dialog' },
  );
}
