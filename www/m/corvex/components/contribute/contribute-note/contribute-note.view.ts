/*
 * Offers one required text field and hands its content to the inherited guess step. A text shared
 * by another app is put into the same field as paragraphs and then previewed at once, so it takes
 * the way of a typed one.
 */
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import ContributeStarter, {
  type FullyShowOptions,
} from '@/corvex/components/contribute/contribute-starter/contribute-starter.view';
import { markupField, paragraphsOf } from '@/ui/form/editors/markup-area.editor';

/** Begins a document from a text that the user writes. */
export default class NoteView extends ContributeStarter {
  get contributeType() {
    return Consts.CONTRIBUTE_TYPE_NOTE;
  }

  onRender() {
    this.showForm({
      body: markupField({
        title: this.title(),
        noLabel: true,
        editorAttrs: { placeholder: t('main:contribute.note.document.placeholder.body'), rows: 8 },
        validators: ['required'],
      }),
    });
  }

  onFullyShow({ sharedData }: FullyShowOptions = {}): void {
    if (!sharedData) return this.form.focus();
    this.form.setValue({ body: paragraphsOf(sharedData.data) });
    this._onClickPreview();
  }

  _onFormPostSubmit(): void {
    // The text is read from the model, so the form's value must have reached it before this runs.
    void this.guess({ body: this.model.get('body') });
  }
}
