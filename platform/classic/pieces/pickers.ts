/*
 * Draws form fields whose values are chosen in dialogs of the client. A field starts from the ids
 * that are stored, looks their names up in the tables of the call and writes a script that hands
 * the choice to the client. Sections travel in a hidden input as joined ids, while bouquets get an
 * empty element that their script builds the picker in. The element ids come from the name of the
 * field, so a name may stand only once in a page.
 */
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { label } from './labels';
import { button } from './page';
import { js, script } from './script';

/**
 * The name of id "0", the root of the tree, which is looked for before the table of sections is
 * asked.
 */
export const WHOLE_PLAN = words('All sections', 'Toutes les rubriques');

interface PickerField {
  /** The form sends the chosen ids, joined by commas, as "_CF_" and this name. */
  name: string;
  label: string;
  ids: readonly string[];
}

/** What a field shows of its sections. */
export function sectionNames(call: Call, ids: readonly string[], most = 3) {
  // An id whose section is gone gives an empty list, which flatMap drops, so it is neither shown
  // nor counted.
  const names = ids.flatMap((id) =>
    id === '0' ? call.say(WHOLE_PLAN) : (call.table('rubriques').get(id)?.name ?? []),
  );
  // Five names with a most of 3 give "A, B, C +2".
  const text = names.slice(0, most).join(', ') + (names.length > most ? ` +${names.length - most}` : '');
  return html`<i class="text-primary qiv-tree__icon icon-folder" aria-hidden="true"></i>
    ${text || call.say(words('No section', 'Aucune rubrique'))}`;
}

/** Sections, which are chosen in the dialog with the tree. */
export function sectionField(
  call: Call,
  { name, label: caption, ids, required = false }: PickerField & { required?: boolean },
  onlyOne = false,
) {
  // A field for one section asks neither for several nor for the root.
  const settings = `${onlyOne ? '' : 'allow_multiple=1&allow_root=1&'}allow_read_only=1&allow_create=1`;
  const dialog = `ajax.php?mod=main&action=dialog_tree_select&${settings}&id=${name}`;
  const title = label(call, 'diff_select_rubrique');
  const onclick = js`showQIVDialog(${dialog}, () => getSelectRub(${name}, '0', false, false), 'dialog_select_rub', ${title}, ${{ modal: true, validateLabel: label(call, 'main_choose') }})`;
  return html`<fieldset class="classic-field ${required && 'required'}">
    <legend class="formfield">${caption}</legend>
    <div class="section-field">
      <div id="${name}_selected" aria-live="polite">${sectionNames(call, ids)}</div>
      ${button({ label: title, onclick })}
    </div>
    <input type="hidden" id="hidden_${name}" name="_CF_${name}" value="${ids.join(',')}" />
  </fieldset>`;
}

/** Bouquets, which are chosen in the picker; `fields` are further fields of that. */
export function bouquetField(call: Call, { name, label: title, ids }: PickerField, fields: object = {}) {
  // Bouquets that are gone drop out here; the pairs become an object of names by id, so an id
  // given twice is there once.
  const names = ids
    .flatMap((id) => call.table('bouquets').get(id) ?? [])
    .map((bouquet) => [bouquet.id, bouquet.name]);
  // The further fields are spread last, so they can replace the title or the selection.
  const values = { title: html`${title}`.toString(), selection: Object.fromEntries(names), ...fields };
  return html`<div class="classic-field" id="${name}_picker"></div>
    ${script(
      js`Qiv.getY().use('qivBouquetsInput', () =>
        Object.assign(new BouquetsInput(${name}, ${name}), ${values}).build(${`#${name}_picker`}));`,
    )}`;
}
