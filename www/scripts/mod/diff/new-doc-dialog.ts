/*
 * Lets the user make a document from an uploaded file or a web address. Once the dialog's body is
 * rendered, `wire` draws the uploader and attaches the listeners; a finished upload leaves its
 * result in `file`, and the checked choice in the body decides at submission which source is read.
 * The server's answer names the new document, whose editor opens in a popup, and then the lists
 * and tree behind the dialog are refreshed or the page is reloaded.
 */
import { createQIVDialog, type DialogForm } from '@classic/dialogs/form-dialog';
import { editorAddress } from '@classic/document/lines/lines';
import { showChangedDocuments } from '@classic/document/list/follow-documents';
import type { JsonAnswer } from '@classic/shell/io/answer';
import { fetchAnswer } from '@classic/shell/io/ask';
import type { Fields } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { pageView } from '@classic/page/page-view';
import { openWindow } from '@classic/shell/windows';
import { isOn, settings, type Flag } from '@classic/shell/settings';
import { TreeView } from '@classic/tree/tree-view';
import { DDFileUploader } from '@classic/widget/file-uploader';
import { Html, html, noHtml } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { iconButton } from '@/ui/core/icon-button';
import { isPublicAddress } from './public-address';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** A new document reloads both panes. */
    QIV_DIFF_RELOAD_PAGE_AFTER_ACTION?: Flag;
    /** The end of the names in the site's own network, of which no document may be made. */
    QIV_INTERNAL_DOMAIN_SUFFIX?: string;
  }
}

interface Upload {
  tmp_file_path?: string;
  tmp_file_content_type?: string;
}

const DIALOG = 'diag_diff_section_create_sync_doc';
const ABOUT = { mod: 'diff', section: 'view', type: 'int', includeJS: 1, returnJSON: 1 };

function showNewDocument(): void {
  if (isOn(settings.QIV_DIFF_RELOAD_PAGE_AFTER_ACTION)) return void pageView.reload();
  showChangedDocuments();
  const trees = ['tree_rub_menu', 'diff_tree_selector_trees_section'].map((anchor) => TreeView.find(anchor));
  // Only the first tree that is still in the page is reloaded, so `tree_rub_menu` goes before the
  // selector's tree when both are there.
  trees.find((tree) => tree?.element?.isConnected)?.reload();
}

/** Makes a document of a file or of a web page, and opens it in a window. The dialog shows as soon as it is made. */
export class NewDocCreateDialog {
  readonly dialog: DialogForm;
  private uploader?: DDFileUploader;
  /**
   * What the last successful upload left. It is undefined until then and after a removal, and
   * `readSource` refuses the file choice without it.
   */
  private file?: Upload & { name: string };

  constructor(type?: 'url' | 'file') {
    const path = 'ajax.php?mod=diff&section=validate&action=ag_doc_sync';
    this.dialog = createQIVDialog(path, () => this.onDialogSubmit(), DIALOG, {
      modal: true,
      validateLabel: htmlLabel('main_create'),
    });
    this.dialog.onRendering = () => this.wire(type);
    this.dialog.initAndShow();
  }

  /**
   * A new uploader replaces the former one in `uploader`, so `readSource` asks only the latest
   * whether it is still uploading.
   */
  renderDDUpload(): DDFileUploader {
    return (this.uploader = new DDFileUploader({
      url: '/ajax.php',
      suffix: DIALOG,
      requestParams: { action: 'a_edit_new_tmp', ...ABOUT, content_type: 'text' },
      // What can't be read counts as a failed upload.
      uploadCallback: (text, name) => {
        const { YUIParam: upload }: JsonAnswer<Upload> = JSON.parse(text);
        if (!upload?.tmp_file_path) throw new Error(`The platform didn't keep "${name}"`);
        // `name` comes last, so it wins over one in the answer. `readSource` sends it as the
        // title.
        this.file = { ...upload, name };
        this.onFileUploaded(name);
      },
      errorCallback: (reason) => {
        // The message stays beside the fresh uploader, because `onFileRemoved` forgets the file
        // but leaves the dialog's message alone.
        this.dialog.showProblem(reason ?? htmlLabel('diff_upload_error_extension'));
        this.onFileRemoved();
      },
    }));
  }

  onFileUploaded(fileName: string): void {
    const remove = T('diff_remove_file');
    const line = createNode(
      html`<div class="uploaded-file-container">
        <i class="icon-doc-text" aria-hidden="true"></i><span>${fileName}</span>
        ${iconButton('icon-close', remove, { class: 'btn-remove' })}
      </div>`,
    );
    line.querySelector('button')!.addEventListener('click', () => this.onFileRemoved());
    this.showAsFile(line);
    this.dialog.showProblem(noHtml);
    this.checkFileCheckbox();
  }

  /**
   * Also draws the first uploader, when `wire` calls it with nothing to remove yet.
   */
  onFileRemoved(): void {
    this.file = undefined;
    this.showAsFile(this.renderDDUpload().render());
  }

  checkUrlCheckbox(): void {
    this.choose('.from-url');
  }

  checkFileCheckbox(): void {
    this.choose('.from-file');
  }

  /** True once the document is made; false when a message has stopped it. A failure rejects, and the form stays. */
  async onDialogSubmit(): Promise<boolean> {
    // Empty parts drop out: "12,,15" becomes "12:15", while "" and "," both end as an empty text,
    // which asks for a section.
    const rubs = this.field('#hidden_section_hierarchy')?.value.split(',').filter(Boolean).join(':');
    const source = rubs ? this.readSource() : htmlLabel('diff_choose_section');
    if (source instanceof Html) {
      this.dialog.showProblem(source);
      return false;
    }
    const add_to_basket = this.isChecked('[name="add_to_basket"]');
    const fields = { action: 'a_edit_new', ...ABOUT, rubs, add_to_basket, fileInputName: '', ...source };
    // Browsers open a window only while the user presses.
    const popup = openWindow({ name: 'qiv_popup', width: 900, height: 760 });
    try {
      const { YUIParam } = await fetchAnswer<{ id_art: Id }>('mod.php', fields, { changes: true });
      // A blocked popup changes nothing else: the document is made by now, and the lists are still
      // refreshed.
      popup?.location.assign(new URL(editorAddress(YUIParam.id_art), document.baseURI));
    } catch (error) {
      // It may be the window of an earlier document, which is still being edited.
      if (popup?.location.href === 'about:blank') popup.close();
      throw error;
    }
    showNewDocument();
    return true;
  }

  /** The fields of the chosen source, or what is wrong with it. */
  private readSource(): Fields | Html {
    // The caller tells the two results apart by `instanceof Html`. The file choice is tested
    // first, so it wins if both are checked.
    const { file } = this;
    if (this.isChecked('.from-file')) {
      // Has to come before the test of `file`, which is still unset during a first upload: the
      // user would be asked for a file that he has already given.
      if (this.uploader?.isUploading()) return htmlLabel('ddupload_uploading');
      if (!file) return htmlLabel('diff_fill_file');
      return {
        title: file.name,
        tmp_file: file.tmp_file_path,
        tmp_file_content_type: file.tmp_file_content_type,
      };
    }
    if (!this.isChecked('.from-url')) return htmlLabel('diff_fill_url_or_file');
    const url = this.field('.url_value')?.value.trim();
    if (!url) return htmlLabel('diff_fill_url');
    if (
      !isPublicAddress(url, { suffix: settings.QIV_INTERNAL_DOMAIN_SUFFIX, server: config.korvaneServerAddr })
    )
      return htmlLabel('diff_error_url');
    return { title: '', url, download_videos: this.isChecked('#download_videos') };
  }

  private wire(type?: string): void {
    // Comes first, so that the place for the file is filled before a choice is made.
    this.onFileRemoved();
    for (const event of ['click', 'focus'])
      this.field('.url_value')?.addEventListener(event, () => this.checkUrlCheckbox());
    const showVideoOption = () =>
      this.field('#download_videos_container')?.toggleAttribute('hidden', !this.isChecked('.from-url'));
    const body = this.dialog.getBody();
    body.addEventListener('change', showVideoOption);
    const onFileGiven = (event: Event) => {
      // `choose` sends a change event through the body as well. Without this test,
      // `checkFileCheckbox` would call itself endlessly through this listener.
      if (!(event.target as Element).closest('#form_file')) return;
      // What is dropped may be a text.
      if ((event as DragEvent).dataTransfer?.files.length === 0) return;
      // He has read what was wrong with the last one.
      this.dialog.showProblem(noHtml);
      this.checkFileCheckbox();
    };
    // Capturing runs this before the listeners of the elements inside the body. A problem that
    // those report at once is therefore not wiped by the clearing above.
    for (const event of ['change', 'drop']) body.addEventListener(event, onFileGiven, { capture: true });
    // Has to follow the listeners: the change event from `choose` is what makes `showVideoOption`
    // set the video option.
    if (type === 'url') this.checkUrlCheckbox();
    if (type === 'file') this.checkFileCheckbox();
    // Stands last because the uploader and the video option may have changed the height of the
    // body.
    this.dialog.updateSizeAndPosition();
  }

  private showAsFile(content: HTMLElement): void {
    const place = this.field('#form_file');
    if (place) showFragment(place, content);
  }

  private choose(selector: string): void {
    const choice = this.field(selector);
    if (choice) choice.checked = true;
    // Setting `checked` from a script fires no event. This one bubbles up to the body, where
    // `wire` listens.
    choice?.dispatchEvent(new Event('change', { bubbles: true }));
  }

  /**
   * A choice that the form doesn't have counts as unchecked.
   */
  private isChecked(selector: string): boolean {
    return this.field(selector)?.checked ?? false;
  }

  /**
   * The input type is only a convenience: containers such as `#download_videos_container` come
   * through here too, and only what every HTML element has may be used on them.
   */
  private field(selector: string): HTMLInputElement | null {
    return this.dialog.getBody().querySelector(selector);
  }
}
