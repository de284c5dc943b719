import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type MnObject } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

export interface PanelOptions {
  /** What the parts of a video viewer tell each other. */
  eventBus?: MnObject;
}

/** What stands beside a video: a title, a way to close it, and a content. */
export default abstract class PanelView<
  O extends PanelOptions = PanelOptions,
  M = unknown,
  C = unknown,
> extends View<O, M, C> {
  className() {
    return 'video-viewer-panel';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  abstract titleKey(): string;

  abstract drawContent(): Html;

  template() {
    const close = t('main:dialog.close');
    return html`<header class="video-viewer-panel__header">
        <h3>${t(this.titleKey())}</h3>
        <button mdc-icon-button on-click="closePanel" title="${close}" aria-label="${close}">
          <i class="icon-close"></i>
        </button>
      </header>
      ${this.drawContent()}`;
  }

  closePanel(): void {
    this.options.eventBus?.trigger('video:aside:close');
  }
}
