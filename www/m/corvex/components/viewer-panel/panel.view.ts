import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type MnObject } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { iconButton } from '@/ui/core/icon-button';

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
    return html`<header class="video-viewer-panel__header">
        <h3>${t(this.titleKey())}</h3>
        ${iconButton('icon-close', t('main:dialog.close'), { 'mdc-icon-button': true, 'on-click': 'closePanel' })}
      </header>
      ${this.drawContent()}`;
  }

  closePanel(): void {
    this.options.eventBus?.trigger('video:aside:close');
  }
}
