import { Events } from '@/events';
import { upload, UploadError } from '@/lib/helpers/helpers-upload';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { ViewOptions } from '@/lib/mvc';
import { isPhoneApp } from '@/lib/phone-bridge';
import { fetchDataUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { sendFrom } from '@/ui/core/dialog-life';
import { notePlace } from '@/ui/core/refusals';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';
import CropArea, { type CropAreaOptions } from './crop-area.view';

export interface CropEditorOptions extends MDCDialogOptions {
  /** The address of the stored picture, whose `qiv_id` names it. */
  url: string;
  cropType?: 'avatar' | 'image';
  /** The shape of an avatar. */
  avatarShape?: 'square' | 'circle';
  viewport?: Partial<CropAreaOptions['viewport']>;
  boundary?: Partial<CropAreaOptions['boundary']>;
}

/** The id of a stored picture, from its address. */
function pictureId(url: string): string | undefined {
  const parts = url.split('qiv_id=');
  return parts.length === 2 ? parts[1]!.split('&')[0] : undefined;
}

/**
 * Lets the user choose the part of a stored picture that is shown, and stores it beside the picture. It triggers
 * `VIEW_SUCCESS` and "success" with the answer, or "error" with the failed one, and stays open until it is closed.
 */
export default class CropEditorDialog extends MDCDialog<CropEditorOptions> {
  declare private area?: CropArea;

  constructor(options: CropEditorOptions & ViewOptions) {
    super({ createAcceptCancelActions: true, ...options });
  }

  initialize() {
    this.on('before-hide', ({ action }: { action?: string }) => {
      if (action === 'accept') void this.accept();
    });
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  className() {
    return 'crop-editor-dialog';
  }

  regions() {
    return { area: '.crop-editor-dialog__area' };
  }

  template() {
    return html`<h2 class="mdc-dialog__title">${t('main:upload.label.crop')}</h2>
      <div class="mdc-dialog__content">
        <div class="crop-editor-dialog__area"></div>
      </div>`;
  }

  onRender() {
    const { url } = this.options;
    if (!isPhoneApp()) {
      this.showArea(url);
      return;
    }
    // The app's pages don't come from the server, so a picture from there could be shown, but not read.
    fetchDataUrl(url).then(
      (data) => this.showArea(data),
      () => this.life?.refuse(t('main:upload.error-picture')),
    );
  }

  /** Sends what the frame shows. */
  async accept(): Promise<void> {
    const id = pictureId(this.options.url);
    if (!id) return;
    const tell = notePlace(this.el);
    try {
      const answer = await sendFrom(this.store(id), this.el);
      if (!answer) return;
      this.triggerMethod(Events.VIEW_SUCCESS);
      this.triggerMethod('success', answer);
    } catch (error) {
      if (!(error instanceof UploadError)) throw error;
      tell(error.response, error.message);
      this.triggerMethod('error', error.response);
    }
  }

  private async store(id: string): Promise<unknown> {
    const file = await this.area?.getCrop();
    const url = mainChannel.request('controller:getUploadCropUrl', 'test');
    return file && upload(url, { file, qiv_id: decodeURIComponent(id) });
  }

  private showArea(url: string): void {
    if (this.isDestroyed()) return;
    const { cropType, avatarShape, viewport, boundary } = this.options;
    const shape = avatarShape === 'square' ? 'square' : 'circle';
    this.area = new CropArea({
      url,
      viewport: { width: 200, height: 200, type: cropType === 'avatar' ? shape : 'square', ...viewport },
      boundary: { width: 300, height: 300, ...boundary },
    });
    this.showChildView('area', this.area);
  }
}
