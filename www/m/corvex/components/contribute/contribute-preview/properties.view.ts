/*
 * Collects what goes along with a contribution: sections, status, hashtags and attachments. The
 * helpers from "choices" decide which of these are asked for; the template draws a place for each,
 * and the render step fills those same places with a form, hashtag lists and an attachment list,
 * so both steps have to rely on the same helpers. Changes in the form or in a hashtag list are
 * passed on as one "change" event. The reading methods go back to these child views rather than to
 * the model, so they need a rendered view.
 */
import AttachmentsListView from '@/corvex/components/attachment/attachment-list/attachment-list.view';
import HashtagListView from '@/corvex/components/autocomplete-list/views/tag/hashtag-list.view';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import '@/corvex/stores/hashtag-group.store';
import '@/corvex/stores/hashtag.store';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Chosen } from '@/ui/form/chosen-chips';
import Form, { type Schema, type Values } from '@/ui/form/form.view';
import { View } from '@/lib/mvc';
import type { ContributionContext } from '@/corvex/components/contribute/contribution';
import { sectionField } from '@/corvex/components/contribute-settings/section-field';
import { choosesHashtags, choosesSections, choosesStatus, specificHashtags } from './choices';

const SECTIONS = 'main:contribute.preview.form.label.rubrique';

const drawRow = (label: string, place: string, isRequired = false) =>
  html`<div class="form-group ${isRequired && 'required'}" role="group" aria-label="${label}">
    <span class="control-label">${label}</span>
    <div class="${place}"></div>
  </div>`;

/** Where a contribution goes and what comes with it. Triggers "change". */
export default class PropertiesView extends View<{ context: ContributionContext }, CapitalizedDocument> {
  declare form: Form;
  declare private files: AttachmentsListView;
  /** The ordinary list under "", the others under their keys. */
  declare private hashtagLists: Map<string, HashtagListView>;

  className() {
    return 'contribute-properties';
  }

  regions() {
    return { form: '.js-form', attachments: '.js-attachments' };
  }

  template() {
    // Called once for the required groups and once for the others, so that required ones stand
    // first. Boolean() turns a missing "required" into false; without it such a group would match
    // neither call and would have no place on the page.
    const specific = (wanted: boolean) =>
      specificHashtags()
        .filter(([, { required }]) => Boolean(required) === wanted)
        .map(([key, { name }]) => drawRow(name, `js-hashtag-${key}`, wanted));
    // The bare class "js-hashtag-" is no slip: the ordinary list has the key "", and showHashtags
    // builds its selector from that key.
    return html`<div class="js-form"></div>
      ${specific(true)}
      ${choosesHashtags() && drawRow(t('main:contribute.preview.form.label.hashtags'), 'js-hashtag-')}
      ${specific(false)} ${drawRow(t('main:contribute.preview.form.label.attachments'), 'js-attachments')}`;
  }

  onRender() {
    const { model } = this;
    // Only the sections are taken from the model here; the status gets its start from the
    // defaultValue in the schema.
    this.form = new Form({ schema: this.schema(), data: { rubriques: model.get('rubriques') } });
    this.listenTo(this.form, 'change', () => this.trigger('change'));
    this.showChildView('form', this.form);

    // A fresh map for each render, so that getData doesn't count lists that an earlier render put
    // there.
    this.hashtagLists = new Map();
    if (choosesHashtags())
      this.showHashtags('', { hashtags: model.get('hashtags'), inContributePreview: true });
    for (const [key, { dialogTitle, multiple, required }] of specificHashtags()) {
      this.showHashtags(key, { dialogTitle, multiple, required, specificHashtagKey: key });
    }

    this.files = new AttachmentsListView({
      collection: model.get('attachments'),
      excludeMainAttachment: true,
    });
    this.showChildView('attachments', this.files);
  }

  /** The labels of what is required and still empty. */
  getMissing(): string[] {
    // The lookup can't miss after a render, because onRender makes a list for each key that
    // specificHashtags() gives.
    const hashtags = specificHashtags()
      .filter(([key, { required }]) => required && this.hashtagLists.get(key)!.export().length === 0)
      .map(([, { name }]) => name);
    // Sections that aren't asked for are undefined, and undefined === 0 is false, so only an empty
    // choice is reported. With [] chosen and an empty required group named "Topic", the answer is
    // the section label followed by "Topic".
    return this.sections()?.length === 0 ? [t(SECTIONS), ...hashtags] : hashtags;
  }

  /** Says at the fields what is wrong, a file that is still on its way too. */
  validate(): boolean {
    // The form's validate() gives something truthy when there are errors, hence the negation. The
    // files are checked only once the form has none.
    return !this.form.validate() && this.files.validate();
  }

  /** What was asked, as the platform takes it. */
  getData(): Values {
    const [sections, status] = [this.sections(), this.form.getValue('status')];
    // Ids are compared as strings, so a hashtag picked in two lists is sent once: [3, 5] and ["5"]
    // end as ids "3" and "5".
    const hashtags = new Set([...this.hashtagLists.values()].flatMap((list) => list.export().map(String)));
    // A key is left out when its question wasn't asked, which differs from an empty answer:
    // sections [] still give rubriques: [], and lists without a choice still give hashtags: [].
    return {
      ...(sections && { rubriques: sections.map(({ id }) => ({ id })) }),
      ...(Boolean(status) && { status }),
      ...(this.hashtagLists.size > 0 && { hashtags: [...hashtags].map((id) => ({ id })) }),
    };
  }

  private sections(): Chosen[] | undefined {
    return this.form.getValue('rubriques') as Chosen[] | undefined;
  }

  private schema(): Schema {
    const { context } = this.options;
    const schema: Schema = {};
    if (choosesSections(context)) {
      const field = sectionField('main:sections.classification');
      // The spread comes first so that the title, the multiple choice and the validator set here
      // win over those of the shared field.
      schema.rubriques = { ...field, title: SECTIONS, multiple: true, validators: ['required'] };
    }
    if (choosesStatus(context)) {
      const statuses = getConfig('contribute.status.options', []);
      schema.status = {
        type: 'Select',
        title: 'main:contribute.preview.form.label.status',
        options: statuses.map((value) => ({ value, label: t(`diff:diff_${value}`) })),
        defaultValue: getConfig('contribute.status.default_value'),
      };
    }
    return schema;
  }

  private showHashtags(key: string, options: HashtagListView['options']): void {
    // The fixed options come after the spread, so a caller can't make the list read-only or bring
    // the icon back.
    const list = new HashtagListView({ ...options, readonly: false, showIcon: false });
    this.hashtagLists.set(key, list);
    this.listenTo(list, 'change', () => this.trigger('change'));
    // The region is added here because the keys are known only at run time and regions() can't
    // name them. CSS.escape keeps a key such as "a.b" one class name; unescaped, the selector
    // would look for two classes.
    this.addRegion(`hashtag-${key}`, `.${CSS.escape(`js-hashtag-${key}`)}`).show(list);
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'contribute.status.options': string[];
    'contribute.status.default_value': string;
  }
}
