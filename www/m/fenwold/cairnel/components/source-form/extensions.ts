import { Definitions } from '@/lib/extensions';
import { t } from '@/lib/i18n';
import { loadScript } from '@/lib/load-file';
import { addPathName, getCairnelProxyUrl } from '@/lib/helpers-urls';
import SourceComplexLogin from './complex-login.editor';
import GenericFormView from './generic-form.view';

/** What of ours a server's script may name among its needs. */
const PROVIDED = new Map<string, unknown>([
  ['generic-form-view', GenericFormView],
  ['source-complex-login', SourceComplexLogin],
  ['translate', t],
]);

export class NoFormError extends Error {}

const definitions = new Definitions((id) => {
  if (!PROVIDED.has(id)) throw new NoFormError(`The source server defines no module "${id}"`);
  return PROVIDED.get(id);
});

/** A form class from the script of this catalogue's own server, which is fetched once. */
export async function loadSourceTypeForm(id: string): Promise<typeof GenericFormView> {
  Object.assign(window, { define: definitions.define });
  await loadScript(addPathName(getCairnelProxyUrl(), 'data.php?all-extensions=1'));
  return (await definitions.load(id)) as typeof GenericFormView;
}
