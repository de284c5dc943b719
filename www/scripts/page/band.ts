import { tellFailure } from '@classic/dialogs/tell-failure';
import { html } from '@/lib/html';
import { endPage } from '@/lib/navigation/leaving';
import { showSignedOutPage } from '@/lib/shell/plain-page';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { buildVelUrl, platformUrl } from '@classic/shell/io/addresses';
import { change } from '@classic/shell/io/ask';
import { T } from '@classic/shell/labels';
import { asHtml, createNode, type Markup } from '@classic/shell/markup/fragments';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { all, one } from '@classic/shell/nodes';
import { removeNode } from '@classic/shell/owner';
import { pageView } from './page-view';

/* What the server's band at the top of the page calls. */

declare module '@classic/shell/io/ask' {
  interface Actions {
    'main.set_account': { fields: { account_id: string } };
  }
}

const LOGOUT_LIMIT = 2000;
const MESSAGE_ICONS: Record<string, string> = {
  success: 'icon-check-circle',
  warning: 'icon-warning',
  error: 'icon-error',
};

/** Changes to the account that a select names. */
export function setCurrentAccount(selector?: string): boolean {
  const select = selector && one<HTMLSelectElement>(selector);
  if (!select) return false;
  // While a question has the focus, the selector shows the current account again.
  const { value } = select;
  const choose = async () => {
    const stopWaiting = showPageWaiting();
    select.disabled = true;
    await change('main.set_account', { account_id: value }).catch(tellFailure);
    select.disabled = false;
    stopWaiting();
    pageView.reload({ headerbar: true, pos: 'both' });
  };
  const stay = () => {
    for (const option of select.options) option.selected = option.defaultSelected;
  };
  endPage(() => void choose(), stay);
  hub.fire(ClassicEvents.ON_QIV_BANDEAU_SIZE_CHANGED);
  return true;
}

/** Shows the account's selector in the place of its name, or the other way round. */
export function toggleDisplayAccountSelector(): false {
  const [select, name] = [one('#account_selector'), one('#account_name')];
  if (select && name) {
    const [shown, hidden] = getComputedStyle(select).display === 'none' ? [select, name] : [name, select];
    shown.style.display = 'inline';
    hidden.style.display = 'none';
    shown.focus();
    hub.fire(ClassicEvents.ON_QIV_BANDEAU_SIZE_CHANGED);
  } else console.error('no select or name account fond in HTML');
  return false;
}

/** A message in the place of the last one, for its caller to put somewhere. */
export function drawTimedMessage(message: Markup, type = 'info'): HTMLElement {
  all('#timed_message').forEach(removeNode);
  const icon = `timed_message_img timed_message_img_${type} zelk-icon ${MESSAGE_ICONS[type] ?? 'icon-info'}`;
  return createNode(
    html`<div id="timed_message" class="message ${type}" role="status">
      <div class="${icon}"></div>
      ${asHtml(message)}
    </div>`,
  );
}

/** Leaves for an application of the front-end; the portal, unless another one is named. */
export function switchToFrontEnd(application = ''): void {
  window.location.assign(window.location.origin + buildVelUrl(application));
}

/** Ends the session, after a question when that loses input. */
export const logout = (): void => endPage(signOut);

/** Whatever the server answers, the user ends up signed out. */
function signOut(): void {
  const visit = (page: string, headers?: HeadersInit) =>
    fetch(platformUrl(page), { headers, keepalive: true, signal: AbortSignal.timeout(LOGOUT_LIMIT) });
  // The cookie goes last: these requests need it.
  void Promise.allSettled([visit('rest/logout'), visit('logout.php', { Authorization: 'none' })]).then(() => {
    document.cookie = 'PHPSESSID=; max-age=0; path=/';
  });
  all('body > *').forEach(removeNode);
  showSignedOutPage(T('main_disconnected'), { label: T('qiv_reconnect'), url: platformUrl('index.php') });
}
