/*
 * Renders a URL field with a small picture preview under it; each `input` event updates the
 * preview's address and visibility and then hands the raw text to the `success` option.
 */
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

interface UrlUploadOptions {
  defaultValue?: string;
  /** Hears the address at each change. */
  success(address: string): void;
}

/** Takes a picture by its address, and shows it. @public */
export default class UrlUploadView extends View<UrlUploadOptions> {
  className() {
    return 'upload';
  }

  events() {
    return { 'input input': 'onInput' };
  }

  template() {
    const { defaultValue } = this.options;
    return html`<label class="control-label" for="${this.cid}">${t('main:upload.pasteanurl')}</label>
      <input class="form-control" id="${this.cid}" type="url" value="${defaultValue}" />
      <div class="picture-upload__preview" ${!defaultValue && html`hidden`}>
        <img src="${safeUrl(defaultValue)}" width="50" alt="" />
      </div>`;
  }

  onInput({ target }: JQuery.TriggeredEvent) {
    const { value } = target as HTMLInputElement;
    const image = this.el.querySelector('img')!;
    image.src = safeUrl(value);
    // An emptied field hides the frame around the picture again, which is also how `template`
    // starts when there is no `defaultValue`.
    image.parentElement!.hidden = !value;
    this.options.success(value);
  }
}
