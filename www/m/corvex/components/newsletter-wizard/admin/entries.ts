/*
 * Builds the menu of the newsletter's admin page from its mode, form context, basket and template
 * format. Each entry couples a menu item with the fields it edits, and `useForms` relies on that
 * to lead from a refused value to the part that holds it. Entries are listed in menu order, then
 * the invisible ones are dropped and the labels added.
 */
import { Consts } from '@/consts';
import {
  addressFields,
  forcedFrequency,
  GENERAL_FIELDS,
  inPresentation,
  presentationFields,
  scheduleFields,
  type NewsletterMode,
} from '@/corvex/helpers/newsletter-modes';
import { LAYOUT_FIELDS } from '@/corvex/state-modules/newsletters-admin';
import { t } from '@/lib/i18n';
import type { ViewClass } from '@/lib/mvc';
import type { FormContext } from '@/ui/form/context';
import AddressesView from '@/corvex/components/newsletter-wizard/addresses/addresses.view';
import ArticleListView from '@/corvex/components/newsletter-wizard/articles/article-list.view';
import MarginalsForm, {
  MARGINALS_FIELDS,
} from '@/corvex/components/newsletter-wizard/presentation/marginals-form.view';
import SchedulingView from '@/corvex/components/newsletter-wizard/scheduling/scheduling.view';
import GenericParamsView from '@/corvex/components/newsletter-wizard/views/generic-params.view';
import type { MenuEntry } from './menu-entry';

/** A part of the page: the fields that it edits, and the view that does it unless a component does. */
export interface Entry extends MenuEntry {
  /**
   * `showViolations` looks a refused path up here and takes the first entry that includes it, so
   * the order of entries decides for a field that stands in two. An empty list is never found that
   * way.
   */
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
export function entriesOf({ mode, context, hasBasket, hasLayouts }: Situation): Entry[] {
  // An instant mail has no general settings, and like a newsletter with a basket it gets the list
  // of articles in place of the schedule.
  const isInstant = mode === Consts.NEWSLETTER_MODE_INSTANT;
  const entries: Omit<Entry, 'label'>[] = [
    {
      name: 'genericParams',
      icon: 'settings',
      fields: GENERAL_FIELDS,
      view: GenericParamsView,
      visible: !isInstant,
    },
    {
      name: Consts.NEWSLETTER_STEP_SCHEDULE,
      icon: 'newspaper',
      ...(hasBasket || isInstant
        ? { fields: [], view: ArticleListView }
        : { fields: scheduleFields(), view: SchedulingView }),
      visible: !forcedFrequency(mode),
    },
    {
      name: 'presentation',
      icon: 'template',
      fields: ['presentation.template_source'],
      separatorBefore: true,
    },
    { name: 'layout', icon: 'layout', fields: Object.values(LAYOUT_FIELDS), disabled: !hasLayouts },
    { name: 'theme', icon: 'palette', fields: inPresentation(['skin_source', 'skin_font']) },
    { name: 'marginals', icon: 'heading', fields: MARGINALS_FIELDS, view: MarginalsForm },
    { name: 'display', icon: 'eye', fields: presentationFields(context) },
    {
      name: 'addresses',
      icon: 'users',
      fields: addressFields(mode),
      view: AddressesView,
      visible: mode !== Consts.NEWSLETTER_MODE_PDF_TEMPLATE,
      separatorBefore: true,
    },
  ];
  // Compares with false because most entries leave `visible` undefined and must stay. Disabled
  // entries stay as well. The label follows from the name: `theme` reads
  // `korvane:newsletter-wizard.admin.entries.theme`.
  return entries
    .filter(({ visible }) => visible !== false)
    .map((entry) => ({ ...entry, label: t(`korvane:newsletter-wizard.admin.entries.${entry.name}`) }));
}
