/*
 * Builds a form field in which the user can add and remove text values. The server writes one row
 * per value and an empty row as a template, while the browser functions of `HT_DynamicList` handle
 * typing, clicks and keys. A page with this field therefore also needs the script named here.
 */
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { button, iconButton } from './page';

export const MULTI_STRING_SCRIPT = 'server-scripts/dynamic-list.js';

const TWICE = words('A value stands twice in the list.', 'Une valeur figure deux fois dans la liste.');
const ADD = words('Add a value', 'Ajouter une valeur');
const REMOVE = words('Remove this value', 'Retirer cette valeur');

/** A field of several values. It sends them as "<name>[]", and joined by commas as "_CF_<name>". */
export function multiString(call: Call, name: string, caption: string, values: string[] = []) {
  const row = (value = '') =>
    html`<div class="classic-search">
      <input type="text" class="form-control" name="${name}[]" value="${value}" aria-label="${caption}" />
      ${iconButton('icon-close', call.say(REMOVE))}
    </div>`;
  // The handlers sit on the fieldset, where events from all rows arrive, so rows added later work
  // without handlers of their own. Inputs inside the template are not sent with the form.
  return html`<fieldset
    class="classic-field"
    oninput="HT_DynamicList.join(this)"
    onclick="HT_DynamicList.remove(event)"
    onkeydown="HT_DynamicList.goOn(event)"
  >
    <legend>${caption}</legend>
    <input type="hidden" name="_CF_${name}" value="${values.join(',')}" />
    <div class="ht_dynlist" data-name="${name}" data-twice="${call.say(TWICE)}">
      <template>${row()}</template>${values.map((value) => row(value))}
    </div>
    <div>
      ${button({ label: call.say(ADD), icon: 'plus', onclick: 'HT_DynamicList.add(this.parentElement)' })}
    </div>
  </fieldset>`;
}
