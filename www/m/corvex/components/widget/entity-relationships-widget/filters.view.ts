/*
 * Offers the display settings to the reader and reports each change as a complete set of filters.
 * The form starts with the chosen filters, and the button returns to the configured ones. Nothing
 * is stored here; whoever listens to "change" keeps the result.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import Form from '@/ui/form/form.view';
import type { Filters } from './relationships';
import { displayFields } from './settings';

/** What the reader wants to see of an entity's surroundings. Triggers "change" with it. */
export default class RelationshipsFiltersView extends View<{ configured: Filters; chosen: Filters }> {
  className() {
    return 'relationships-widget__filters';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { form: '.js-filters' };
  }

  template() {
    const reset = t('korvane:widget.entityRelationshipsWidget.resetFilters');
    return html`<div class="js-filters"></div>
      <button
        zelk-btn
        flat
        round
        icon="undo-1"
        aria-label="${reset}"
        tooltip="${reset}"
        on-click="onResetFilters"
      ></button>`;
  }

  onRender() {
    const form = new Form({ schema: displayFields(), data: { ...this.options.chosen } });
    this.listenTo(form, 'change', () => {
      const { displayMode, depth, entityTypes } = form.getValue();
      // A select may return its value as text, hence the conversion of the depth. With no type
      // ticked the list stays empty, which differs from the configuration, where it means all
      // types.
      this.trigger('change', { displayMode, depth: Number(depth), entityTypes: entityTypes ?? [] });
    });
    this.showChildView('form', form);
  }

  onResetFilters(): void {
    const { configured } = this.options;
    // The form is set first, then the configured filters are reported explicitly.
    (this.getChildView('form') as Form).setValue({ ...configured });
    this.trigger('change', configured);
  }
}
