/*
 * Builds the form in which a contact widget is filled in. One table of parts feeds the schema,
 * which merges their fields into one flat object behind the name field, and the fieldsets, which
 * list the same keys part by part under a translated legend. A field added to a part therefore
 * turns up in both.
 */
import '@/ui/form/editors/list.editor';
import { t } from '@/lib/i18n';
import type { Schema, Validator } from '@/ui/form/schema';
import WidgetConfigView, { NAME_FIELD } from '@/corvex/components/widget/widget-config.view';

const field = (name: string) => `korvane:widget.contactInformationWidget.${name}`;
const text = (name: string) => ({ [name]: { title: field(name) } });
const list = (name: string, validators: Validator[] = []): Schema => ({
  [name]: { type: 'List', title: field(name), emptyAddLabel: true, validators },
});
/** What is wrong would become a link that leads nowhere. */
const sites = (name: string) => list(name, ['url']);

/** The parts of the form. */
const PARTS: [legend: string, fields: Schema][] = [
  [
    'address',
    { ...text('address1'), ...text('address2'), ...text('city'), ...text('postalCode'), ...text('country') },
  ],
  ['phones', list('phones')],
  ['web', { ...list('emails', ['email']), ...sites('websites') }],
  [
    'social',
    { ...sites('facebookUrls'), ...sites('twitterUrls'), ...sites('linkedinUrls'), ...sites('viadeoUrls') },
  ],
];

export default class ContactInformationWidgetConfigView extends WidgetConfigView {
  className() {
    return 'contact-widget-config';
  }

  schema(): Schema {
    // The empty object is the target of the merge, so the shared NAME_FIELD stays as it is; of two
    // equal keys the later one would win.
    return Object.assign({}, NAME_FIELD, ...PARTS.map(([, fields]) => fields)) as Schema;
  }

  fieldsets() {
    return [
      { fields: Object.keys(NAME_FIELD) },
      ...PARTS.map(([legend, fields]) => ({
        legend: t(`main:widget-content.contact.${legend}`),
        fields: Object.keys(fields),
      })),
    ];
  }
}
