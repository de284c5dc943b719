import { showFieldProblem, showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { fetchAnswer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { html } from '@/lib/html';
import { holdFor } from '@/ui/core/hold';
import { takeTyped } from '@/ui/core/typed-parts';
import { addOntoTab, closeTab, getTab, refreshEntries } from './onto-tabs';
import { tellOpener } from './opener';

type Field = HTMLInputElement | HTMLTextAreaElement;

/** The fields that `ontValidate` has made of the lists. */
const JOINED = 'data-joined-values';
/** What stands before the form's id in the name of a list, such as "_CF_". */
const PREFIX_LENGTH = 4;

/** The server keeps these characters for its own lists and queries. */
const clean = (text: string) => text.replace(/[,#]/g, ' ').replaceAll('"', "'").replace(/ +/g, ' ');

/** False for an empty text, which the user is told. */
export function ontoCleanString(text: string): string | false {
  if (text) return clean(text);
  showInformDialog(htmlLabel('addform_baddata'));
  return false;
}

export function clean_field(elementId: string): void {
  // Each open form has a field of that id.
  const fields = [...(getTab()?.panel.querySelectorAll<Field>('input, textarea') ?? [])];
  const field = fields.find(({ id }) => id === elementId) ?? byId<Field>(elementId);
  if (field) field.value = clean(field.value.replaceAll('\r', ' ')).replace(/^ | $/g, '');
}

/** Writes the values of each list into one field, as the server reads them. Empty values are left out. */
function joinLists(form: HTMLElement, formId: string): void {
  for (const old of form.querySelectorAll(`[${JOINED}]`)) old.remove();
  for (const { name, value } of form.querySelectorAll('input')) {
    const number = name.startsWith(formId, PREFIX_LENGTH) && name.slice(PREFIX_LENGTH + formId.length);
    const values = value
      .split(',')
      .map(clean)
      .filter((item) => item.trim());
    if (number && values.length > 0)
      form.append(
        createNode(
          html`<input
            type="hidden"
            name="instance_attr${number}"
            value="${values.join(',')}"
            data-joined-values
          />`,
        ),
      );
  }
}

/** Checks an entry's form and readies it for sending. */
export function ontValidate(formId: string): boolean {
  const form = byId(formId);
  if (!form) return false;
  if (form.querySelector('.ht_dynlist') && window.HT_DynamicList?.checkAllList(`#${formId}`) === false)
    return false;
  const name = form.querySelector<Field>('#instance_localname, [name="instance_localname"]');
  if (!name || !clean(name.value).trim()) {
    showFieldProblem(htmlLabel(name?.value.trim() ? 'addform_baddata' : 'addform_missdata'), name);
    return false;
  }
  name.value = clean(name.value);
  joinLists(form, formId);
  return true;
}

function readEntry(holder: Element): { name: string; query: string } {
  const fields = [...holder.querySelectorAll<Field>('[name]')];
  const read = (name: string) => fields.find((field) => field.name === name)?.value;
  const [name = '', update, numbers = ''] = ['instance_localname', 'update', 'list_attr_index'].map(read);
  const listed = numbers.split(/,+/);
  const counted = Array.from({ length: listed.length + 1 }, (_none, number) => String(number));
  const attributes = [...new Set([...counted, ...listed])].flatMap((number) => {
    const value = read(`instance_attr${number}`);
    return value === undefined ? [] : [[`instance_attr[${number}]`, value]];
  });
  const own = {
    action: read('ontoaction'),
    ...(update && { update }),
    instance_localname: name,
    list_attr_index: numbers,
  };
  return { name, query: stringifyRequest({ ...own, ...Object.fromEntries(attributes) }) };
}

const saving = new WeakSet<Element>();

/** Saves an entry. Once the server has taken it, its view takes the place of the form's tab. */
export function postFormOnto(
  url: string,
  uri: string,
  concept: string,
  className: string,
  formId: string,
): boolean {
  const form = byId(formId);
  if (!form || saving.has(form) || !ontValidate(formId)) return false;
  const tab = getTab();
  const save = async () => {
    const whole = form.closest<HTMLElement>('.edit_form') ?? form;
    const taking = takeTyped(whole);
    // What is on its way belongs to the lists, which are joined anew then.
    if (taking && !((await taking) && ontValidate(formId))) return;
    const { name, query } = readEntry(whole);
    await holdFor(fetchAnswer(url, query, { changes: true }), [whole]);
    showSaved(name, name !== concept && new URLSearchParams(query).has('update'));
  };
  const showSaved = (name: string, isRenamed: boolean) => {
    const view = tellOpener();
    const params = view?.getCurrentContext()?.params;
    if (params) view.requestContent(params, { pos: 'right' });
    refreshEntries(isRenamed ? { uri, concept, className } : undefined);
    addOntoTab(uri, name, 'view', className, 1);
    closeTab(tab);
  };
  saving.add(form);
  const endWaiting = showPageWaiting();
  void save()
    .catch(tellFailure)
    .finally(() => {
      endWaiting();
      saving.delete(form);
    });
  return true;
}
