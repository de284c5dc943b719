import { explainUploadType, upload, type UploadSettings } from '@/lib/helpers/helpers-upload';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, type AnyCollection, type AnyModel } from '@/lib/mvc';
import { noteInput } from '@/ui/core/input-guard';
import UploadItem from './upload-item.view';

export interface UploadOptions {
  /** The address that takes the files. */
  url: string;
  /** The name of the file among the values that are sent. */
  fieldName?: string;
  /** The values sent with each file. */
  data?: Record<string, string>;
  /** What may be chosen, as inputs of files say it: ".csv", "image/*". */
  accept?: string;
  /** Otherwise a new file takes the place of the one before. */
  multiple?: boolean;
  selectLabel?: string;
  dropLabel?: string;
}

/** The others wait: a page has few connections to its server. */
const AT_ONCE = 3;

function isAccepted({ name, type }: File, accept: string): boolean {
  const wanted = accept.split(',').map((kind) => kind.trim().toLowerCase());
  return wanted.some((kind) => {
    if (kind.startsWith('.')) return name.toLowerCase().endsWith(kind);
    return kind.endsWith('/*') ? type.startsWith(kind.slice(0, -1)) : type === kind;
  });
}

/**
 * Takes files that are chosen or dropped, and sends them. What didn't arrive stays in the list and can be sent again.
 * Triggers "upload:success" with the server's answer and the file, and "upload:error" with the error and the file.
 */
export default class Upload<O extends object = object> extends CollectionView<
  O & UploadOptions,
  AnyModel,
  AnyCollection,
  UploadItem
> {
  className() {
    return 'upload';
  }

  events() {
    return {
      'change input': 'onChoose',
      'dragover .upload__zone': 'onDragOver',
      'dragleave .upload__zone': 'onDragLeave',
      'drop .upload__zone': 'onDrop',
    };
  }

  childViewContainer() {
    return '.upload__list';
  }

  childViewEvents() {
    return { sent: 'onSent', failed: 'onFailed', retry: 'onRetry', remove: 'onRemove' };
  }

  template() {
    const { accept, multiple, selectLabel, dropLabel } = this.options;
    const { fieldName = 'file' } = this.options;
    return html`<label class="upload__zone">
        <input
          type="file"
          name="${fieldName}"
          data-no-input
          ${accept && html`accept="${accept}"`}
          ${multiple && html`multiple`}
        />
        <i class="icon icon-upload"></i>
        <span>
          <span class="upload__select">${selectLabel ?? t('main:upload.selectOne')}</span>
          <span class="upload__drop">${dropLabel ?? t('main:upload.dropFilesHere')}</span>
        </span>
      </label>
      <ul class="upload__list"></ul>`;
  }

  /** Sends files as if they had been chosen here. */
  addFiles(files: Iterable<File>): void {
    const { accept, multiple } = this.options;
    const chosen = multiple ? [...files] : [...files].slice(0, 1);
    if (!multiple && chosen.length) this.clear();
    for (const file of chosen) {
      const refusal = accept && !isAccepted(file, accept) ? explainUploadType(accept) : undefined;
      this.addChildView(
        new UploadItem({ file, refusal, send: (...sent: [File, UploadSettings]) => this.send(...sent) }),
      );
    }
    this.startNext();
  }

  /** Whether a file hasn't arrived: it is on its way, or has to be sent again. */
  hasUnsent(): boolean {
    return this.children.toArray().some(({ state }) => /^(waiting|sending|failed)$/.test(state));
  }

  /** Lets the user choose a file. */
  choose(): void {
    this.el.querySelector('input')!.click();
  }

  /** Empties the list; what is on its way is stopped. */
  clear(): void {
    for (const item of this.children.toArray()) this.removeChildView(item);
  }

  /** Takes away what has arrived, for those who show it themselves. */
  clearSent(): void {
    for (const item of this.children.filter(({ state }) => state === 'sent')) this.removeChildView(item);
  }

  focus(): void {
    this.el.querySelector('input')!.focus();
  }

  protected send(file: File, settings: UploadSettings): Promise<unknown> {
    const { url, fieldName = 'file', data } = this.options;
    return upload(url, { ...data, [fieldName]: file }, settings);
  }

  onChoose({ target }: JQuery.ChangeEvent) {
    const input = target as HTMLInputElement;
    this.takeFiles(input.files ?? []);
    // The same file can be chosen again.
    input.value = '';
  }

  onDragOver(event: JQuery.DragOverEvent) {
    event.preventDefault();
    this.markZone(true);
  }

  onDragLeave() {
    this.markZone(false);
  }

  onDrop(event: JQuery.DropEvent) {
    event.preventDefault();
    this.markZone(false);
    this.takeFiles((event.originalEvent as DragEvent).dataTransfer?.files ?? []);
  }

  onSent(answer: unknown, file: File) {
    this.startNext();
    this.triggerMethod('upload:success', answer, file);
  }

  onFailed(error: Error, file: File) {
    this.startNext();
    this.triggerMethod('upload:error', error, file);
  }

  onRetry(item: UploadItem) {
    item.show('waiting');
    this.startNext();
  }

  onRemove(item: UploadItem) {
    this.removeChildView(item);
    this.focus();
    this.startNext();
    this.triggerMethod('upload:remove', item.options.file);
  }

  private takeFiles(files: Iterable<File>): void {
    this.addFiles(files);
    // A text that is dropped, or a file that is refused, leaves nothing here.
    if (this.hasUnsent()) noteInput(this.el);
  }

  private startNext(): void {
    const items = this.children.toArray();
    const room = AT_ONCE - items.filter(({ state }) => state === 'sending').length;
    for (const item of items.filter(({ state }) => state === 'waiting').slice(0, room)) void item.start();
  }

  private markZone(isOver: boolean): void {
    this.el.querySelector('.upload__zone')!.classList.toggle('upload__zone--over', isOver);
  }
}
