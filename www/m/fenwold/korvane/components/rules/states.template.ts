import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';

export const waiting = () =>
  html`<div class="rules-note" role="status">${waitingBar()} ${t('main:dialog.wait')}</div>`;

/** Its button has the class "js-retry". */
export const failure = (message: string) =>
  html`<div class="rules-note" role="alert">
    ${message}
    <button type="button" class="btn btn-flat btn-primary js-retry">${t('main:tree.retry')}</button>
  </div>`;

/** The head of what stands in the list's place; its button has the class "js-back". */
export const panelHead = (title: string) =>
  html`<div class="rules-panel__head">
    <h2>${title}</h2>
    <button type="button" class="btn btn-flat btn-primary js-back">
      <i class="icon-arrow-back" aria-hidden="true"></i>${t('korvane:rules.back')}
    </button>
  </div>`;
