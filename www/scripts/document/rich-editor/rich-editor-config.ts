/*
 * Supplies the settings that `RichEditor.start` hands to a new editor instance, and puts our own
 * controls around that instance once it exists. The text settings are laid over the default ones,
 * and `start` adds the value and the scope last. `addCustomButtons` has to come after the instance
 * is built, since it needs the drawn toolbar and the document of the edited text. Its observer and
 * key listeners hang on the editor's owner and end with it.
 */
import { createView, type ViewOptions } from '@classic/bridges/views';
import type { EditorInstance, EditorSettings } from '@classic/editor-plugins/editor-instance';
import { platformUrl } from '@classic/shell/io/addresses';
import { viewerValue } from '@classic/document/preferences';
import type { RichEditor } from './rich-editor';

/**
 * Shift is not looked at, so Ctrl+Shift+S, whose key is "S", passes too. Alt rules a press out:
 * AltGr reports itself as Ctrl+Alt on some systems and types characters there.
 */
const isSaveKey = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  (ctrlKey || metaKey) && !altKey && ['s', 'f7'].includes(key.toLowerCase());

/** The settings and tools of one open editor, and our own controls around it. */
export class RichEditorConfig {
  /**
   * `RichEditor` makes this object in a field initializer, before its constructor has set type,
   * host and node. Nothing may be read from the editor here, only later in the methods.
   */
  constructor(private readonly editor: RichEditor) {}

  getDefaultConfig(): EditorSettings {
    const { editor } = this;
    return {
      language: editor.options.language,
      area_height: editor.isSummary() ? 96 : 320,
      document_base_url: platformUrl(''),
      rows: [editor.getMainButtons(), this.getAdvancedButtons()],
    };
  }

  getAdvancedButtons(): string {
    const isText = !this.editor.isSummary();
    const picture = this.editor.host.qiv_mm_storage_server ? 'imageqivserver' : 'image';
    return [
      'paragraph,font,fontsize',
      'left,center,right,justify',
      'ul,ol',
      isText ? `symbols,hr,${picture},video,link,unlink` : 'symbols,hr,link,unlink',
      'find,replace',
      ...(isText ? ['source,textcleaner,plaintextrevert'] : []),
    ].join(',|,');
  }

  getTextCustomConfig(): Partial<EditorSettings> {
    return {
      fn_qiv_mm_storage_server: 'DocumentView.uploadStorageServer',
      text_cleaner_function: 'documentViewer.cleanText',
      body_class: 'texte',
      external_image_list_url: viewerValue('external_image_list_url'),
      external_image_list: viewerValue('external_image_list'),
    };
  }

  addCustomButtons(instance: EditorInstance): void {
    const { editor } = this;
    const id = editor.getSelector();
    const parent = editor.getSelectorParent();
    // Without a toolbar the next use throws, and `start` then removes the editor and tells the
    // user.
    const toolbar = editor.getToolbarSelector()!;
    const show = (options: ViewOptions) =>
      void createView({ ...options, viewOptions: { type: editor.type, editor } });

    toolbar.classList.add('editor_toolbar');
    show({
      target: parent,
      where: 'before',
      component: 'rich-text',
      view: 'save-cancel',
      regionId: `${id}_save_buttons`,
      cssClass: 'editor_buttons editor_save_cancel_buttons',
    });
    const inToolbar = { target: toolbar, where: 'append', component: 'editor-buttons' } as const;
    if (!editor.isSummary()) show({ ...inToolbar, view: 'clean-reset', regionId: `${id}_clean_buttons` });
    show({ ...inToolbar, view: 'toolbar-toggle', regionId: `${id}_toolbar_selector` });

    // The search stays below the tools, whose rows come, go and wrap.
    const observer = new ResizeObserver(() =>
      parent.style.setProperty('--tools', `${toolbar.offsetHeight}px`),
    );
    observer.observe(toolbar);
    editor.owner.onEnd(() => observer.disconnect());

    const { signal } = editor.owner;
    const save = (event: KeyboardEvent) => {
      // Each open editor listens on the page, also those of parallel views: only one that is
      // visible may answer.
      if (!isSaveKey(event) || !parent.checkVisibility({ visibilityProperty: true })) return;
      // Comes before the dialog check, so that the browser's own save stays away there too.
      event.preventDefault();
      // What a dialog is about to put into the text wouldn't be saved.
      if ((event.target as Element).closest('[role="dialog"], [role="alertdialog"]')) return;
      const button = parent.parentElement?.querySelector<HTMLElement>('.saveButtonWrapper');
      if (button) button.click();
      // On a slow line it comes later than the editor.
      else void editor.host[editor.isSummary() ? 'summaryEditorSave' : 'editorSave'](instance);
    };
    // Key events don't cross from one document into another.
    for (const page of [document, instance.getDoc()]) page.addEventListener('keydown', save, { signal });
    const leave = ({ key }: KeyboardEvent) => key === 'Escape' && editor.leaveFullScreen();
    instance.getDoc().addEventListener('keydown', leave, { signal });
  }
}
