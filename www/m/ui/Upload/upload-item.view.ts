/*
 * Draws one file of an upload list and sends it through the function it was given. Its state
 * decides what the template shows, and each change of state draws the item anew, while progress
 * only moves the existing bar. The result goes to the parent as an event, which lets the parent
 * start the next file. Destroying the item aborts its request, after which neither outcome is
 * shown or reported.
 */
import { getExtensionFromFileName, getFileIconFromExtension } from '@/lib/helpers/file-types';
import { colon } from '@/lib/helpers/formats';
import { formatFileSize } from '@/lib/helpers/helpers-files';
import type { UploadSettings } from '@/lib/helpers/helpers-upload';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { iconButton } from '@/ui/core/icon-button';

interface UploadItemOptions {
  file: File;
  /** Why the file isn't sent at all. */
  refusal?: string;
  /**
   * It is taken off the options and called without a receiver, so it must not depend on `this`;
   * the list passes an arrow function.
   */
  send(file: File, settings: UploadSettings): Promise<unknown>;
}

/**
 * A retry leads from "failed" back to "waiting". "refused" is set at the start and is never sent,
 * because the list starts only items that wait.
 */
type State = 'waiting' | 'sending' | 'sent' | 'failed' | 'refused';

/** One chosen file, on its way or arrived. Triggers "sent", "failed", "retry" and "remove". */
export default class UploadItem extends View<UploadItemOptions> {
  /**
   * `declare` creates no field at run time; a real field would be reset after the base constructor
   * and lose what `preinitialize` has set.
   */
  declare state: State;
  declare private reason: string;
  declare private sending?: AbortController;

  preinitialize({ refusal }: UploadItemOptions) {
    this.state = refusal === undefined ? 'waiting' : 'refused';
    this.reason = refusal ?? '';
  }

  tagName() {
    return 'li';
  }

  className() {
    return 'upload-item';
  }

  triggers() {
    return { 'click .js-retry': 'retry', 'click .js-remove': 'remove' };
  }

  template() {
    const { state, reason } = this;
    const { name, size } = this.options.file;
    const isOpen = state === 'waiting' || state === 'sending';
    const icon = state === 'sent' ? 'ok' : getFileIconFromExtension(getExtensionFromFileName(name)) || 'file';
    return html`<i class="icon icon-${icon}"></i>
      <span class="upload-item__name" title="${name}">${name}</span>
      <span class="upload-item__size">${formatFileSize(size)}</span>
      ${
        state === 'failed' &&
        html`<button class="btn btn-flat js-retry" type="button">${t('main:upload.retry')}</button>`
      }
      ${iconButton('icon-close', `${t(isOpen ? 'main:upload.cancel' : 'main:upload.delete')}${colon()}${name}`, { class: 'js-remove' })}
      ${
        isOpen &&
        html`<div
          class="mat-progress-bar upload-item__progress"
          role="progressbar"
          aria-label="${t('main:upload.statusUploading')}"
        >
          <div style="width: 0"></div>
        </div>`
      }
      ${reason && html`<p class="upload-item__error" role="alert">${reason}</p>`}`;
  }

  async start(): Promise<void> {
    const { file, send } = this.options;
    // Each attempt has its own controller, and the local signal keeps belonging to this attempt
    // after a retry has replaced `sending`.
    const { signal } = (this.sending = new AbortController());
    this.show('sending');
    try {
      const answer = await send(file, { signal, onProgress: (part) => this.showProgress(part) });
      if (signal.aborted) return;
      this.show('sent');
      // The state has to change before the event: the list counts the items that are "sending" to
      // find room for the next one.
      this.triggerMethod('sent', answer, file);
    } catch (error) {
      if (signal.aborted) return;
      this.show('failed', (error as Error).message);
      this.triggerMethod('failed', error, file);
    }
  }

  onBeforeDestroy() {
    this.sending?.abort();
  }

  /**
   * Drawing replaces the buttons, so focus inside the item would be lost. It goes to the first
   * button: retry after a failure, otherwise the one that removes. Without a `reason` the earlier
   * one is cleared.
   */
  show(state: State, reason = ''): void {
    const hadFocus = this.el.contains(document.activeElement);
    this.state = state;
    this.reason = reason;
    this.render();
    if (hadFocus) this.el.querySelector('button')!.focus();
  }

  private showProgress(part: number): void {
    const bar = this.el.querySelector<HTMLElement>('.upload-item__progress');
    // The bar exists only while the item waits or is sent.
    if (!bar) return;
    const percent = Math.round(part * 100);
    bar.ariaValueNow = String(percent);
    (bar.firstElementChild as HTMLElement).style.width = `${percent}%`;
  }
}
