import '@/ui/form/editors/list.editor';
import type { Schema } from '@/ui/form/form.view';
import WidgetConfigView, { NAME_FIELD } from '../widget-config.view';

const field = (name: string) => `korvane:widget.contactInformationWidget.${name}`;
const text = (name: string) => ({ [name]: { title: field(name) } });
const list = (name: string): Schema => ({
  [name]: { type: 'List', title: field(name), emptyAddLabel: true },
});

/** The parts of the form; their headings are the same in every language. */
const PARTS: [legend: string, fields: Schema][] = [
  [
    'Adresse',
    { ...text('address1'), ...text('address2'), ...text('city'), ...text('postalCode'), ...text('country') },
  ],
  ['Phone numbers', list('phones')],
  ['Emails & websites', { ...list('emails'), ...list('websites') }],
  [
    'Social medias',
    { ...list('facebookUrls'), ...list('twitterUrls'), ...list('linkedinUrls'), ...list('viadeoUrls') },
  ],
];

export default class ContactInformationWidgetConfigView extends WidgetConfigView {
  className() {
    return 'contact-widget-config';
  }

  schema(): Schema {
    return Object.assign({}, NAME_FIELD, ...PARTS.map(([, fields]) => fields)) as Schema;
  }

  fieldsets() {
    return [
      { fields: Object.keys(NAME_FIELD) },
      ...PARTS.map(([legend, fields]) => ({ legend, fields: Object.keys(fields) })),
    ];
  }
}
