/*
 * Lists a file's metadata as name and value pairs inside a viewer panel, whose title comes from
 * `titleKey` and whose body comes from `drawContent`.
 */
import PanelView, { type PanelOptions } from '@/corvex/components/viewer-panel/panel.view';
import { html, type HtmlValue } from '@/lib/html';

interface MetaOptions extends PanelOptions {
  data?: Record<string, unknown> | null;
}

/** What the camera wrote into a picture or a video. */
export default class MetaView extends PanelView<MetaOptions> {
  titleKey() {
    return 'main:document-viewer.video-list.meta-title';
  }

  drawContent() {
    // Missing data gives an empty list. Falsy values are dropped, so a 0 or a `false` isn't shown
    // either.
    const pairs = Object.entries(this.options.data ?? {}).filter(([, value]) => value);
    return html`<dl class="exif-data">
      ${pairs.map(
        ([name, value]) =>
          html`<dt title="${name}">${name}</dt>
            <dd>${typeof value === 'object' ? JSON.stringify(value) : (value as HtmlValue)}</dd>`,
      )}
    </dl>`;
  }
}
