/*
 * Draws a native select with one option for each entry in its options: the key becomes the value,
 * and the label is a translation key, resolved here.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import MDCSelect from '@/ui/mdc-select/mdc-select.view';

interface FilterSelectOptions {
  selectOptions: readonly { key: string; label: string }[];
}

/** Which topics the sidebar lists. */
export default class SectionListFilterSelectView extends MDCSelect<FilterSelectOptions> {
  template() {
    return html`<select class="mdc-select__native-control" aria-label="${t('harrowby:sidebar.filter')}">
      ${this.options.selectOptions.map(({ key, label }) => html`<option value="${key}">${t(label)}</option>`)}
    </select>`;
  }
}
