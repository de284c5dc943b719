import { showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { whenSettled } from '@classic/shell/markup/settled';
import { whenPresent } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { isOn, type Flag } from '@classic/shell/settings';
import { DDFileUploader } from '@classic/widget/file-uploader';
import { html } from '@/lib/html';
import { noteInput } from '@/ui/core/input-guard';
import { offerTyped } from '@/ui/core/typed-parts';
import { drawItem, drawVideoInfo } from './media-item';
import { addressOf, isStored, storeAddress, type MediaInfo } from './media-store';

export interface MediaInputOptions {
  /** Without a media store, web addresses are taken as they are. */
  mediaserver?: Flag;
  /** True when not given. */
  singleImage?: Flag;
  /** One of the media is picked as the main picture. */
  selectMaster?: Flag;
  /** The addresses chosen so far. The input changes this very list. */
  images?: (string | null)[];
  inputName?: string;
  defaultImage?: string;
  /** The selector of the element to build in; without one, the creator places what `Build` answers. */
  anchor?: string;
}

export type LabelRole =
  | 'add_media'
  | 'choose_media_by_url'
  | 'choose_media_by_file'
  | 'no_media'
  | 'invalid_media'
  | 'error_save'
  | 'or_upload_from_url'
  | 'upload_from_url'
  | 'ddupload_drop_here'
  | 'ddupload_or_browse';

let count = 0;

/** Chooses media for the form around it, which sends their addresses in hidden fields. */
export class mediaInput {
  /** The keys of its labels. */
  labels: Partial<Record<LabelRole, string>> = {};
  mediaType: 'image' | 'video' = 'image';
  /** An address can be typed beside the upload. */
  from_url = true;
  mediaserver: boolean;
  singleImage: boolean;
  selectMaster: boolean;
  imagesLoaded: (string | null)[];
  inputName: string;
  defaultImg: string;
  node?: HTMLElement;
  list?: HTMLElement;
  hiddenInput?: HTMLInputElement;
  /** The address that the user has picked as the main picture; empty when he wants none. */
  private picked?: string;
  private uploader?: DDFileUploader;
  private readonly suffix = `media${++count}`;

  constructor(cfg: MediaInputOptions = {}) {
    this.mediaserver = isOn(cfg.mediaserver);
    this.singleImage = isOn(cfg.singleImage ?? true);
    this.selectMaster = isOn(cfg.selectMaster);
    this.imagesLoaded = cfg.images ?? [];
    this.inputName = cfg.inputName || 'img_selector';
    this.defaultImg = cfg.defaultImage ?? '';
    if (!cfg.anchor) return;
    whenPresent(cfg.anchor, (node) => {
      this.node = node;
      this.Build();
    });
  }

  getNode(): HTMLElement | undefined {
    return this.node;
  }

  T(role: LabelRole): string {
    const key = this.labels[role];
    return key ? T(key) : '';
  }

  hasImages(): boolean {
    return this.imagesLoaded.some(Boolean);
  }

  /** What is known of an address by now; nothing, for pictures. */
  getMediaInfo(_address: string): MediaInfo {
    return {};
  }

  /** Builds the whole input anew. */
  Build(): HTMLElement {
    const node = (this.node ??= document.createElement('div'));
    const hadFocus = node.contains(document.activeElement);
    node.classList.add('media-uploader');
    showFragment(
      node,
      html`<div class="media-uploader__list"></div>
        <div class="clear"></div>
        <input type="hidden" name="_CF_${this.inputName}" />
        ${
          this.selectMaster &&
          html`<input type="hidden" name="_CF_selectimage" class="hidden_CFselectimage" />
            <input
              type="hidden"
              name="defaultImg"
              id="defaultImg"
              class="hidden_CF_defaultImg"
              value="${this.defaultImg}"
            />`
        }`,
    );
    this.list = node.querySelector<HTMLElement>('.media-uploader__list')!;
    this.hiddenInput = node.querySelector('input')!;
    ownerOf(this.list).onEnd(offerTyped({ element: node, take: () => this.takeWaiting(node) }));
    this.drawItems();
    if (!this.singleImage || !this.hasImages()) this.addUploadForm(node);
    if (hadFocus) node.querySelector('button')?.focus();
    return node;
  }

  addImage(address: string, isMain = false, info: MediaInfo = {}, index = 0): void {
    const item = createNode(
      drawItem({
        address,
        info,
        index,
        name: `${this.inputName}[]`,
        isSingle: this.singleImage,
        isMain: this.selectMaster ? isMain : undefined,
        nothing: this.T('no_media'),
      }),
    );
    const preview = item.querySelector('img');
    preview?.addEventListener('error', () => (preview.alt = this.T('invalid_media')));
    item.querySelector('.removeImage')!.addEventListener('click', (event) => {
      event.stopPropagation();
      this.removeImage(item);
    });
    if (this.selectMaster) item.addEventListener('click', () => this.updateSelectedImage(address, item));
    this.list?.append(item);
    if (this.mediaType === 'video') this.list?.append(createNode(drawVideoInfo(info)));
    this.updateHiddenInput();
  }

  removeImage(item: HTMLElement): void {
    const [removed] = this.imagesLoaded.splice(Number(item.dataset.imageIndex), 1);
    if (removed === this.picked) this.picked = undefined;
    noteInput(this.Build());
  }

  /** Makes an item the main picture; when it is that already, there is none any more. */
  updateSelectedImage(address: string, item: HTMLElement): void {
    const isMain = !item.classList.contains('selectimg');
    this.picked = isMain ? address : '';
    for (const other of this.list?.querySelectorAll('.onto_imageitemlist') ?? []) {
      const isChosen = other.classList.toggle('selectimg', isMain && other === item);
      other.querySelector('[aria-pressed]')?.setAttribute('aria-pressed', String(isChosen));
    }
    this.writeMain(this.picked);
    noteInput(item);
  }

  removeSelection(): void {
    this.list?.replaceChildren();
    this.updateHiddenInput();
  }

  /** A comma inside an address mustn't part it in two. */
  updateHiddenInput(): void {
    const fields = [...(this.list?.querySelectorAll<HTMLInputElement>('.image_input') ?? [])];
    if (this.hiddenInput)
      this.hiddenInput.value = fields.map(({ value }) => value.replaceAll(',', '%2C')).join(',');
  }

  /** Has the media store fetch the typed address. After a failure that address is still there. */
  async uploadImageServer(): Promise<void> {
    const typed = this.typedAddress();
    const button = this.node?.querySelector('.upload-from-url button');
    if (button?.ariaBusy === 'true') return;
    button?.setAttribute('aria-busy', 'true');
    try {
      const address = !typed || isStored(typed) ? typed : await storeAddress(typed, this.mediaType);
      if (address) this.take(address);
      else showInformDialog(this.T('invalid_media'));
    } catch (error) {
      tellFailure(error);
    } finally {
      button?.removeAttribute('aria-busy');
    }
  }

  /** Takes the typed address as it is. */
  addImageFromUrl(): void {
    const address = this.typedAddress();
    if (address) this.take(address);
    else showInformDialog(this.T('error_save'));
  }

  /** The first one is the main picture until the user picks another. */
  protected drawItems(): void {
    this.removeSelection();
    const main = this.picked ?? this.imagesLoaded.find(Boolean) ?? '';
    const mainIndex = this.imagesLoaded.indexOf(main);
    for (const [index, address] of this.imagesLoaded.entries())
      if (address) this.addImage(address, index === mainIndex, this.getMediaInfo(address), index);
    this.writeMain(main);
  }

  private writeMain(address: string): void {
    const field = this.node?.querySelector<HTMLInputElement>('.hidden_CFselectimage');
    if (field) field.value = address;
  }

  private typedAddress(): string {
    return this.node?.querySelector<HTMLInputElement>('.inputimg')?.value.trim() ?? '';
  }

  /** Takes an address that was typed without a press on its button, and waits for a file on its way. */
  private takeWaiting(node: HTMLElement): Promise<boolean> | undefined {
    const { uploader } = this;
    const isUploading = uploader?.isUploading() === true;
    if (!this.typedAddress() && !isUploading) return undefined;
    if (this.typedAddress()) node.querySelector<HTMLElement>('.upload-from-url button')!.click();
    // What couldn't be taken stands there still, and the user has been told.
    return whenSettled(node).then(() => !this.typedAddress() && !(isUploading && uploader.hasFailed()));
  }

  private take(address: string): void {
    if (this.singleImage) this.imagesLoaded.length = 0;
    this.imagesLoaded.push(address);
    this.Build();
  }

  private addUploadForm(node: HTMLElement): void {
    if (this.mediaserver) node.append((this.uploader = this.createUploader()).render());
    if (this.mediaserver && !this.from_url) return;
    const id = `${this.suffix}-src`;
    const label = this.T(this.mediaserver ? 'or_upload_from_url' : 'upload_from_url') || T('media_address');
    const block = createNode(
      html`<div class="upload-from-url">
        <label for="${id}">${label}</label>
        <input
          type="text"
          inputmode="url"
          id="${id}"
          name="src"
          class="inputimg form-control nosubmit"
          placeholder="https://"
        />
        <button type="button" class="mdc-button mdc-button--outlined">${T('space_media_send_url')}</button>
      </div>`,
    );
    const send = (event: Event) => {
      event.preventDefault();
      if (this.mediaserver) void this.uploadImageServer();
      else this.addImageFromUrl();
    };
    block.querySelector('button')!.addEventListener('click', send);
    block
      .querySelector('input')!
      .addEventListener('keydown', (event) => event.key === 'Enter' && send(event));
    node.append(block);
  }

  /** An answer without an id is no success: throwing puts the uploader into its error state. */
  private createUploader(): DDFileUploader {
    return new DDFileUploader({
      url: '/data.php',
      suffix: this.suffix,
      requestParams: { action: 'store_upload', getinfo: true },
      labels: { drop_here: this.T('ddupload_drop_here'), or_browse: this.T('ddupload_or_browse') },
      uploadCallback: (answer) => {
        const id: string | undefined = JSON.parse(answer)?.id;
        if (!id) throw new Error('DDUploader: Server returned no response');
        this.take(addressOf(id, true));
      },
    });
  }
}
