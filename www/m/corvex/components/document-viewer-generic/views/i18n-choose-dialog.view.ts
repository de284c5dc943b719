import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { t } from '@/lib/i18n';
import { languageName } from '@/lib/language-name';
import { mainChannel } from '@/message-channels';
import type Dialog from '@/ui/Dialog/Dialog.view';
import SelectEditor from '@/ui/form/editors/select.editor';
import Form from '@/ui/form/form.view';
import type { Schema } from '@/ui/form/schema';
import { getTranslationSettings } from '@/corvex/components/document-viewer-generic/translation';

const languageOption = (code: string) => ({ value: code, label: languageName(code) });

/** The languages of a translation, in a dialog that starts it. */
export default class DocumentLanguageSelectorView extends Form<object, CapitalizedDocument> {
  declare parentDialog?: Dialog;

  get langCouples() {
    return getTranslationSettings()?.langCouples ?? [];
  }

  schema(): Schema {
    const own = this.model.get('lang');
    const sources = [...new Set(this.langCouples.map(({ source }) => source))];
    const source = sources.includes(own) ? own : sources[0];
    const targets = this.getTargets(source);
    return {
      sourceLang: {
        type: 'Select',
        title: 'main:document-viewer.translation.source',
        options: sources.map(languageOption),
        defaultValue: source,
        validators: ['required'],
      },
      targetLang: {
        type: 'Select',
        title: 'main:document-viewer.translation.target',
        options: targets.map(languageOption),
        defaultValue: targets[0],
        validators: ['required'],
      },
    };
  }

  onRender() {
    if (this.langCouples.length === 0) this.onError(t('main:document-viewer:translation.bad-conf'));
  }

  onChange(_form: Form, { key }: { key?: string }) {
    if (key !== 'sourceLang') return;
    const targets = this.getTargets(this.getValue('sourceLang') as string);
    const editor = this.getEditor('targetLang');
    if (editor instanceof SelectEditor) editor.setOptions(targets.map(languageOption));
    this.setValue({ targetLang: targets[0] });
  }

  async onSubmit(): Promise<boolean> {
    if (this.validate()) return false;
    const { sourceLang: source, targetLang: target } = this.getValue() as Record<string, string>;
    try {
      await mainChannel.request('store:capitalized-document:translate', {
        model: this.model,
        source,
        target: target!,
        context: this,
      });
    } catch {
      // The store has told the reader.
      return false;
    }
    this.onFormSubmitted();
    return true;
  }

  onFormSubmitted(): void {
    this.parentDialog?.close();
  }

  onError(message: string): void {
    this.setApiErrors([{ message }]);
  }

  private getTargets(source?: string): string[] {
    return this.langCouples.filter((couple) => couple.source === source).map(({ target }) => target);
  }
}
