/*
 * Draws an alias as a tag chip on top of the general chip view, with the "value" of its model as
 * the text.
 */
import type KDBAlias from '@/corvex/models/kdb-alias.model';
import { html } from '@/lib/html';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import MDCChip from '@/ui/mdc-chips/mdc-chip.view';

/** Another name of something in the knowledge base. */
export default class AliasChip extends MDCChip<object, KDBAlias> {
  className() {
    return 'alias-chip zelk-chip--tag';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`<span class="mdc-chip__text">${this.model.get('value')}</span>`;
  }
}
