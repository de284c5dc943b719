/*
 * Shows the progress of a task in steps, with a message and a button to cancel it. Both ends of
 * the current step are worked out once, at construction; from rendering until destruction a timer
 * moves the bar from one towards the other. Cancelling blocks the view until the request fails, or
 * announces its success to the parent.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { iconButton } from '@/ui/core/icon-button';

export interface ExtractionProgress {
  step: number;
  total: number;
  /** A text, or its key in square brackets. */
  message?: string;
  taskId?: string;
}

const TICK = 2000;

/** How far the platform is with a document's videos. Between two steps the bar moves on by itself. */
export default class VideoListLoadingMessage extends View<ExtractionProgress> {
  declare private width: number;
  declare private lastWidth: number;
  declare private timer?: ReturnType<typeof setInterval>;

  preinitialize({ step, total }: ExtractionProgress) {
    const width = (steps: number) => (steps / total) * 100;
    // Step 1 of 4 starts at 25 and stops at 49, one short of the 50 at which step 2 begins, so the
    // bar doesn't claim a step that hasn't been reported.
    this.width = width(step);
    this.lastWidth = (step === total ? 100 : width(step + 1)) - 1;
  }

  className() {
    return 'videoList_wait';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    const stop = t('main:document-viewer.video-list.stop-process');
    const label = t('main:document-viewer.video-list.in-progress');
    return html`<div md-progress-bar aria-label="${label}"><div></div></div>
      ${iconButton('icon-cancel', stop, { 'mdc-icon-button': true, 'on-click': 'onClickStopProcess' })}
      <p class="videoList_wait-message">${this.getMessage() || label}</p>`;
  }

  onRender() {
    // A second rendering would otherwise leave the first timer running, and the bar would move
    // twice as fast.
    clearInterval(this.timer);
    this.advance();
    this.timer = setInterval(() => this.advance(), TICK);
  }

  onBeforeDestroy() {
    clearInterval(this.timer);
  }

  onClickStopProcess(): void {
    // Blocked before the request is sent, so that a second click can't send another. Only a
    // failure lifts the block.
    this.toggleDisabled(true);
    mainChannel
      .request('store:attachment:cancelMMServerTask', { id: this.options.taskId ?? '' })
      .done(() => this.triggerMethod('video-extraction:cancel'))
      .fail(() => this.toggleDisabled(false));
  }

  /** While it is being cancelled, there is nothing to press. */
  toggleDisabled(state: boolean): void {
    this.el.classList.toggle('videoList_wait-disabled', state);
    this.el.inert = state;
  }

  private advance(): void {
    const bar = this.el.querySelector<HTMLElement>('[md-progress-bar]')!;
    // Drawn before the width is raised, so the first call shows the true start. From 25 to 49, by
    // 0.5 every two seconds, takes 48 ticks, or 96 seconds.
    (bar.firstElementChild as HTMLElement).style.width = `${this.width}%`;
    bar.ariaValueNow = String(Math.round(this.width));
    this.width = Math.min(this.width + 0.5, this.lastWidth);
  }

  private getMessage(): string {
    const { message = '' } = this.options;
    // '[a.b]' is looked up as 'diff:a.b'. A text with brackets in only a part of it doesn't match
    // and is shown unchanged.
    const key = /^\[([^\]]+)\]$/.exec(message)?.[1];
    return key ? t(`diff:${key}`) : message;
  }
}
