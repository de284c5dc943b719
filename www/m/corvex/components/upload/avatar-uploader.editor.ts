/*
 * Keeps the id of a stored picture as the value of a form field and shows its cropped form. A file
 * that arrives becomes the value, is shown and, unless the schema turns cropping off, goes
 * straight to the crop dialog. The model gets the new id when the form is committed, and its
 * change event then brings the address of the cropped form up to date. Cropping leaves the id as
 * it is, so after a crop the picture is shown again and the model is told by hand.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { AnyModel, Id } from '@/lib/mvc';
import { getCropPathFromImage, getImageUrl, getUploadUrl } from '@/lib/helpers-urls';
import { registerEditor } from '@/ui/form/registry';
import UploadEditor from '@/ui/form/upload-editor';

interface Size {
  width: number;
  height: number;
}

interface AvatarSchema {
  cropType?: 'avatar' | 'image';
  /** The attribute that holds the address of the cropped picture. */
  cropPathProperty?: string;
  /** The part that is cut out, and the room around it. */
  viewport?: Size;
  boundary?: Size;
  /** Whether the picture can be cropped. */
  crop?: boolean;
  /** The width at which an avatar is shown. */
  avatarSize?: string;
  avatarShape?: 'circle' | 'square';
  required?: boolean;
  labelClass?: string;
  contentClass?: string;
}

/** A model that finds the address of its cropped picture itself. */
interface CroppedModel extends AnyModel {
  updateImageCropPath?(force: boolean): void;
}

/**
 * The dynamic import keeps the dialog's code out of what is loaded with this field.
 */
const loadCropEditor = lazy(() => import('./open-crop-editor'));

const IMAGE_WIDTH = '150px';

/** A stored picture that stands for somebody or something. It can be changed, cropped and removed. */
export default class AvatarUploader extends UploadEditor<Id, AvatarSchema> {
  initialize() {
    super.initialize();
    const { key } = this.options;
    // Once the new picture is saved, its cropped form must follow.
    if (this.model) this.listenTo(this.model, `change:${key}`, () => this.refreshModel());
  }

  className() {
    return `form-avatar ${this.schema.contentClass ?? ''}`.trim();
  }

  events() {
    return { 'click .js-crop': 'onCrop', 'click .js-edit': 'onEdit', 'click .js-remove': 'onRemovePicture' };
  }

  template() {
    const { cropType, avatarShape, avatarSize, viewport, crop = true } = this.schema;
    const isAvatar = cropType === 'avatar';
    // An avatar is round unless its shape is "square", so a missing shape gives a circle. With
    // another crop type the shape is ignored.
    const frame = isAvatar && avatarShape !== 'square' ? 'circle' : 'square';
    // The viewport sets the ratio of pictures that are no avatars: 300 by 200 gives 1.5. An avatar
    // keeps 1, whatever its viewport.
    const ratio = !isAvatar && viewport ? viewport.width / viewport.height : 1;
    const button = (name: string, icon: string) =>
      html`<button class="btn btn-flat btn-sm js-${name}" type="button">
        <i class="icon icon-${icon}"></i>${t(`main:upload.label.${name}`)}
      </button>`;
    return html`<div class="form-avatar__chosen">
        <img
          class="form-avatar__picture form-avatar__picture--${frame}"
          style="width: ${isAvatar ? (avatarSize ?? IMAGE_WIDTH) : IMAGE_WIDTH}; aspect-ratio: ${ratio}"
          alt=""
        />
        <div class="form-avatar__actions">
          ${crop && button('crop', 'crop')} ${button('edit', 'edit')} ${button('remove', 'trash')}
        </div>
      </div>
      <div class="js-upload"></div>`;
  }

  onRender() {
    super.onRender();
    this.listenTo(this.upload(), 'upload:remove', () => this.focus());
  }

  focus(): void {
    if (this.current) this.el.querySelector<HTMLElement>('.js-edit')!.focus();
    else super.focus();
  }

  async onCrop(): Promise<void> {
    const { cropType, avatarShape, viewport, boundary } = this.schema;
    // Read before the wait, as the value may change while the dialog loads or is open. The
    // callback compares the model with this id.
    const cropped = this.current;
    const openCropEditor = await loadCropEditor();
    // The form may have gone while the dialog's code was loading.
    if (!cropped || this.isDestroyed()) return;
    openCropEditor({ url: getImageUrl(cropped), cropType, avatarShape, viewport, boundary }, () => {
      if (!this.isDestroyed()) this.showValue();
      // The server has the new form already, whatever becomes of the form on this page.
      if (this.model?.get(this.options.key!) === cropped) {
        // The id is the same after a crop, so no change event of the attribute leads here. If the
        // model still holds another id, it is left alone until the form is committed.
        this.refreshModel();
        this.model.trigger('change', this.model);
      }
    });
  }

  onEdit() {
    this.upload().choose();
  }

  onRemovePicture() {
    this.change('');
    this.showValue();
    this.focus();
  }

  protected uploadOptions() {
    return { url: getUploadUrl(), accept: 'image/*' };
  }

  protected onUploaded({ id }: { id: Id }): void {
    this.upload().clear();
    // The value must be set first, since both showValue and onCrop work on the current one.
    this.change(id);
    this.showValue();
    this.triggerMethod('upload:success', { id });
    // Only an explicit false turns cropping off, which matches the default in the template.
    if (this.schema.crop !== false) void this.onCrop();
  }

  protected showValue(): void {
    this.el.classList.toggle('form-avatar--chosen', Boolean(this.current));
    const image = this.el.querySelector('img')!;
    if (this.current) image.src = this.croppedAddress();
    else image.removeAttribute('src');
  }

  private croppedAddress(): string {
    return getCropPathFromImage(this.current, { force: true });
  }

  /**
   * The model's own method goes first, then the attribute named in the schema; with neither,
   * nothing happens. The id is read from the model and not from the editor, because the two differ
   * until the form is committed.
   */
  private refreshModel(): void {
    const model = this.model as CroppedModel;
    const { cropPathProperty } = this.schema;
    if (model.updateImageCropPath) model.updateImageCropPath(true);
    else if (cropPathProperty) {
      const picture = model.get(this.options.key!) as Id | null;
      model.set(cropPathProperty, getCropPathFromImage(picture, { force: true }));
    }
  }
}

registerEditor('AvatarUploader', AvatarUploader);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    AvatarUploader: AvatarSchema;
  }
}
