import { showConfirmDialog, showFieldProblem, showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { platformUrl } from '@classic/shell/io/addresses';
import { serializeForm } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { takeThenRead } from '@classic/shell/guarded-forms';
import { byId } from '@classic/shell/nodes';
import { html, serverHtml, type Html } from '@/lib/html';
import { plainDecimal } from '@/lib/numbers';
import { ask } from '@/lib/server';
import { holdFor } from '@/ui/core/hold';
import { returnToOpener, submitFile } from './editor';
import { fieldOf, fieldsOf, FORM, getContext, getForm, sendChange, setField } from './page';
import { checkCoordinate, cleanPlaceName, isCoefficient } from './values';

/** What still names a term. */
interface TermUses {
  rules?: { name: string }[];
  scenarios?: { name: string }[];
}

/** Of a pair of radio buttons. */
const isSecondChosen = (name: string) => fieldsOf(name)[1]?.checked === true;

/** Takes the context into the form, and the file's name where a file is imported. Answers whether one is. */
function prepare(chooser: 'sfile' | 'gfile'): boolean {
  setField(fieldOf('context'), getContext());
  const [file, name] = [fieldOf(chooser), fieldOf('kfile')];
  if (!file || file.disabled || !name || !isSecondChosen('checkdata')) return false;
  name.value = file.value;
  return true;
}

/** A list tells itself what is wrong with it. */
const areListsValid = (form: HTMLFormElement) =>
  !form.querySelector('.ht_dynlist') || window.HT_DynamicList?.checkAllList(`#${FORM}`) !== false;

function refuse(message: Html, field: HTMLElement): false {
  showFieldProblem(message, field);
  return false;
}

/** Asks for what is missing, at its field. */
function askFor(field: HTMLInputElement, what: string): false {
  field.setCustomValidity(what);
  field.reportValidity();
  // The way to add an entry may be changed too: an import needs no name.
  field.form?.addEventListener('input', () => field.setCustomValidity(''), { once: true });
  return false;
}

const writeWithPoint = (field: HTMLInputElement) => setField(field, plainDecimal(field.value));

/** Whoever works through a long list goes on where he was, and whoever adds entries at their button. */
function returnToList(id = ''): void {
  if (document.activeElement !== document.body) return;
  const row = byId(`lex0_${id}`)?.closest('tr');
  if (row) row.querySelector('button')?.focus();
  else returnToOpener();
}

function send(form: HTMLFormElement): void {
  if (form.inert) return;
  const id = fieldOf('update')?.value;
  holdFor(sendChange(serializeForm({ id: form }), form, id === '-1'), [form]).then(
    () => returnToList(id),
    tellFailure,
  );
}

function chosenCategories(): string | undefined {
  const [own, known] = [fieldOf('ucat'), fieldOf<HTMLSelectElement>('scat')];
  if (own && isSecondChosen('checkcat')) return own.value;
  return known && [...known.options].flatMap(({ selected, value }) => (selected ? value : [])).join(',');
}

/** Checks and sends the form of an entry. Always false, so that the browser doesn't send it once more. */
export function kdbValidate(): false {
  const form = getForm();
  if (!form) return false;
  const isImport = prepare('sfile');
  if (!isImport && !areListsValid(form)) return false;
  setField(fieldOf('kcat'), chosenCategories());
  const coefficient = fieldOf('kdc');
  if (coefficient && !isCoefficient(coefficient.value))
    return refuse(htmlLabel('syno_dc_check'), coefficient);
  const name = fieldOf('lexeme') ?? fieldOf('lexeme1');
  if (!isImport && name && !name.value.trim()) return askFor(name, T('kdbm_name_check'));
  if (coefficient) writeWithPoint(coefficient);
  if (isImport) submitFile(form);
  else send(form);
  return false;
}

/** The same for the form of a place. A position that was picked on the map is still being looked up. */
export function kdbGisValidate(): false {
  const form = getForm();
  if (form && !form.inert) takeThenRead(form, () => validatePlace(form));
  return false;
}

function validatePlace(form: HTMLFormElement): void {
  if (prepare('gfile')) return submitFile(form);
  const [name, longitude, latitude] = ['label', 'coordx', 'coordy'].map((id) => byId<HTMLInputElement>(id));
  if (!name || !longitude || !latitude) return;
  const empty = cleanPlaceName(name.value) ? [longitude, latitude].find(({ value }) => !value.trim()) : name;
  if (empty) return void refuse(htmlLabel('gis_nonempty_check'), empty);
  const wrong = [longitude, latitude].find((field) => !checkCoordinate(field.value, field === longitude));
  if (wrong) return void refuse(htmlLabel('gis_coord_check'), wrong);
  if (!areListsValid(form)) return;
  name.value = cleanPlaceName(name.value);
  [longitude, latitude].forEach(writeWithPoint);
  send(form);
}

function listUses({ rules = [], scenarios = [] }: TermUses): Html {
  const group = (title: string, items: { name: string }[]) =>
    items.length > 0 &&
    html`<li><b>${title}</b></li>
      ${items
        .map(({ name }) => name)
        .toSorted()
        .map((name) => html`<li>${name}</li>`)}`;
  return html`${group(T('change_label_document_rules'), rules)}${group(T('change_label_scenarios'), scenarios)}`;
}

async function confirmRenaming(term: HTMLInputElement, former: string): Promise<void> {
  const uses = await ask<TermUses>(platformUrl(`rest/list/${encodeURIComponent(former)}/use`)).catch(
    () => undefined,
  );
  // The user has gone on to something else meanwhile.
  if (byId('lexeme') !== term || term.getAttribute('originallabel') !== former) return;
  if (term.value !== former && !uses) return showInformDialog(htmlLabel('change_label_unknown'));
  if (term.value === former || !(uses?.rules?.length || uses?.scenarios?.length)) return void kdbValidate();
  const question = serverHtml(T('change_label_confirm').replace('%s', () => listUses(uses).text));
  const save = () => {
    kdbValidate();
    return true;
  };
  showConfirmDialog(question, save, T('change_label_header'), { validateLabel: htmlLabel('main_rename') });
}

/** Saves an entry; before a term is renamed that rules or scenarios use, it asks. */
export function onEditFormValidate(): false {
  const term = byId<HTMLInputElement>('lexeme');
  const former = term?.getAttribute('originallabel');
  if (!term || !former) return kdbValidate();
  confirmRenaming(term, former).catch(tellFailure);
  return false;
}
