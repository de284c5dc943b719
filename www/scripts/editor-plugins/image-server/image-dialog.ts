/*
 * Lets the user choose a picture by address, ready list or file, and puts it into the editor's
 * text or changes the selected one. Opening waits for the script of ready pictures, then fills the
 * form and follows its changes. Confirming either uses the address directly or hands the source to
 * the page's storage function, whose answer arrives through a callback. Both ways end by writing
 * the address into the form, closing the dialog and applying the form's values to the picture.
 */
import type { DialogForm } from '@classic/dialogs/form-dialog';
import { describeFailure } from '@classic/shell/io/failure';
import { loadScriptFile } from '@classic/shell/io/answer';
import { html } from '@/lib/html';
import type { EditorInstance } from '@classic/editor-plugins/editor-instance';
import { showPluginDialog } from '@classic/editor-plugins/plugin-dialog';
import template from './image-dialog.template';
import { isStoredPicture } from './picture-storage';
import { getAttrib, PLACING, updateStyle, type Placing } from './picture-style';

type ReadyPictures = [label: string, address: string][];

const DESCRIBING = ['src', 'alt', 'width', 'height'] as const;

type FieldName = (typeof DESCRIBING)[number] | keyof Placing | 'typeimage' | 'image_list' | 'file';

/**
 * A picture counts as selected only when the range spans exactly one child of one container:
 * offsets 2 and 3 in a paragraph give its child 2. Inside a text node there are no children, so
 * the answer is undefined.
 */
function selectedPicture({ jodit: { selection } }: EditorInstance): HTMLImageElement | undefined {
  if (!selection.isInsideArea) return undefined;
  const { startContainer, startOffset, endContainer, endOffset } = selection.range;
  const node =
    startContainer === endContainer &&
    endOffset === startOffset + 1 &&
    startContainer.childNodes[startOffset];
  return node && node.nodeName === 'IMG' ? (node as HTMLImageElement) : undefined;
}

/** The form in which a picture is chosen and placed. */
export class ImageDialog {
  private readonly restoreSelection: () => void;
  private readonly inStyles: boolean;
  private dialog!: DialogForm;
  private form!: HTMLFormElement;
  /**
   * True while the size last changed by the user is not empty; sizes filled in by the code don't
   * count.
   */
  private hasTypedSize = false;

  constructor(
    private readonly editor: EditorInstance,
    private readonly picture = selectedPicture(editor),
  ) {
    this.restoreSelection = editor.keepSelection();
    // Only an explicit false turns styles off; a setting that is left out keeps them.
    this.inStyles = editor.settings.inline_styles !== false;
  }

  async open(): Promise<void> {
    const { editor } = this;
    await this.preInit();
    // The editor may have been closed while the script was loading.
    if (editor.isDestroyed) return;
    this.dialog = showPluginDialog(editor, {
      id: 'imageqivserver',
      title: editor.texts.insert_image_title,
      content: template(editor.texts),
      confirmLabel: this.picture && editor.texts.update,
      confirm: () => this.insertImageQivServer(),
    });
    if (!this.dialog.alreadyFound) this.init();
  }

  /** The dialog works without its ready pictures. */
  private async preInit(): Promise<void> {
    const script = this.editor.settings.external_image_list_url;
    if (script) await loadScriptFile(this.absolute(script)).catch(console.error);
  }

  private init(): void {
    const { picture } = this;
    this.form = this.dialog.getForm()!;
    this.fillFileList('image_list', this.editor.settings.external_image_list);
    if (picture) {
      for (const name of DESCRIBING) this.field(name).value = picture.getAttribute(name) ?? '';
      for (const name of PLACING) this.field(name).value = getAttrib(picture, name, this.inStyles);
      // The select may have been removed just before, when there are no ready pictures. An address
      // that isn't in the list leaves it without a choice.
      const list = this.form.querySelector<HTMLSelectElement>('[name="image_list"]');
      if (list) list.value = this.field('src').value;
    }
    this.selectype();
    this.field('src').focus();
    // Setting a value from code fires no change event, so a choice from the list has to clear and
    // measure here itself. With a typed width of 300, a new address keeps the 300, whereas a
    // choice from the list clears it. A file only clears the size, as nothing is measured for it.
    this.form.addEventListener('change', ({ target }) => {
      const { name, value } = target as HTMLInputElement;
      if (name === 'typeimage') this.selectype();
      if (name === 'image_list') this.field('src').value = value;
      if (name === 'width' || name === 'height') this.hasTypedSize = value !== '';
      // A size that was typed is meant for the picture that is chosen after it, too.
      if (name === 'image_list' || ((name === 'src' || name === 'file') && !this.hasTypedSize))
        this.resetImageData();
      if (name === 'image_list' || name === 'src') this.getImageData();
    });
  }

  private field(name: FieldName): HTMLInputElement {
    // For the radio buttons this is really a list of nodes, whose value is that of the checked
    // one.
    return this.form.elements.namedItem(name) as HTMLInputElement;
  }

  private absolute(address: string): string {
    // Addresses are resolved against the frame's document, not the page around it; one that can't
    // be parsed gives an empty string.
    const base = this.editor.getDoc().baseURI;
    return URL.canParse(address, base) ? new URL(address, base).href : '';
  }

  private fillFileList(listId: FieldName, list?: string | (() => ReadyPictures)): void {
    // The list is a function, or the name of a global that the loaded script has defined. Without
    // pictures the whole field goes, label included.
    const pictures: ReadyPictures | undefined =
      typeof list === 'function' ? list() : list && Reflect.get(window, list);
    const select = this.field(listId);
    if (!pictures?.length) return select.closest('.classic-field')!.remove();
    select.append(new Option('', ''), ...pictures.map(([label, address]) => new Option(label, address)));
  }

  private selectype(): void {
    for (const type of ['url', 'file'])
      this.form.querySelector<HTMLElement>(`#input_type_${type}`)!.hidden =
        this.field('typeimage').value !== type;
  }

  private getImageData(): void {
    const address = this.field('src').value;
    if (!address) return;
    // This image is never put into the text; it is loaded only for its natural size. If the
    // address has changed before it arrives, the late answer is dropped, and if loading fails the
    // size stays as it is.
    const preloaded = Object.assign(new Image(), { src: this.absolute(address) });
    const isCurrent = () => this.field('src').value === address;
    preloaded.addEventListener('load', () => isCurrent() && this.updateImageData(preloaded));
  }

  private updateImageData({ naturalWidth, naturalHeight }: HTMLImageElement): void {
    const [width, height] = [this.field('width'), this.field('height')];
    // One side that the user has given meanwhile keeps the picture's proportions by itself.
    if (width.value || height.value) return;
    [width.value, height.value] = [String(naturalWidth), String(naturalHeight)];
  }

  private resetImageData(): void {
    this.hasTypedSize = false;
    this.field('width').value = this.field('height').value = '';
  }

  /**
   * An address that is already stored needs no storing, and an empty one goes the same way because
   * it stands for removing the picture. A missing file is reported in the dialog, which stays open
   * for another try.
   */
  private async insertImageQivServer(): Promise<boolean> {
    const { editor, dialog } = this;
    const isAddress = this.field('typeimage').value === 'url';
    const address = this.field('src').value.trim();
    if (isAddress && (!address || isStoredPicture(address))) {
      this.insertImage(address);
    } else if (!isAddress && !this.field('file').files?.length) {
      dialog.showProblem(html`${editor.texts.file_missing}`);
    } else {
      // Storing may take longer than the dialog lives; an answer after its end must not touch the
      // text.
      const onStored = (stored: string) => dialog.owner.hasEnded || this.insertImage(stored);
      try {
        // Awaited inside the try, so that a rejected promise is shown in the dialog just like an
        // error thrown at once.
        await editor.execCallback(
          'fn_qiv_mm_storage_server',
          isAddress,
          isAddress ? address : this.form,
          onStored,
        );
      } catch (error) {
        dialog.showProblem(html`${editor.texts.store_failed} ${describeFailure(error)}`);
      }
    }
    // It closes itself once the picture is in the text.
    return false;
  }

  private insertImage(address: string): void {
    // The values are read back from the form, so the stored address has to stand there first.
    this.field('src').value = address;
    this.update();
  }

  private update(): void {
    const { jodit } = this.editor;
    // The order matters: the form is read before its dialog is destroyed, and the caret is put
    // back before a new picture is inserted there.
    const attributes = this.attributes();
    this.dialog.destroy();
    this.restoreSelection();
    // No address means no picture: the selected one is removed, and without one nothing is
    // inserted.
    if (!attributes.src) {
      this.picture?.remove();
    } else {
      const picture = this.picture ?? jodit.createInside.element('img');
      // An empty value takes the attribute away. In style mode the placing attributes are all
      // passed as empty, so old ones such as hspace make room for the style.
      for (const [name, value] of Object.entries(attributes)) {
        if (value) picture.setAttribute(name, value);
        else picture.removeAttribute(name);
      }
      if (!this.picture) jodit.selection.insertNode(picture);
    }
    jodit.synchronizeValues();
  }

  private attributes(): Record<string, string> {
    const valuesOf = <Name extends FieldName>(names: readonly Name[]) =>
      Object.fromEntries(names.map((name) => [name, this.field(name).value])) as Record<Name, string>;
    const described = valuesOf(DESCRIBING);
    const placing = valuesOf(PLACING);
    // A size in the style would overrule the one that was typed.
    const styleVal = this.picture?.style.cssText.replaceAll(/(?<![\w-])(width|height):[^;]*;/g, '') ?? '';
    // Of "width: 50px; max-width: 100%;" only the first declaration is gone by now, since the
    // pattern refuses a name that follows a hyphen.
    const style = { align: '', border: '', hspace: '', vspace: '', style: updateStyle(styleVal, placing) };
    return { ...described, src: described.src.replaceAll(' ', '%20'), ...(this.inStyles ? style : placing) };
  }
}
