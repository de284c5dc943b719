/*
 * Lets a person choose, edit, preview and save newsletter templates. templateChoice renders the
 * select field and the buttons, which open the editor or the preview in the browser; the handlers
 * below answer with the editor's form, a rendered preview, the source or the id of a new template.
 * The id '0' stands for a template that doesn't exist yet.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { blankTemplate } from '../../data/newsletters';
import { templatePage } from '../../newsletters/page';
import { hiddenFields, selectField, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { keepOthersChanges, openedWith } from '../pieces/opening';
import { buttonBar } from '../pieces/page';
import { noteChoices } from '../pieces/script';

const TEMPLATES = 'newsletter-templates';

const TEXTS = {
  template: words('Template', 'Modèle'),
  edit: words('Edit', 'Modifier'),
  create: words('New template', 'Nouveau modèle'),
  name: words('Name', 'Nom'),
  from: words('Start from', 'Partir de'),
  source: words('Source', 'Source'),
};

/**
 * Template names by id, in the shape that both select fields take as choices.
 */
const names = ({ table }: Call) =>
  Object.fromEntries(
    table(TEMPLATES)
      .all()
      .map(({ id, name }) => [id, name]),
  );

const asked = (call: Call) => call.find(TEMPLATES, call.asked.text('tpl_id'));

/**
 * What the editor sends, under the field names of the request. Preview, creation and update all
 * read it here, so they agree on which fields make up a template.
 */
const written = ({ asked: fields }: Call) => ({
  name: fields.text('tpl_name'),
  sourceCode: fields.text('tpl_content'),
});

/** The form whose choice the template editor fills. */
export function templateChoice(call: Call) {
  // This is code for the browser, not a value: it is evaluated at each click or change, so the
  // buttons act on the template that is selected at that moment.
  const select = `Qiv.one('[name=_CF_template_source]')`;
  // "Back" and a reload come back to the chosen one.
  const place = { mod: 'diff', section: 'newsletters', sub_section: 'templates' };
  return html`<div
    class="classic-card template-choice template-editor__row"
    onchange="${noteChoices(place, `{ template: ${select}.value }`)}"
  >
    ${selectField({
      name: '_CF_template_source',
      label: call.say(TEXTS.template),
      choices: names(call),
      value: call.asked.text('template'),
    })}
    ${buttonBar([
      {
        label: label(call, 'tpl_preview'),
        icon: 'eye',
        onclick: `showTemplatePreview(${select}.value, ${select}.selectedOptions[0].text)`,
      },
      { label: call.say(TEXTS.edit), icon: 'pencil', onclick: `createTplEditor(${select}.value)` },
      { label: call.say(TEXTS.create), icon: 'plus', onclick: 'createTplEditor(0)' },
    ])}
  </div>`;
}

export default {
  show_tpl_editor(call) {
    call.need('editor');
    // The "new" button calls createTplEditor(0), so '0' opens an empty form; any other id is
    // looked up.
    const { name, sourceCode } =
      call.asked.text('tpl_id') === '0' ? { name: '', sourceCode: '' } : asked(call);
    const source = call.say(TEXTS.source);
    // The name and source as they were opened go along in hidden fields, apart from the fields
    // that the person edits. The empty first choice of "Start from" means that no template is
    // taken over.
    return {
      html: html`<div class="template-editor">
        ${hiddenFields(openedWith({ name, sourceCode }))}
        <div class="template-editor__row">
          ${textField({ name: 'template_name_input', label: call.say(TEXTS.name), value: name, required: true })}
          ${selectField({ name: 'template_from_select_item', label: call.say(TEXTS.from), choices: { '': '', ...names(call) }, value: '' })}
          <button type="button" id="tpl_editor_show_preview" class="mdc-button mdc-button--outlined">
            ${label(call, 'tpl_preview')}
          </button>
        </div>
        <textarea class="form-control" name="template_content" aria-label="${source}">${sourceCode}</textarea>
      </div>`,
    };
  },

  preview_tpl(call) {
    // With an id, the stored template is shown under the newsletter's title. Without one, it is
    // the text in the editor, not yet saved: the written fields are spread last so that they
    // replace those of the blank template.
    const template = call.asked.has('tpl_id')
      ? { ...asked(call), name: call.asked.text('newsletter_title') }
      : { ...blankTemplate(), id: '', ...written(call) };
    return { html: templatePage(template, call) };
  },

  get_tpl_content: (call) => ({ html: asked(call).sourceCode }),

  // The answer's "html" is just the id of the new template, not markup.
  addTpl: (call) => ({ html: call.create(TEMPLATES, written(call)).id }),

  updateTpl(call) {
    const template = asked(call);
    // The written values aren't stored directly: keepOthersChanges gets them together with the
    // stored template, and its result is what is saved.
    call.change(TEMPLATES, template, keepOthersChanges(call, template, written(call)));
    return {};
  },
} satisfies ClassicModule;
