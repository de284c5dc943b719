import { LAYOUT_FIELDS } from '@/corvex/state-modules/newsletters-admin';
import { t } from '@/lib/i18n';
import type { ViewClass } from '@/lib/mvc';
import type { FormContext } from '@/ui/form/context';
import { inPresentation, type NewsletterMode } from '../modes';
import type { MenuEntry } from './menu-entry';

/** A part of the page: the fields that it edits, and the view that does it unless a component does. */
export interface Entry extends MenuEntry {
  fields: string[];
  view?: ViewClass;
}

interface Situation {
  mode?: NewsletterMode;
  context?: FormContext;
  hasBasket: boolean;
  /** The template is of the format that knows layouts. */
  hasLayouts: boolean;
}

/** The parts that a newsletter has. Those that the wizard has too are named as its steps. */
export function entriesOf({ hasLayouts }: Situation): Entry[] {
  const entries: Omit<Entry, 'label'>[] = [
    { name: 'presentation', icon: 'template', fields: ['presentation.template_source'] },
    { name: 'layout', icon: 'layout', fields: Object.values(LAYOUT_FIELDS), disabled: !hasLayouts },
    { name: 'theme', icon: 'palette', fields: inPresentation(['skin_source', 'skin_font']) },
  ];
  return entries
    .filter(({ visible }) => visible !== false)
    .map((entry) => ({ ...entry, label: t(`korvane:newsletter-wizard.admin.entries.${entry.name}`) }));
}
