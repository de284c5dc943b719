/*
 * Describes the form for a contribution's title, summary, comment and body. The two formatted
 * fields are also given the model's present value when the schema is built, and the body is left
 * out when the model has a main attachment.
 */
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { t } from '@/lib/i18n';
import Form, { type Schema } from '@/ui/form/form.view';
import { markupField } from '@/ui/form/editors/markup-area.editor';

/**
 * The title is handed over as a translation key, while the placeholder is translated here.
 */
const field = (name: string, rows: number) => ({
  title: `main:contribute.preview.title.${name}`,
  editorAttrs: { placeholder: t(`main:contribute.preview.form.placeholder.${name}`), rows },
});

/** The texts of a contribution. A file stands in the place of its body. */
export default class TextsForm extends Form<object, CapitalizedDocument> {
  schema(): Schema {
    const { model } = this;
    return {
      title: { ...field('title', 1), type: 'TextArea', autoSize: true, validators: ['required'] },
      summary: markupField({ ...field('summary', 8), filteredButtons: ['media'] }, model.get('summary')),
      authorComment: { ...field('authorComment', 2), type: 'TextArea', autoSize: true },
      ...(!model.getMainAttachment() && { body: markupField(field('body', 10), model.get('body')) }),
    };
  }
}
