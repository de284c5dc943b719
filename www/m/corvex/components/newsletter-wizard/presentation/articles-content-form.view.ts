/*
 * Arranges presentation fields in three groups and adapts the schema that the base class reads
 * from the wizard's context. The field for custom variables depends on the chosen template: after
 * a render it is hidden, the template's source is requested, and the names found there decide
 * whether it returns and what it offers.
 */
import { DISPLAY_FIELDS, inPresentation, languageFields } from '@/corvex/helpers/newsletter-modes';
import '@/corvex/stores/newsletter-template.store';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { Fieldset, Schema } from '@/ui/form/form.view';
import PresentationForm from '@/corvex/components/newsletter-wizard/presentation-form.view';
import VariablesEditor from './variables.editor';

const VARIABLES = 'presentation.custom_variables';
const LINKS = inPresentation(['use_only_extern_url', 'editMode_for_links']);
/**
 * A function, so that the language fields are asked for at each call and not once when the module
 * loads.
 */
const textFields = () => [
  ...inPresentation(['mode', 'nb_car_art', 'orderby', 'order_direction', 'exportMode']),
  ...languageFields(),
  'presentation.recommendation_message',
  VARIABLES,
];

export const articlesContentFields = (): string[] => [...textFields(), ...DISPLAY_FIELDS, ...LINKS];

/** What a newsletter shows of each article, in which order, and where its links lead. */
export default class ArticlesContentForm extends PresentationForm {
  className() {
    return 'newsletter-content-form';
  }

  fieldNames() {
    return articlesContentFields();
  }

  fieldsets(): Fieldset[] {
    // The first group skips names that the form has no field for; the other two are taken as they
    // are.
    return [
      { fields: textFields().filter((name) => name in this.fields) },
      { legend: 'korvane:newsletter-wizard.content-shown', fields: DISPLAY_FIELDS },
      { legend: 'korvane:newsletter-wizard.content-links', fields: LINKS },
    ];
  }

  schema(): Schema {
    const schema = super.schema();
    const message = 'korvane:newsletter-wizard.content-length-error';
    // A field that the context doesn't describe is missing from the schema; the empty object then
    // takes the change instead of an error being thrown.
    Object.assign(schema['presentation.nb_car_art'] ?? {}, {
      validators: [{ type: 'range', min: 0, message }],
    });
    Object.assign(schema[VARIABLES] ?? {}, { type: VariablesEditor });
    return schema;
  }

  onRender() {
    this.extractCustomVariablesFromTemplate();
  }

  /** Offers a field for each variable that the chosen template's source names. */
  extractCustomVariablesFromTemplate(): void {
    const editor = this.getEditor(VARIABLES);
    const chosen = () => this.model.get('presentation.template_source') as Id | undefined;
    const id = chosen();
    // Hidden before anything else, so it stays hidden while the source loads, without a template
    // and after a failed request.
    this.toggleField(VARIABLES, false);
    if (!id || !(editor instanceof VariablesEditor)) return;
    void mainChannel.request('store:newsletter-template:getItem', {
      id,
      withSourceCode: true,
      context: this,
      success: (template) => {
        // The user may have chosen another template while the request ran; the late answer for the
        // former one is dropped.
        if (id !== chosen()) return;
        // A source with custom_variables.color twice and custom_variables.logo once gives color
        // and logo. A name ends at the first character that isn't a letter, digit or underscore.
        const found = (template.get('sourceCode') ?? '').matchAll(/custom_variables\.(\w+)/g);
        const names = [...new Set([...found].map(([, name]) => name!))];
        editor.setNames(names);
        this.toggleField(VARIABLES, names.length > 0);
      },
    });
  }
}
