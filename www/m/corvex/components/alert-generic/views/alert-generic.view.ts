import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

type Level = 'danger' | 'warning';

interface AlertParams {
  /** The status of the failed request, or "custom". */
  status?: number | string;
  /** What is missing is something that the page asked for, not the page. */
  isPart?: boolean;
  level?: Level;
  subtitle?: string;
  message?: string;
}

/** Statuses that say more than that something went wrong. */
const KNOWN: Record<string, [Level, string]> = {
  400: ['danger', 'alert'],
  401: ['warning', 'unauthorized'],
  403: ['warning', 'forbidden'],
  404: ['danger', 'notfound'],
  500: ['danger', 'alert'],
};

const MISSING: [Level, string] = ['warning', 'missing'];
/** Nobody is to blame, and the administrator can't help. */
const OFFLINE: [Level, string] = ['warning', 'offline'];

/** Tells the user why a request failed. */
export default class AlertGenericView extends View<{ params?: AlertParams }> {
  template() {
    const { status = '', ...params } = this.options.params ?? {};
    const isOffline = status === 0 && !navigator.onLine;
    const known = isOffline ? OFFLINE : params.isPart ? MISSING : KNOWN[status];
    const [level, name] = known ?? [params.level ?? 'danger', 'alert'];
    const text = (part: 'subtitle' | 'message') =>
      t((!known && params[part]) || `main:alertGeneric.${name}-${part}`);
    return html`<div class="alert alert--${level}" role="alert">
        <i class="icon icon-cancel-circle"></i>
        <strong>${text('subtitle')}</strong>
      </div>
      <p>${text('message')}</p>`;
  }
}
