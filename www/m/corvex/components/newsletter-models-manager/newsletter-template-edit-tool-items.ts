/*
 * Holds the template being edited, the section chosen in it and the tools that the server offers,
 * and derives the menus from these. The fixed sections of `createMenuSections` supply labels and
 * controls, while the offered tools decide which of them appear. Those tools are replaced as a
 * whole, never merged.
 */
import { defineStore } from 'pinia';
import { computed, ref, shallowRef } from 'vue';
import { t } from '@/lib/i18n';
import { createMenuSections, type FieldSchema } from './edit-menu';
import type { NewsletterModel } from '@/corvex/helpers/newsletter-model';
import type { AvailableTools } from '@/corvex/components/newsletter-model-selector/newsletter-templates-requests';

/** Which sections of a template can be styled, and with which tools. */
export const useNewsletterTemplateEditToolItems = defineStore('newsletter-template-edit-tool-items', () => {
  const editMenuSections = createMenuSections();
  const editMenuTypesOptions = Object.entries(editMenuSections).map(([value, { label }]) => ({
    value,
    label,
  }));
  const currentNewsletterModel = shallowRef<NewsletterModel>();
  /** Empty for the whole newsletter. */
  const currentSectionKey = ref('');
  const availableTools = shallowRef<AvailableTools>({});

  // Sections follow the order of the answer, fields that of the menu. With `{ title: { types:
  // ['bold', 'fontSize'] }, body: null }`, `title` gets the font size before bold, and `body` is
  // left out, as are keys that the menu doesn't know.
  const filteredEditMenuSections = computed(() => {
    const sections: Record<string, { fields: FieldSchema[] }> = {};
    for (const [key, tools] of Object.entries(availableTools.value)) {
      const types = tools?.types ?? [];
      const fields = editMenuSections[key]?.fields.filter(({ name }) => types.includes(name));
      if (fields && types.length > 0) sections[key] = { fields };
    }
    return sections;
  });

  return {
    editMenuTypesOptions,
    currentNewsletterModel,
    currentSectionKey,
    availableTools,
    filteredEditMenuSections,
    showToolbar: computed(() => currentNewsletterModel.value !== undefined),
    availableToolOptions: computed(() =>
      editMenuTypesOptions.filter(({ value }) => availableTools.value[value]),
    ),
    initCurrent(model?: NewsletterModel) {
      currentNewsletterModel.value = model;
      // Another template begins with the whole newsletter, not with the section chosen in the last
      // one.
      currentSectionKey.value = '';
    },
    setCurrentSectionKey(key: string) {
      currentSectionKey.value = key;
    },
    setAvailableTools(value?: AvailableTools) {
      // An answer without tools empties the menu instead of leaving the one before it.
      availableTools.value = value ?? {};
    },
    getMenuSectionLabel: (key: string) =>
      key ? editMenuSections[key]?.label : t('korvane:newsletter-wizard.newsletter-preview-label'),
    getFieldSchema: (sectionKey: string, fieldKey: string) =>
      editMenuSections[sectionKey]?.fields.find(({ name }) => name === fieldKey),
    getFieldSectionsKeys: () => Object.keys(editMenuSections),
    // An unknown section gives an empty list here, so callers can loop over it, while the lookups
    // of a label or schema give undefined.
    getFieldsKeys: (sectionKey: string) => editMenuSections[sectionKey]?.fields.map(({ name }) => name) ?? [],
  };
});
