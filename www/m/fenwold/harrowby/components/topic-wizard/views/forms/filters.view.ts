/*
 * Offers the classification tree as a field in which several sections can be ticked. The editor's
 * module is imported for its effect alone, and the schema then asks for the editor by name.
 */
import '@/corvex/components/treeview/treeview-select.editor';
import WizardFormView from '@/corvex/components/wizard-generic/wizard-form.view';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Schema } from '@/ui/form/schema';

/** The sections that a topic is about. */
export default class TopicFiltersForm extends WizardFormView {
  updateSchema(schema: Schema): Schema {
    return {
      ...schema,
      rubriques: {
        type: 'TreeviewSelect',
        title: '',
        storeKey: 'rubrique',
        storeOptions: { parentId: 0 },
        condensed: false,
        count: 0,
        multiple: true,
        withSelected: true,
        chipListContainer: '#chipListContainer',
        i18nTitle: 'main:form.classification',
        root: { id: '0', name: t('main:sections.classification'), hasChildren: true },
      },
    };
  }

  template() {
    // The schema's chipListContainer points to this element by its id, so the two have to change
    // together.
    return html`${super.template()}
      <div id="chipListContainer"></div>`;
  }
}
