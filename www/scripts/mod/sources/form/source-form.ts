import { dialogManager } from '@classic/dialogs/dialog-manager';
import { findModule } from '@classic/page/registry';
import { byId } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

/* What all the helpers of the server's source form share. */

export const FORM_DIALOG = 'dialogFormularBM';
export const FORM_ID = 'frmBookmark';

export interface EditOptions {
  /** The server of the source. The server's pages write it one way, the monitoring and the front-end the other. */
  server_id?: Id;
  serverId?: Id;
  /** The terms of the cloud service were accepted. */
  cgu_checked?: boolean;
  /** Shows what has changed, in the place of showing the module again; with `context` as `this`, and `args`. */
  callback?(...args: never[]): unknown;
  context?: { server_restriction?: Id };
  args?: unknown[];
}

export const formDialog = () => dialogManager.getDialogWithId(FORM_DIALOG);

export const sourceForm = () => byId<HTMLFormElement>(FORM_ID);

/** A control of the form, by its name or its id. */
export function control(name: string): HTMLInputElement | null {
  const quoted = JSON.stringify(name);
  return sourceForm()?.querySelector<HTMLInputElement>(`[name=${quoted}], [id=${quoted}]`) ?? null;
}

export const valueOf = (name: string) => control(name)?.value ?? '';

/** Shows the module in view again, as the sources have changed; unless something is being written there meanwhile. */
export function displayModuleAgain(): void {
  if (mainChannel.request('states:holdsInput')) return;
  const module = findModule(settings.CURRENT_MODULE);
  module?.display({ reset: 'true', mod: module.key }, true);
}

/** Where the form was opened. */
export function showChange({ callback, context, args }: EditOptions): void {
  if (callback) Reflect.apply(callback, context ?? window, args ?? []);
  else displayModuleAgain();
}
