import { showInformDialog } from '@classic/dialogs/messages';
import { platformUrl } from '@classic/shell/io/addresses';
import { change } from '@classic/shell/io/ask';
import { describeFailure } from '@classic/shell/io/failure';
import { stringifyRequest, type Fields } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml, createNode, showFragment } from '@classic/shell/markup/fragments';
import { showFailure, waitingMessage } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { DEFAULT_WINDOW, openWindow } from '@classic/shell/windows';
import { whenStarted } from '@classic/bridges/front-end';
import { tellBridgeFailure } from '@classic/bridges/place';
import { Consts } from '@/consts';
import type openBesidePage from '@/fenwold/harrowby/components/document-list/side-popup';
import { html, safeUrl } from '@/lib/html';
import { loadModule } from '@/lib/modules';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

declare global {
  interface Window {
    /** The server's. */
    setViewArticleAsRead?(id: Id): void;
    /** Ours, as the windows that this one has opened find it. */
    showInformDialog?: typeof showInformDialog;
  }
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'diff.send_manually': { fields: { id: Id } };
  }
}

/**
 * Shows the page that the server answers to these fields in a window of its own. The window asks by itself: a page
 * that was written into it would stand under this one's content policy, and none of its scripts would run.
 */
export function openDocInNewWindow(params: string | Fields): void {
  const opened = openWindow({ width: 800, height: 600 });
  if (!opened) return;
  const fields = [...new URLSearchParams(typeof params === 'string' ? params : stringifyRequest(params))];
  const form = createNode(
    html`<form method="post" action="${platformUrl('mod.php')}" target="${DEFAULT_WINDOW}" hidden>
      ${fields.map(([name, value]) => html`<input type="hidden" name="${name}" value="${value}" />`)}
    </form>`,
  );
  HTMLFormElement.prototype.submit.call(document.body.appendChild(form));
  form.remove();
}

/** The portal's, which classic code knows by name only. */
const SIDE_VIEWER = 'fenwold/harrowby/components/document-list/side-popup';

export function openCapitalizedDocumentInSidebar(id: Id): void {
  whenStarted()
    .then(() => loadModule<typeof openBesidePage>(SIDE_VIEWER))
    .then((open) => open(id))
    .catch(tellBridgeFailure);
}

/** Answers false, so that the link that calls it isn't followed. */
export function openQivArticleInWindow(internalLink: string, articleId: Id): false {
  const isOnEntity = mainChannel.request('states:getCurrentContext')?.type === Consts.TYPE_ENTITY;
  if (APP_NAME === Consts.APP_BRIGHTFOLD && !isOnEntity) openCapitalizedDocumentInSidebar(articleId);
  else {
    const url = safeUrl(internalLink);
    openWindow({ url, resizable: 1, scrollbars: 1, location: 0, titlebar: 1, width: 750, height: 600 });
    window.setViewArticleAsRead?.(articleId);
  }
  return false;
}

/** Sends an alert by hand, from the window that shows it. */
export function sendAlert(id: Id): true {
  const place = byId('send_manually_result') ?? document.createElement('div');
  place.style.textAlign = 'center';
  showFragment(place, waitingMessage(htmlLabel('diff_sending_alert')));
  change('diff.send_manually', { id }).then(
    ({ html: outcome = '' }) => {
      const opener = window.opener as Window | null;
      if (opener?.showInformDialog) {
        opener.showInformDialog(outcome, null);
        return window.close();
      }
      showFragment(place, asHtml(outcome));
      showInformDialog(outcome, () => window.close());
    },
    (error: unknown) => showFailure(place, describeFailure(error)),
  );
  return true;
}
