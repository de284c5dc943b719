/*
 * Turns one chosen medium into markup, without touching the page or keeping state. The media input
 * makes nodes of it and finds the removal button, the hidden field and the pressed state again by
 * class and attribute, so those names must stay in step with it. Size and duration serve twice: in
 * a picture's tooltip and in the lines below a video.
 */
import { T, TF } from '@classic/shell/labels';
import { html, safeUrl, type Html } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';
import { thumbnailOf, type MediaInfo } from './media-store';

export interface ItemLook {
  address: string;
  info: MediaInfo;
  index: number;
  /** Of its hidden field. */
  name: string;
  isSingle: boolean;
  /** Where a main picture can be picked: whether this is it. */
  isMain?: boolean;
  /** Said in the place of a preview. */
  nothing: string;
}

function detailsOf({ width, height, duration }: MediaInfo): string[] {
  // A size needs both numbers, and a zero counts as unknown: width 1280, height 720 and duration 3
  // give two lines, an empty record gives none.
  return [
    width && height ? `${T('original_video_format')} : ${width}/${height}` : '',
    duration ? TF('video_duration', duration) : '',
  ].filter(Boolean);
}

function drawPreview({ address, info, isSingle }: ItemLook): Html {
  const tooltip = [info.title, ...detailsOf(info)].filter(Boolean).join('\n');
  return html`<img
    class="${isSingle ? 'onto_img_preview_single' : 'onto_img_preview'}"
    src="${safeUrl(info.thumbnail ? thumbnailOf(address) : address)}"
    alt="${info.title || T('media_preview')}"
    ${tooltip && html`title="${tooltip}"`}
  />`;
}

export function drawItem(look: ItemLook): Html {
  const { address, index, name, isSingle, isMain, nothing } = look;
  const preview = address ? drawPreview(look) : html`<span class="media-uploader__nothing">${nothing}</span>`;
  const picker = html`<button
    type="button"
    class="media-uploader__pick"
    aria-label="${T('media_main')}"
    aria-pressed="${String(isMain)}"
  >
    ${preview}
  </button>`;
  // The index is the place in the input's list, where removal cuts the entry out, so empty entries
  // that aren't drawn must still count.
  return html`<div
    class="onto_imageitemlist ${isSingle && 'single-image'} ${isMain && 'selectimg'}"
    data-image-index="${index}"
  >
    ${isMain === undefined ? preview : picker}
    <input type="hidden" class="image_input" name="${name}" value="${address}" />
    ${iconButton('icon-close', T('media_remove'), { class: 'removeImage' })}
  </div>`;
}

export function drawVideoInfo(info: MediaInfo): Html {
  const lines = [...(info.title ? [html`<b>${info.title}</b>`] : []), ...detailsOf(info)];
  return html`<div class="video_input_info">
    ${lines.map((line, index) => html`${index > 0 && html`<br />`}${line}`)}
  </div>`;
}
