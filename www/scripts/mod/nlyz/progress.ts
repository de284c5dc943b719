/*
 * Draws how far a computation is into a given element and brings that panel up to date on later
 * calls. The markup is built once with empty places, and every call then fills them from whatever
 * the partial record holds.
 */
import { T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { html } from '@/lib/html';
import type { AnalysisId } from './protocol';
import type { ReadRecord } from './record';

/**
 * Expects whole seconds, as a fraction would show in the last part: 3725 gives "1h 2min 5s".
 */
const formatDuration = (seconds: number) =>
  `${Math.floor(seconds / 3600)}h ${Math.floor((seconds % 3600) / 60)}min ${seconds % 60}s`;

/** Shows how far a computation is. A panel that is there is only brought up to date, so its button keeps the focus. */
export function drawProgress(
  place: HTMLElement,
  id: AnalysisId,
  record: Partial<ReadRecord>,
  cancel: () => void,
) {
  if (!place.querySelector('.workProgressNLYZ')) {
    showFragment(
      place,
      html`<div class="workProgressNLYZ classic-card">
        <h1 class="nlyz_title"></h1>
        <div class="nlyz_date"></div>
        <div class="waitMessage">${waitingMessage(null, true, true)}</div>
        <progress max="100" aria-label="${T('loading')}"></progress>
        <div class="nlyz_remainingTime">&nbsp;</div>
        <button type="button" id="cancelAnalyse_${id}" class="mdc-button mdc-button--outlined">
          ${T('cancel_refresh_nlyz')}
        </button>
      </div>`,
    );
    // Bound only with new markup, so repeated calls add no second listener and the `cancel` of the
    // first call stays in force.
    place.querySelector('button')!.addEventListener('click', cancel);
  }
  const { title, date, messageWait, remainingTime, progress } = record;
  const write = (selector: string, text?: string) =>
    text && place.querySelector(selector)!.replaceChildren(text);
  write('.nlyz_title', title);
  write('.nlyz_date', date);
  write('.loadingtext', messageWait || T('loading'));
  // Rounded before it is split, so 59.6 reads "0h 1min 0s" and not 60 seconds.
  if (remainingTime) write('.nlyz_remainingTime', formatDuration(Math.round(remainingTime)));
  // Unlike the remaining time, a progress of 0 is written.
  if (progress !== undefined) place.querySelector('progress')!.value = progress;
}
