/*
 * Offers the syntheses that do not hold a document yet, and lets the user pick one or begin a new
 * one. The list is filtered while rendering, and the choice is kept nowhere but in the select
 * element, from which it is read back. Nothing here adds the document itself.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { docToolbarChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import type Dialog from '@/ui/Dialog/Dialog.view';
import type { OfferedSynthesis } from '@/corvex/components/document-viewer-generic/syntheses';

interface AddSynthesisOptions {
  f_doc: Id;
  /** The sections of the document, joined by commas. */
  id_rubrique?: string;
  title_article?: string;
  synthese: readonly OfferedSynthesis[];
  /** Those that hold the document already. */
  excludeMySynthesis?: readonly Id[];
  /** Begins a new one. */
  create?(): boolean;
}

/** More than these have to be scrolled. */
const MOST_ROWS = 8;

/** Offers the syntheses to which a document can be added. */
export default class AddSynthesisView extends View<AddSynthesisOptions> {
  declare parentDialog?: Dialog;

  className() {
    return 'add-synthesis';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    const { create, excludeMySynthesis = [], synthese } = this.options;
    // Ids may be numbers or strings, so both sides are compared as strings: 12 in the exclusions
    // also removes "12".
    const known = new Set(excludeMySynthesis.map(String));
    const offered = synthese.filter(({ id }) => !known.has(String(id)));
    // The select shows one row more than it has entries, up to nine: 3 offered give size 4, 20
    // give size 9. The first entry is preselected.
    return html`<p>${t('main:synthesis.attach_title')}</p>
      <h3>${t('main:synthesis.attach_synthesis')}</h3>
      ${
        offered.length > 0
          ? html`<select
              class="form-control"
              size="${Math.min(offered.length, MOST_ROWS) + 1}"
              aria-label="${t('main:synthesis.attach_synthesis')}"
            >
              ${offered.map(
                ({ id, title }, index) =>
                  html`<option value="${String(id)}" ${index === 0 && html`selected`}>${title}</option>`,
              )}
            </select>`
          : html`<p class="text-muted">${t('main:synthesis.no_synthesis')}</p>`
      }
      ${
        create &&
        html`<button mdc-button on-click="create">
          <i class="icon-plus"></i> ${t('main:synthesis.create')}
        </button>`
      }`;
  }

  getSelected(): string | undefined {
    // Without an offered synthesis there is no select, and the result is undefined.
    return this.el.querySelector('select')?.value || undefined;
  }

  create(): void {
    // The dialog stays open unless the callback returns true.
    if (this.options.create?.()) this.parentDialog?.close();
  }

  /** Takes sections that were ticked, by their ids. */
  onRubriqueValidate(ids: Record<Id, unknown>): void {
    // Only the keys count: ids 4 and 9 become "4,9", whatever their values.
    docToolbarChannel.trigger('synthesis:update_sections', { rubriques: Object.keys(ids).join(',') });
  }
}
