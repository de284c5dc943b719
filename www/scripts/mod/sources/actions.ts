import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { showConfirmDialog, showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { platformUrl } from '@classic/shell/io/addresses';
import { change, fetchAnswer } from '@classic/shell/io/ask';
import { RequestFailure } from '@classic/shell/io/failure';
import { stringifyRequest, type Fields } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml, type Markup } from '@classic/shell/markup/fragments';
import { loadInto, showPageWaiting } from '@classic/shell/markup/waiting';
import { findModule, setCurrentModule } from '@classic/page/registry';
import { byId } from '@classic/shell/nodes';
import { openWindow } from '@classic/shell/windows';
import { settings } from '@classic/shell/settings';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { sendFrom } from '@/ui/core/dialog-life';

const loadProfile = lazy(() => import('@classic/units/qivSourceProfile'));

/* What the server's pages, the monitoring and the front-end's lists do with one source. */

declare module '@classic/shell/io/ask' {
  interface Actions {
    'sources.deleteItems': { fields: { ids: Id } };
    'sources.reset': { fields: { section: 'navigate'; source_id: Id; what: 'all' } };
    'sources.update_sources': { fields: { db?: Id } };
  }
}

declare module '@/message-channels' {
  interface MainNotifications {
    /** A source has been deleted from a classic page. */
    [Events.SOURCE_DELETE](): void;
  }
}

/** Runs once the server has accepted. */
type Done = (() => unknown) | false | null;

/** Some actions need answer no JSON: nothing, or a word, is a yes. A page is that of a proxy or of a login. */
function acceptPlainAnswer(error: unknown): void {
  const isPlain = error instanceof RequestFailure && error.kind === 'unreadable';
  if (!isPlain || /^\s*</.test(error.response.responseText)) throw error;
}

export function deleteSource(sourceId: Id, sourceMode?: string, callback?: Done, scope?: unknown): void {
  const question =
    sourceMode === 'custom' ? htmlLabel('bm_delete_confirm_custom') : htmlLabel('bm_delete_confirm');
  const remove = async () => {
    await change('sources.deleteItems', { ids: sourceId }).catch(acceptPlainAnswer);
    mainChannel.trigger(Events.SOURCE_DELETE);
    if (callback) callback.call(scope);
    return true;
  };
  showConfirmDialog(question, remove, htmlLabel('bm_delete_title'), {
    validateLabel: htmlLabel('main_delete'),
  });
}

/** The server's pages say which values of `act` there are. */
export function staticChangeState(
  sourceId: Id,
  act: string,
  createBouquet?: boolean,
  callback?: Done,
  scope?: unknown,
): void {
  const fields = {
    mod: 'sources',
    action: `${act}_sources`,
    create_bouquet: createBouquet ? 1 : 0,
    source_ids: sourceId,
  };
  // The dialog of a source's form takes no second change meanwhile.
  sendFrom(fetchAnswer('ajax.php?', fields, { changes: true }).catch(acceptPlainAnswer))
    .then(() => callback && callback.call(scope))
    .catch(tellFailure)
    .finally(showPageWaiting());
}

/** Throws a source's documents away, so that they are read anew. */
export const resetSource = (sourceId: Id) =>
  change('sources.reset', { section: 'navigate', source_id: sourceId, what: 'all' }).catch(acceptPlainAnswer);

export function staticPurgeSource(sourceId: Id): void {
  const purge = () =>
    resetSource(sourceId).then(
      () => {
        showInformDialog(htmlLabel('source_purge_ok'));
        return true;
      },
      (error: unknown) => {
        tellFailure(error, htmlLabel('source_purge_ko'));
        return false;
      },
    );
  showConfirmDialog(htmlLabel('source_purge_confirm'), purge, htmlLabel('source_reset_title'), {
    validateLabel: htmlLabel('main_reset'),
  });
}

const showsMonitoring = () =>
  settings.CURRENT_MODULE === 'sources' && findModule('sources')?.currentSection === 'monitoring';

let isUpdating = false;

/** Has the platform read the sources of a server again, or those of all. */
export function updateSourcesList(serverId?: Id): false {
  if (isUpdating) return false;
  isUpdating = true;
  const view = byId<HTMLSelectElement>('sourcesBrowserView')?.value;
  if (view !== undefined) window.context_mode = view === 'all' ? 'ids' : view;
  change('sources.update_sources', serverId === undefined || serverId === '' ? {} : { db: serverId })
    .then(() =>
      showsMonitoring()
        ? setCurrentModule({ mod: 'sources', section: 'monitoring', sub_section: 'sub_indexmonitoring' })
        : showInformDialog(htmlLabel('source_server_refreshed')),
    )
    .catch(tellFailure)
    .finally(() => (isUpdating = false))
    .finally(showPageWaiting());
  return false;
}

/** Opens the server's graph of a source, or of one of its domains: today's states, or the evolution. */
export function showStats(
  today: boolean,
  source: Id,
  domain: string | false,
  server: Id,
  test?: boolean,
): void {
  const query = stringifyRequest({
    mod: 'sources',
    section: 'monitoring',
    action: today ? 'stat_graph_today' : 'stat_graph',
    pos: 'right',
    db: server,
    sourceID: source,
    ...(domain !== false && { ndd: domain }),
    test: test ? 1 : 0,
  });
  openWindow({ url: platformUrl(`mod.php?${query}`), width: 750, height: 600 });
}

/** A dialog that tells of one source. `fill` gets its empty box, unless that dialog is open already. */
function showSourceDialog(
  kind: 'usemap' | 'profile' | 'support',
  sourceId: Id,
  title: Markup,
  fill: (box: HTMLElement, dialog: DialogPanel) => void,
): void {
  const id = `src${kind}${sourceId}`;
  const content = { html: html`<div id="Box_${id}" class="source_${kind}_container"></div>` };
  const dialog = createQIVDialog(false, false, id, title, { editable: false, modal: true, content });
  dialog.onRendering = () => fill(dialog.getBody().querySelector(`.source_${kind}_container`)!, dialog);
  dialog.initAndShow();
}

/** Fills such a dialog with what the server says. */
const fromServer =
  (fields: Fields) =>
  (box: HTMLElement, dialog: DialogPanel): void =>
    void loadInto(box, async ({ signal }) =>
      asHtml((await fetchAnswer('ajax.php', { mod: 'sources', ...fields }, { signal })).html),
    ).then(() => dialog.updateSizeAndPosition());

export function showSourceUseMap(id: Id): void {
  showSourceDialog('usemap', id, htmlLabel('sources_use_map'), fromServer({ action: 'source_use_map', id }));
}

/** What has been said about a source's incidents. */
export function showSourceSupport(id: Id, sourceKey: string): void {
  const fields = { section: 'monitoring', action: 'getdiscussionsonincident', sourceKey, id };
  showSourceDialog('support', id, 'Support', fromServer(fields));
}

/** `view` is "indexed" or "published". */
export function showSourceProfile(sourceId: Id, view?: string): void {
  showSourceDialog('profile', sourceId, htmlLabel('sources_profile'), (box, dialog) => {
    void loadInto(box, async (owner) => {
      const { qivSourceProfile } = await loadProfile();
      if (owner.hasEnded) return;
      const record = { node: box, content_node: box, dialog, configuration: { source_id: sourceId, view } };
      const widget = new qivSourceProfile(`srcprofile${sourceId}`, record);
      owner.onEnd(() => widget.owner.end());
      widget.render();
    });
  });
}
