/*
 * Builds the form for a template's name and source and saves it as a new template or as changes to
 * an existing one. For a new one, takeSource fetches the source of the template chosen in
 * createFromTemplate, at first the newsletter's own, and remembers that template as the origin.
 * The draft and the saved data then draw on the origin. The untouched values serve as the baseline
 * that tells whether the user has written anything.
 */
import type NewsletterTemplate from '@/corvex/models/newsletter-template.model';
import type { StoreRequest } from '@/corvex/stores/store-request';
import { isRecord, restUrl, type Id } from '@/lib/mvc';
import { ask } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import { mayReplaceSource } from '@/corvex/components/newsletter-wizard/may-drop';
import { mayReplace } from '@/ui/core/may-replace';
import Form, { type Schema } from '@/ui/form/form.view';
import DesignEditView from './design-edit.view';
import { nameOf, TEMPLATE } from './designs';
import SourceEditor from './source.editor';

/** Edits the source of a template; a new one starts from another. */
export default class TemplateEditView extends DesignEditView<NewsletterTemplate> {
  /** What a new one takes its layout from. */
  declare private origin?: NewsletterTemplate;

  onRender() {
    const { model, options } = this;
    const schema: Schema = {
      name: {
        title: 'korvane:newsletter-wizard.template-item-title',
        validators: [(value) => this.checkName(value)],
      },
      createFromTemplate: {
        type: 'Select',
        title: 'korvane:newsletter-wizard.template-start-from',
        options: options.templates.map((template) => ({ value: template.id!, label: nameOf(template) })),
      },
      sourceCode: {
        type: SourceEditor,
        title: 'korvane:newsletter-wizard.template-source',
        validators: ['required'],
      },
    };
    const form = new Form({ schema, model, data: { createFromTemplate: options.newsletter.get(TEMPLATE) } });
    this.listenTo(form, 'createFromTemplate:change', this.takeSource);
    this.showForm(form);
    form.toggleField('createFromTemplate', model.isNew());
    // Has to follow showForm, as takeSource works on this.form. An existing template keeps its own
    // source.
    if (model.isNew()) this.takeSource();
  }

  onAttach() {
    this.form!.focus();
  }

  protected kind() {
    return 'template' as const;
  }

  protected others() {
    return this.options.templates.models;
  }

  /**
   * A new template has no id yet, so the draft goes under the id of its origin, with the source as
   * it stands in the form.
   */
  protected draft(form: Form) {
    return { id: (this.origin ?? this.model).id, sourceCode: form.getValue('sourceCode') };
  }

  protected async save(form: Form, request: StoreRequest<NewsletterTemplate>) {
    const { model, origin, options } = this;
    const data = { name: form.getValue('name'), sourceCode: form.getValue('sourceCode') };
    if (!model.isNew()) {
      // Only what was changed is sent. If mayReplace, which can read the server's present state,
      // says no, nothing is sent and the result is undefined.
      const changes = form.getChanges();
      const read = () => ask(restUrl(model.path(), { with_source_code: true }));
      if (!(await mayReplace(this.untouched, changes, read))) return undefined;
      return mainChannel.request('store:newsletter-template:update', { ...request, model, data: changes });
    }
    // A new template also inherits what the form doesn't show. A copy of a copy points to the
    // first ancestor: if origin 12 was created from 3, created_from is 3; if 12 has no ancestor,
    // it is 12.
    const { layout, inlineChanges, skin, created_from: ancestor } = origin?.toJSON() ?? {};
    return mainChannel.request('store:newsletter-template:create', {
      ...request,
      model,
      collection: options.templates,
      data: {
        ...data,
        ...(isRecord(layout) && { layout }),
        inlineChanges,
        skin,
        created_from: ancestor || origin?.id,
      },
    });
  }

  private takeSource(): void {
    const form = this.form!;
    const id = form.getValue('createFromTemplate') as Id;
    // Choosing 4 and then 7 sends two requests; the answer for 4 is dropped, whichever comes
    // first.
    const isWanted = () => !this.isDestroyed() && id === form.getValue('createFromTemplate');
    // The code in the form is still that of the former one.
    const stay = () => this.origin && form.setValue({ createFromTemplate: this.origin.id });
    void mainChannel.request('store:newsletter-template:getItem', {
      id,
      withSourceCode: true,
      context: this,
      success: async (template) => {
        if (!isWanted()) return;
        // Compares with the source last taken over, not with an empty field, so switching
        // templates without typing asks nothing. Null and undefined count as empty.
        const isWritten = (form.getValue('sourceCode') ?? '') !== (this.untouched.sourceCode ?? '');
        if (isWritten && !(await mayReplaceSource(nameOf(template)))) {
          // If the user typed before the first source arrived and wants to keep that text, there
          // is no former origin to go back to. The template just loaded becomes the origin,
          // without its source.
          this.origin ??= template;
          stay();
          return;
        }
        // The user may have chosen another template, or left, while the question was open.
        if (!isWanted()) return;
        this.origin = template;
        form.setValue({ sourceCode: template.get('sourceCode') });
        // The source just taken becomes the new baseline. Without this, the next switch would take
        // it for the user's own writing.
        Object.assign(this.untouched, { createFromTemplate: id, sourceCode: form.getValue('sourceCode') });
        this.showDraft();
      },
      // After a failure the choice goes back to the origin, so that it matches the source in the
      // form.
      error: () => isWanted() && stay(),
    });
  }
}
