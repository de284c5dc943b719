import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { Qiv } from '@classic/page/controller';
import { hasUnit, loadUnit } from '@classic/shell/loader';
import { whenPresent } from '@classic/shell/nodes';
import { lazy } from '@/lib/lazy';
import { whenOptionsShow } from './modes';
import type Source from './source';
import { FORM_ID, formDialog, valueOf, type EditOptions } from './source-form';

declare module '@classic/page/controller' {
  interface Controller {
    /** What checks and saves the open form of a source, for the mode that is chosen in it. */
    bmFormSource?: Source;
  }
}

const loadSource = lazy(() => import('./source'));

/** The modes of the catalogue's own service, which share one extension. */
const MEDIA_MODES = new Set([
  'qiv_sites',
  'qiv_news',
  'qiv_forums',
  'qiv_blogs',
  'qiv_any_media',
  'qiv_rss',
  'qiv_links',
]);

/** The unit with the form class of a mode: the server's extension, if it has declared one. */
export function getModuleToLoad(mode: string): string {
  const unit = MEDIA_MODES.has(mode) ? 'cairnelExtension' : `${mode}Extension`;
  return hasUnit(unit) ? unit : 'qivSource';
}

async function buildFormObject(): Promise<void> {
  const [mode, dialog] = [valueOf('selmode'), formDialog()];
  await loadUnit(getModuleToLoad(mode));
  if (hasUnit('createSource')) await loadUnit('createSource');
  const Plain = await loadSource();
  // Another mode has been chosen meanwhile, or the dialog has closed.
  if (dialog !== formDialog() || mode !== valueOf('selmode')) return;
  const data = dialog?.paramsRecive;
  Qiv.bmFormSource = window.createSource?.(mode, false, data) ?? new Plain(false, data, mode);
  Qiv.bmFormSource.onChangeForm();
}

/** Lets the chosen mode adapt the form. */
export function onChangeForm(): void {
  whenPresent(`#${FORM_ID}`, () => {
    buildFormObject().catch((error: unknown) => formDialog()?.onFailure(error));
  });
}

/** Checks the credentials, then the form, then saves it. It ends when the server has answered: false, if nothing was saved. */
export async function validateSaveBM(dialog: DialogPanel, cfg?: EditOptions): Promise<false | void> {
  await whenOptionsShow(dialog);
  // The checks of the mode before must not pass for those of one whose script hasn't come.
  if (Qiv.bmFormSource?.mode !== valueOf('selmode')) await buildFormObject();
  const form = Qiv.bmFormSource;
  let saving: Promise<false | void> | undefined;
  await form?.validateAuthentication(() => {
    if (form.validateForm()) saving = form.save(dialog, cfg);
  });
  return saving ?? false;
}
