/*
 * Builds the form schema for a page's contribution settings and shows or hides its fields to fit
 * the values chosen. The first display and the switch's click action both go through
 * toggleContributeFields, so one rule decides what is seen, while a click on the section choice
 * touches the section tree alone. A choice of 1 means the platform's default and 0 means one's
 * own, for the section as for the status. Everything acts on the form through getValue and
 * toggleField, and the page model is written to only when the schema is made.
 */
import SwitchButtonView from '@/corvex/components/switch-button/switch-button.view';
import { arePagesOpenToContributions } from '@/corvex/helpers/helpers-contribute';
import { getConfig } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import type { AnyModel } from '@/lib/mvc';
import type { FormHost } from '@/ui/form/editor';
import '@/ui/form/editors/view-wrapper.editor';
import type { Schema, Values } from '@/ui/form/schema';
import { sectionField } from './section-field';

/* The fields in which a page's owner says whether readers may contribute to it, and where that goes. */

type SettingsForm = Pick<FormHost, 'getValue' | 'toggleField'>;

export const CONTRIBUTION_FIELDS = [
  'contributeAllow',
  'contributeUseDefaultRubrique',
  'contributeRubrique',
  'contributeUseDefaultStatus',
];

function defaultSectionName(): string {
  // Two values are words instead of ids and get a text of their own. For an id the configured name
  // is shown, and without a name the id itself: section 7 with no name gives "7".
  const section = getConfig('contribute.default_section');
  if (section === 'select') return t('main:contribute.embedded.form.userChoice');
  if (section === 'auto') return t('main:contribute.embedded.form.firstWritable');
  return String(getConfig('contribute.default_section_name') || section || '');
}

function defaultStatusName(): string {
  const status = getConfig('contribute.status', {});
  // The configured status counts only while the setting is enabled. With enabled true and
  // default_value "x" the key is diff:diff_x; if either is missing it is diff:diff_prepa.
  return t(`diff:diff_${(status.enabled && status.default_value) || 'prepa'}`);
}

function needsSection(section: unknown, { contributeAllow, contributeUseDefaultRubrique }: Values) {
  // Undefined means that the field is valid. The choice may be 1 or "1", hence the conversion; an
  // unset one becomes NaN, so it doesn't pass as the default and a section is asked for.
  if (!contributeAllow || Number(contributeUseDefaultRubrique) === 1 || section) return undefined;
  return { type: 'required', message: 'main:contribute.embedded.form.sectionRequired' };
}

export function getFormContributeSchema(
  dashboard: AnyModel | undefined,
  form: SettingsForm,
): Schema | undefined {
  if (!dashboard) return undefined;
  // Only a model that lacks the attribute is given false, so a choice already stored is kept.
  if (!dashboard.has('contributeAllow')) dashboard.set({ contributeAllow: false });
  return {
    contributeAllow: {
      type: 'ViewWrapper',
      childView: SwitchButtonView,
      title: 'main:contribute.embedded.form.allowContribution',
      fieldClass: 'items-center',
      contentClass: 'toggle-switch',
      clickAction: (isAllowed: boolean) => toggleContributeFields(isAllowed, form),
    },
    contributeUseDefaultRubrique: {
      type: 'ButtonSelect',
      title: 'main:contribute.embedded.form.sectionTitle',
      defaultValue: 1,
      options: [
        {
          value: 1,
          label: t('main:contribute.embedded.form.sectionDefault', { rubName: defaultSectionName() }),
        },
        { value: 0, label: t('main:contribute.embedded.form.sectionChoose') },
      ],
      clickAction: (choice) => toggleTreeviewField(choice, form),
    },
    contributeRubrique: {
      ...sectionField('main:form.classification'),
      title: 'main:contribute.embedded.form.sectionHint',
      multiple: false,
      validators: [needsSection],
    },
    contributeUseDefaultStatus: {
      type: 'ButtonSelect',
      title: 'main:contribute.embedded.form.statusTitle',
      defaultValue: 1,
      options: [
        {
          value: 1,
          label: t('main:contribute.embedded.form.statusDefault', { status: defaultStatusName() }),
        },
        { value: 0, label: t('main:contribute.embedded.form.statusProp') },
      ],
    },
  };
}

/** Shows the fields that the page's settings call for. */
export function initContributeForm(form: SettingsForm, dashboard?: AnyModel): void {
  const isOffered = arePagesOpenToContributions();
  form.toggleField('contributeAllow', isOffered);
  // Where the platform isn't open to contributions, the dependent fields stay hidden whatever the
  // page has stored. Without a page model, the platform's answer decides alone.
  toggleContributeFields(isOffered && (!dashboard || Boolean(dashboard.get('contributeAllow'))), form);
}

export function isTreeviewShown(useDefaultRubrique: unknown): boolean {
  // Parsing as text keeps an unset choice apart from 0: null and an empty text give NaN here,
  // whereas Number would turn them into 0 and show the tree.
  return Number.parseInt(String(useDefaultRubrique), 10) === 0;
}

export function toggleTreeviewField(useDefaultRubrique: unknown, form?: SettingsForm): void {
  form?.toggleField('contributeRubrique', isTreeviewShown(useDefaultRubrique));
}

export function toggleContributeFields(allowContribution: boolean, form?: SettingsForm): void {
  if (!form) return;
  // Allowing contributions again mustn't bring the tree back by itself: with a choice of 1 the two
  // choice fields appear and the tree stays hidden.
  const choosesSection = isTreeviewShown(form.getValue('contributeUseDefaultRubrique'));
  form.toggleField('contributeUseDefaultRubrique', allowContribution);
  form.toggleField('contributeRubrique', allowContribution && choosesSection);
  form.toggleField('contributeUseDefaultStatus', allowContribution);
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** A section's id; "select" leaves the choice to the user, "auto" takes the first that he may write in. */
    'contribute.default_section': string | number;
    'contribute.default_section_name': string;
    'contribute.status': { enabled?: boolean; default_value?: string };
  }
}
