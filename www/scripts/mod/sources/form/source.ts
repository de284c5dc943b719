/*
 * Checks the source form in the browser, has its credentials checked by the server where a mode
 * needs that, and saves it. Requests run through one private method, which marks the form as busy,
 * reports a failure and then yields undefined, so callers take a missing answer as already told.
 * After a save the dialog closes, the change is announced, a reset may be offered and the caller's
 * view is refreshed. Extensions of a mode replace members or fill in the empty hooks. The controls
 * are read afresh from the open form, not kept here.
 */
import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { showConfirmDialog, showFieldProblem, showInformDialog } from '@classic/dialogs/messages';
import { DialogFormTabbed } from '@classic/dialogs/tabbed-dialog';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { ask, fetchAnswer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { extendClass } from '@/lib/extensions';
import { html, noHtml, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { resetSource } from '@classic/mod/sources/actions';
import { announceSaved } from '@classic/mod/sources/catalogues';
import {
  control,
  FORM_ID,
  formDialog,
  showChange,
  sourceForm,
  valueOf,
  type EditOptions,
} from './source-form';

export interface OAuthResult {
  success?: { data: { username: string; access_token: string } };
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'main.getOAuthToken': {
      fields: { url: string; ticket: string; type: string };
      payload: { responseExtension?: OAuthResult };
    };
  }
}

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** Where the server keeps the extensions of the sources' modes. */
    QIV_EXTENSIONS_DIR?: string;
  }
}

const LONGEST_NAME = 255;

/** By its own style or that of a block around it; a tab that isn't in front doesn't count. */
function isDisplayed(element: HTMLElement | null): boolean {
  // Climbs until a form or a tab panel is reached, which counts as shown whatever its own style.
  // An element with neither above it ends at null and counts as not shown.
  if (!element) return false;
  if (element.matches('form, [role="tabpanel"]')) return true;
  return (
    !element.hidden && getComputedStyle(element).display !== 'none' && isDisplayed(element.parentElement)
  );
}

function refuse(message: Html): false {
  showInformDialog(message);
  return false;
}

/** Once its message is closed, the user stands in the field that it is about, on whichever tab that is. */
function refuseField(name: string, message: Html, label?: Html): false {
  const [field, dialog] = [control(name), formDialog()];
  // The tab comes to the front before the problem is shown, since a field on a hidden tab can't
  // take the focus.
  if (dialog instanceof DialogFormTabbed) dialog.getTabView()?.showTabOf(field);
  showFieldProblem(label ? html`${message} : ${label} !` : message, field);
  return false;
}

/**
 * A block that isn't displayed is never refused. An empty value passes too, as does '12', while
 * '12a' or '-1' doesn't.
 */
const isNoCount = (block: string) => isDisplayed(byId(block)) && !/^\d*$/.test(valueOf(`${block}_val`));

/**
 * Without an open form dialog, the failure still reaches the user through the general message.
 */
function tell(error: unknown): void {
  const dialog = formDialog();
  if (dialog) dialog.onFailure(error);
  else tellFailure(error);
}

function offerReset(sourceId: Id): void {
  const reset = () => resetSource(sourceId).then(() => true);
  showConfirmDialog(htmlLabel('source_confirm_reset'), reset, htmlLabel('source_reset_title'), {
    validateLabel: htmlLabel('main_yes'),
    closeLabel: htmlLabel('main_no'),
  });
}

/** Checks and saves the server's form of a source. The server's extension of a mode builds on it, by `extend`. */
export default class Source {
  static readonly NAME = 'Source';

  /**
   * Called on the class it is to extend, so an extended class can be extended again.
   */
  static extend(members: object): typeof Source {
    return extendClass(this, members);
  }

  readonly id: Id;
  readonly server_id: Id;
  readonly cgu_checked: boolean;
  readonly ticketOAuth: string | false;
  readonly redirectOAuth: string | false;
  readonly urlOAuth: string | false;
  /** The server must accept a login and a password first. An extension sets both as members, or in `initialize`. */
  declare needAuthentication: boolean;
  declare requireOAuth: boolean;

  constructor(
    id?: Id | false,
    cfg: object = {},
    readonly mode = '',
  ) {
    // Only a view of the same data with string keys: the values aren't converted or checked.
    const given: Partial<Record<string, string>> = { ...cfg };
    this.id = id || 0;
    this.server_id = given.server_id ?? 'perso';
    this.cgu_checked = Boolean(given.cgu_checked);
    // The page's data names these values after the mode, so a mode 'abc' reads 'abc_OAuth_ticket'.
    // A missing one becomes false.
    this.ticketOAuth = given[`${mode}_OAuth_ticket`] ?? false;
    this.redirectOAuth = given[`${mode}_OAuth_redirect`] ?? false;
    this.urlOAuth = given[`${mode}_OAuth_url`] ?? false;
    // `declare` creates no field, so a value that an extension has set as a member is still
    // visible here and is kept; only an unset one becomes false.
    this.needAuthentication ??= false;
    this.requireOAuth ??= false;
    // Comes last, so that an extension finds the fields filled in and can still change the two
    // flags above.
    this.initialize(cfg);
  }

  // For the extensions

  initialize(_cfg: object): void {}

  onChangeForm(): void {}

  beforeSave(): void {}

  waitDuringValidation(): void {
    sourceForm()?.setAttribute('aria-busy', 'true');
  }

  validationEnded(): void {
    sourceForm()?.removeAttribute('aria-busy');
  }

  isAuthenticatedWithOAuth(): boolean {
    return valueOf(`pack_source_login_${this.mode}`) !== '';
  }

  // Checks; the first that fails says so

  validateForm(): boolean {
    // The counts come first, then the name, the friend server and the dynamic lists; the first
    // failure ends the check. Only an explicit false from the lists refuses the form, so a page
    // without them passes.
    if (isNoCount('max_documents')) return refuseField('max_documents_val', htmlLabel('bm_alert_bn_doc'));
    if (isNoCount('max_depth')) return refuseField('max_depth_val', htmlLabel('bm_alert_depth'));
    return (
      this.validateNameSource() &&
      this.validateServerFriend() &&
      window.HT_DynamicList?.checkAllList(`#${FORM_ID}`) !== false &&
      (!this.requireOAuth || this.isAuthenticatedWithOAuth())
    );
  }

  validateNameSource(): boolean {
    // Blank text counts as empty, but the length is that of the untrimmed value: 255 characters
    // pass, 256 don't.
    const name = valueOf('name');
    if (!name.trim()) return refuseField('name', htmlLabel('bm_alert_empty_field'), htmlLabel('bm_name'));
    return (
      name.length <= LONGEST_NAME ||
      refuseField('name', htmlLabel('bm_alert_field_too_long'), htmlLabel('bm_name'))
    );
  }

  validateServerFriend(): boolean {
    // The advanced field is required only while that option is chosen and its block is displayed.
    const isMissing =
      valueOf('bm_server_friend') === 'advanced' &&
      !valueOf('bm_server_friend_advanced') &&
      isDisplayed(byId('server_friend'));
    return (
      !isMissing ||
      refuseField(
        'bm_server_friend_advanced',
        htmlLabel('bm_alert_empty_field'),
        htmlLabel('bm_server_friend_advanced'),
      )
    );
  }

  async validateAuthentication(onSuccess: () => void): Promise<void> {
    // Without credentials to check, onSuccess runs at once. In both cases it has run before the
    // returned promise resolves, and validateSaveBM relies on this when it looks for the save that
    // it started.
    if (!this.needAuthentication) return onSuccess();
    // The server takes a path, which a mode must not lead out of its folder.
    const mode = this.mode.replace(/[^\w-]/g, '');
    const waiting = createNode(waitingMessage(htmlLabel('authentification_process'), true, true));
    byId(`pack_source_info_field_${mode}`)?.append(waiting);
    const fields = {
      pack_source_login: valueOf(`pack_source_login_${mode}`),
      pack_source_passwd: valueOf(`pack_source_passwd_${mode}`),
      source: `${settings.QIV_EXTENSIONS_DIR ?? ''}/${mode}/x_${mode}.js`,
    };
    const signal = formDialog()?.owner.signal;
    const answer = await this.waitFor(ask('data.check_authentification', fields, { signal }));
    // Reached after a failed request as well, since waitFor doesn't reject for one.
    waiting.remove();
    if (answer?.YUIParam.success) onSuccess();
    else if (answer) refuseField(`pack_source_passwd_${mode}`, htmlLabel('bm_authentication_error'));
  }

  async getOauthToken(): Promise<void> {
    // The two values may be false, and are then sent as empty strings.
    const fields = { url: this.redirectOAuth || '', ticket: this.ticketOAuth || '', type: this.mode };
    const answer = await this.waitFor(
      ask('main.getOAuthToken', fields, { signal: formDialog()?.owner.signal }),
    );
    if (answer) this.validateOauthProcess(answer.YUIParam.responseExtension);
  }

  /** The token is saved with the form, as the account's secret. */
  validateOauthProcess(result?: OAuthResult): boolean {
    if (!result?.success) return refuse(htmlLabel('bm_oauth_error'));
    const name = byId(`bm_${this.mode}_oauth_label`)?.querySelector('.container');
    const login = control(`pack_source_login_${this.mode}`);
    const secret = control(`pack_source_passwd_${this.mode}`);
    // All three places must exist before any is written, so the form never holds a name without
    // its token.
    if (!name || !login || !secret) return false;
    // The filled login is also what isAuthenticatedWithOAuth looks for when the form is validated.
    name.textContent = login.value = result.success.data.username;
    secret.value = result.success.data.access_token;
    return true;
  }

  /** It answers false when the server hasn't kept the form. */
  async save(dialog: DialogPanel, { server_id: serverId, ...cfg }: EditOptions = {}): Promise<false | void> {
    // The hook and the action field come before the request, because the form's values are
    // collected for it by the form's id.
    this.beforeSave();
    const action = control('action');
    if (action) action.value = 'save';
    // The server is named only when the options give one; the field of this object isn't used for
    // it.
    const query = stringifyRequest({
      mod: 'sources',
      section: 'navigate',
      action: 'save',
      ...(serverId !== undefined && { server_id: serverId }),
    });
    const answer = await this.waitFor(
      fetchAnswer<{ need_reset?: boolean; source_id?: Id }>(`ajax.php?${query}`, '', {
        form: { id: FORM_ID },
        changes: true,
      }),
    );
    // The failure has been told by now. Leaving here keeps the dialog open with what was typed.
    if (!answer) return false;
    dialog.handleClose();
    announceSaved();
    const { need_reset: needsReset, source_id: sourceId } = answer.YUIParam;
    // Needs both the server's wish for a reset and the id of the saved source; the save itself is
    // complete either way.
    if (needsReset && sourceId) offerReset(sourceId);
    showChange(cfg);
  }

  /** A failure is told in the dialog, which keeps all that was typed. */
  private async waitFor<Answer>(request: Promise<Answer>): Promise<Answer | undefined> {
    // What the last one was refused for no longer holds.
    formDialog()?.showProblem(noHtml);
    this.waitDuringValidation();
    try {
      return await request;
    } catch (error) {
      tell(error);
      return undefined;
    } finally {
      // Runs after success and failure alike, so the form doesn't stay marked as busy.
      this.validationEnded();
    }
  }
}
