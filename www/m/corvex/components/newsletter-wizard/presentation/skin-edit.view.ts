/*
 * Builds and saves the form for a skin's name and styles. The source of the newsletter's template
 * is fetched first and searched for the skin values it names; a field it does not name is shown
 * disabled. The form is built from the skin groups, one fieldset each, and the category buttons
 * hide and show these. On saving, a skin that exists already is merged with the server's present
 * configuration.
 */
import NewsletterSkin from '@/corvex/models/newsletter-skin.model';
import type { StoreRequest } from '@/corvex/stores/store-request';
import { t } from '@/lib/i18n';
import { restUrl, type Id } from '@/lib/mvc';
import { ask } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import Form, { type Schema, type Values } from '@/ui/form/form.view';
import { note } from '@/corvex/components/newsletter-wizard/pieces';
import DesignEditView from './design-edit.view';
import { nameOf, TEMPLATE } from './designs';
import { SKIN_CATEGORIES, SKIN_GROUPS, skinField, skinKey } from './skin-fields';

const CATEGORY = 'skin_elements_categories';
/** How a template's source names a value of the skin. */
const PLACEHOLDER = /skin_configuration\.[a-z_]+/g;
/**
 * With an empty key this gives the bare prefix, by which save recognises style fields.
 */
const formKey = (key: string) => `configuration.${key}`;

interface SkinEditOptions {
  /** The skin stays as it is: a copy of it is edited, and saved as a new one. */
  duplicate?: boolean;
}

/** Edits the colours, fonts and borders of a skin, as far as the newsletter's template uses them. */
export default class SkinEditView extends DesignEditView<NewsletterSkin, SkinEditOptions> {
  /** The keys of the fields that the template heeds. */
  declare private usedFields: string[];

  initialize() {
    const { model, options } = this;
    this.usedFields = [];
    if (!options.duplicate) return;
    const name = `${nameOf(model)} ${t('korvane:newsletter-wizard.skin-duplicated-label')}`;
    // The copy has no id, so save creates a skin instead of updating one. Its configuration is a
    // new object, and the original's stays untouched.
    this.model = new NewsletterSkin({ name, configuration: { ...model.get('configuration') } });
  }

  /**
   * The form has to wait for the source, because build fixes which fields are disabled. A template
   * without source, or one that names no skin value, leaves all style fields disabled.
   */
  onRender() {
    void mainChannel.request('store:newsletter-template:getItem', {
      id: this.options.newsletter.get(TEMPLATE) as Id,
      withSourceCode: true,
      context: this,
      success: (template) => {
        this.splitMatches(template.get('sourceCode')?.match(PLACEHOLDER) ?? []);
        this.build();
      },
      error: () => this.leave(),
    });
  }

  splitMatches(matches: readonly string[]): void {
    // "skin_configuration.header_color" is cut at the dot and becomes
    // "configuration.header_color". A value named twice is listed twice, which does not matter to
    // the lookup in build.
    this.usedFields.push(...matches.map((match) => formKey(match.split('.')[1]!)));
  }

  /** Shows the groups of the chosen category. */
  onCategoryChange(): void {
    const category = this.form!.getValue(CATEGORY) as string;
    // The first fieldset holds the name, the help switch and the category buttons, and always
    // shows. The rest match SKIN_GROUPS by index, so build must keep adding one fieldset per group
    // in that order.
    const [, ...groups] = this.el.querySelectorAll('fieldset');
    for (const [index, group] of groups.entries())
      group.hidden = !SKIN_GROUPS[index]!.part.startsWith(category);
  }

  protected kind() {
    return 'skin' as const;
  }

  protected others() {
    return this.options.skins.models;
  }

  protected hint() {
    return note(t('korvane:newsletter-wizard.skin-disabled-fields-hint'));
  }

  protected draft(form: Form) {
    return form.getValue();
  }

  protected async save(form: Form, request: StoreRequest<NewsletterSkin>) {
    const { model, options } = this;
    // A new skin needs all its values; an existing one sends only what was edited.
    const changes = model.isNew() ? form.getValue() : form.getChanges();
    const isStyled = Object.keys(changes).some((name) => name.startsWith(formKey('')));
    // The configuration goes as a whole, also what only other editors know, or others have changed meanwhile.
    const isShared = isStyled && !model.isNew();
    // If this request fails, saving goes on with the configuration that the model has.
    const present = isShared
      ? await ask<Partial<NewsletterSkin['attributes']>>(restUrl(model.path())).catch(() => undefined)
      : undefined;
    // The server's values win over the model's, so that a change made elsewhere is not undone by
    // an old copy.
    const configuration = { ...model.get('configuration'), ...present?.configuration };
    // After a mere renaming no configuration is sent, only the name.
    const data = { ...(isStyled && { configuration }), ...changes };
    const name = model.isNew() ? 'store:newsletter-skin:create' : 'store:newsletter-skin:update';
    return mainChannel.request(name, { ...request, data, model, collection: options.skins });
  }

  private build(): void {
    const stored = this.model.get('configuration') ?? {};
    const schema: Schema = {
      name: {
        title: 'korvane:newsletter-wizard.skin-item-title',
        validators: [(value) => this.checkName(value)],
      },
      display_help: { type: 'Checkbox', title: 'korvane:newsletter-wizard.skin-display-help' },
      [CATEGORY]: {
        type: 'ButtonSelect',
        title: 'korvane:newsletter-wizard.skin-categories',
        options: SKIN_CATEGORIES.map((value) => ({
          value,
          label: t(`korvane:newsletter-wizard.skin-category-${value}`),
        })),
      },
    };
    const data: Values = { name: this.model.get('name'), [CATEGORY]: 'header' };
    // The keys are read before the loop adds the style fields, so this fieldset gets just the
    // three fields above.
    const fieldsets = [{ fields: Object.keys(schema), legend: undefined as string | undefined }];
    for (const group of SKIN_GROUPS) {
      const fields = group.properties.map((property) => {
        const key = skinKey(group, property);
        schema[formKey(key)] = {
          ...skinField(group, property, stored[key]),
          editorAttrs: { disabled: !this.usedFields.includes(formKey(key)) },
          // How a template's source names it.
          help: `{skin_configuration.${key}}`,
        };
        // A style that the skin lacks stays undefined here, but still gets its field.
        data[formKey(key)] = stored[key];
        return formKey(key);
      });
      fieldsets.push({ fields, legend: group.heading });
    }
    const form = new Form({ schema, data, fieldsets, formClass: 'skin-form' });
    this.listenTo(form, `${CATEGORY}:change`, this.onCategoryChange);
    this.listenTo(form, 'display_help:change', () =>
      form.el.classList.toggle('skin-form--help', form.getValue('display_help') === true),
    );
    this.showForm(form);
    // Called by hand, since the preset "header" is no change by the user. It needs the fieldsets
    // in the page, hence after showForm.
    this.onCategoryChange();
  }
}
