import { t } from '@/lib/i18n';
import { ROOT } from '@/fenwold/korvane/components/rules/rule-filters';

/** The settings of the fields in which a rule's sections, and those of its actions, are chosen. */
export const sectionPicker = () => ({
  storeKey: 'rubrique' as const,
  storeOptions: { parentId: 0 },
  condensed: true,
  multiple: true,
  allow_multiple: 1,
  withSelected: true,
  count: 0,
  check: 0,
  allow_read_only: 1,
  allow_create: 0,
  allow_root: 0,
  selector: 1,
  i18nTitle: 'main:form.classification',
  root: { id: ROOT, name: t('main:form.classification'), hasChildren: true },
});
