import '@/corvex/components/treeview/treeview-select.editor';
import { t } from '@/lib/i18n';

/** What the fields share in which the section of contributions is chosen. */
export const sectionField = (rootName: string) =>
  ({
    type: 'TreeviewSelect',
    storeKey: 'rubrique',
    storeOptions: { parentId: 0 },
    root: { id: '0', name: t(rootName), hasChildren: true },
    allow_root: false,
    condensed: true,
    withSelected: true,
    count: 0,
  }) as const;
