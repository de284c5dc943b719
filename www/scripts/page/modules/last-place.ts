import { showInformDialog } from '@classic/dialogs/messages';
import { getShownBefore, returnToScrolling, showPageBefore } from '@classic/shell/history';
import { listsIn, mergeQueryString, readQuery, stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { settings } from '@classic/shell/settings';
import { findModule, setCurrentModule } from '@classic/page/registry';
import { getModuleAttribut, isBasket, modules, type NavigationRequest } from '@classic/page/sections';

function readServerPath(): NavigationRequest | undefined {
  try {
    return JSON.parse(settings.last_path || 'null') ?? undefined;
  } catch {
    return undefined;
  }
}

/** The server knows where the user was last, in whichever tab: what this one showed comes first. */
function readLastPath(): NavigationRequest | undefined {
  const own: NavigationRequest = readQuery(getShownBefore() ?? '');
  if (own.mod && (!own.action || isBasket(own))) return own;
  const last = readServerPath();
  // An action isn't done again, but its module shows.
  return own.mod && own.mod !== last?.mod ? { mod: own.mod, section: own.section } : last;
}

/** Where the page begins when the user's last place isn't known, or isn't his any more. */
function firstPlace(): NavigationRequest | undefined {
  const module = Object.values(modules).find(({ noclick, disabletab }) => !noclick && !disabletab);
  const [administered] = Object.keys(modules.admin?.sections ?? {});
  return module ? { mod: module.key } : administered ? { mod: 'admin', section: administered } : undefined;
}

/** A module whose name only opens a menu has no page of its own. */
function isPlace({ mod, section = '' }: NavigationRequest): boolean {
  const module = findModule(mod);
  return module !== undefined && (!module.noclick || (mod === 'admin' && section in module.sections));
}

/** An address may name a command, which has no page: the module's first one shows. */
const pageFor = (request: NavigationRequest): NavigationRequest =>
  getModuleAttribut(request)?.isCommand ? { mod: request.mod } : request;

/** Shows where the user was last; `rewrite` may lead him elsewhere. */
export function restoreLastPlace(rewrite = (request: NavigationRequest) => request): void {
  const last = readLastPath();
  const request = last && isPlace(last) ? rewrite(pageFor(last)) : firstPlace();
  if (!request) return showInformDialog(htmlLabel('main_err_no_modules'));
  // The fields that lead there belong to the section's own address.
  const { mod: _mod, section: _section, sub_section: _inner, ...fields } = request;
  const place = stringifyRequest(request.mod === 'admin' ? fields : request);
  const lists = listsIn(getShownBefore() ?? '', request);
  setCurrentModule({ ...request, url: escape(mergeQueryString(place, lists)) }, true);
  returnToScrolling();
  showPageBefore();
}
