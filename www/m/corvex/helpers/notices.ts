import { Consts } from '@/consts';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { uiChannel, ventChannel } from '@/message-channels';

/** A message for the next page, handed over in its address. */
export interface Notice {
  message: string;
  type?: 'info' | 'success' | 'warning' | 'error';
  snackbarId?: string;
  data?: { newsletterId?: string | number };
}

const loadSnackBars = lazy(() => import('@/ui/SnackBar/SnackBar.module'));

const PREFIX = 'snackbar=';
const DURATION = 8000;

function read(item: string): Notice | undefined {
  try {
    const notice = JSON.parse(decodeURIComponent(item.slice(PREFIX.length))) as Notice | null;
    return typeof notice?.message === 'string' && notice.message ? notice : undefined;
  } catch (error) {
    console.error('Parsing error:', error);
    return undefined;
  }
}

/** Takes the notice out of the address, which is clean before anything reads it. */
export function consumeNotice(): Notice | undefined {
  const pieces = window.location.hash.split(/[&?]/);
  if (pieces.length < 2) return undefined;
  const item = pieces.find((piece) => piece.startsWith(PREFIX));
  const [page, ...query] = pieces.filter((piece) => !piece.startsWith(PREFIX));
  const hash = [page, query.join('&')].filter(Boolean).join('?');
  // In the phone app a bare hash would be read against the server's address.
  window.history.replaceState(window.history.state, '', new URL(hash || '#', window.location.href));
  return item === undefined ? undefined : read(item);
}

async function openSnackBar(message: string, action: string | null, options: object) {
  const SnackBarModule = await loadSnackBars();
  return SnackBarModule().open(message, action, options);
}

/** Says until the connection is there again why a part of the application can't be loaded. */
async function tellMissingPart(): Promise<void> {
  const notice = await (navigator.onLine
    ? openSnackBar(t('main:start.outdated'), t('main:start.reload'), {
        type: 'error',
        onClickAction: () => window.location.reload(),
      })
    : openSnackBar(t('main:start.offline'), null, { type: 'error' }));
  window.addEventListener('online', () => notice.dismiss(), { once: true });
}

/** Shows the notice; one about a new subscription leads to its newsletter. */
export async function displayNotice({ message, type, snackbarId, data }: Notice): Promise<void> {
  const id = Number(data?.newsletterId);
  const isInClassicPage = window.App.isInKORVANEContext();
  const hasLink =
    snackbarId === 'subscribe_newsletter' &&
    (APP_NAME === Consts.APP_BRIGHTFOLD || isInClassicPage) &&
    id > 0;
  await openSnackBar(message, hasLink ? t('diff:diff_news_subscribe_action_view') : null, {
    duration: DURATION,
    ...(['success', 'warning', 'error'].includes(type ?? '') && { type }),
    ...(hasLink && {
      onClickAction: () =>
        ventChannel.trigger(Events.STATES_NAVIGATE, {
          route: [Consts.TYPE_NEWSLETTER],
          ids: { [Consts.TYPE_NEWSLETTER]: id },
          ...(isInClassicPage && { cfg: { withHistory: true, withOwners: true } }),
        }),
    }),
  });
}

/** Says that what the user has left behind goes on, and what becomes of it unless that is told by somebody else. */
async function followAbandoned(title: string, request: Promise<unknown>): Promise<void> {
  const snackBars = (await loadSnackBars())();
  const notice = snackBars.open(t('main:dialog.abandoned', { title }));
  // Whoever has sent it tells why it failed.
  const hasWorked = await request.then(
    (result) => result !== false,
    () => false,
  );
  // Whoever has sent it may have more to say than that it is done.
  await new Promise((resolve) => setTimeout(resolve));
  if (hasWorked && snackBars.isLatest(notice)) snackBars.success(t('main:dialog.done', { title }));
  notice.dismiss();
}

/** Shows what the ground floor has to tell. Where a part of the application can't be loaded any more, it offers to load the page anew. */
export function followNotices(): void {
  uiChannel.on(
    'notice:error',
    (message) => void openSnackBar(message, null, { type: 'error' }).catch(console.error),
  );
  uiChannel.on('dialog:abandoned', (...what) => void followAbandoned(...what).catch(console.error));
  let isTelling = false;
  ventChannel.on(Events.MODULE_LOAD_FAILED, () => {
    // The snack bar itself may be what can't be loaded.
    if (isTelling) return;
    isTelling = true;
    tellMissingPart()
      .catch(console.error)
      .finally(() => (isTelling = false));
  });
  ventChannel.once(Events.STATES_UPDATE_AFTER_NAVIGATE, () => loadSnackBars.preload());
}
