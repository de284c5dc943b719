/*
 * Provides a button that goes inactive while a document is processed, and a two-sided footer whose
 * subclasses build each side on every render. The button follows `ventChannel`: the start of a
 * process disables it, an error enables it again. After a success it stays inactive until a new
 * button is built.
 */
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

export interface FooterBtnOptions {
  label: string;
  icon?: string;
  color: string;
  disabled?: boolean;
  callbackFunction(): void;
}

/** A button below a document. It rests while an action runs. */
export class FooterBtn extends View<FooterBtnOptions> {
  tagName() {
    return 'button';
  }

  className() {
    return `btn button ${this.options.color}`;
  }

  attributes() {
    return { type: 'button' };
  }

  events() {
    // `aria-disabled` doesn't stop clicks as the native attribute would, so the class that
    // `setDisabled` sets is checked here.
    return { click: () => this.el.classList.contains('disabled') || this.options.callbackFunction() };
  }

  initialize() {
    this.setDisabled(false);
    // The event's document isn't looked at: a process on any document disables this button.
    this.listenTo(ventChannel, Events.ARTICLE_PROCESS, () => this.setDisabled(true));
    this.listenTo(ventChannel, Events.DOCUMENT_PROCESS_ERROR, () => this.setDisabled(false));
  }

  template() {
    const { icon, label } = this.options;
    return html`${icon && html`<i class="icon ${icon}" aria-hidden="true"></i>`}
      <span class="footer-button-label">${t(label)}</span>`;
  }

  /** It keeps the focus, which a disabled element would lose. */
  private setDisabled(isBusy: boolean): void {
    // A button that was created disabled stays so after an error: false || true is still true.
    const isDisabled = isBusy || this.options.disabled === true;
    this.el.classList.toggle('disabled', isDisabled);
    this.el.setAttribute('aria-disabled', String(isDisabled));
  }
}

/** Two buttons that stay in reach below a document. */
export abstract class Footer<O extends object> extends View<O, Document> {
  className() {
    return 'feed-footer';
  }

  regions() {
    return { left: '.js-left', right: '.js-right' };
  }

  template() {
    return html`<div class="js-left"></div>
      <div class="js-right"></div>`;
  }

  onRender() {
    this.buildLeftButton();
    this.buildRightButton();
  }

  abstract buildLeftButton(): void;

  abstract buildRightButton(): void;
}
