import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

type Level = 'danger' | 'warning';

interface AlertParams {
  /** The status of the failed request, or "custom". */
  status?: number | string;
  /** The status of the request behind an alert with a subtitle of its own: where no reason is known, it tells one. */
  cause?: number;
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

const findKnown = (status: number | string = '', isPart = false) =>
  status === 0 && !navigator.onLine ? OFFLINE : isPart ? MISSING : KNOWN[status];

/** Tells the user why a request failed. */
export default class AlertGenericView extends View<{ params?: AlertParams }> {
  template() {
    const { status, isPart, cause, ...own } = this.options.params ?? {};
    const known = findKnown(status, isPart);
    const [level, name] = known ?? [own.level ?? 'danger', 'alert'];
    const text = (part: 'subtitle' | 'message', of = name) => t(`main:alertGeneric.${of}-${part}`);
    const reason = findKnown(cause, cause === 404)?.[1];
    const why = reason ? `${text('subtitle', reason)} ${text('message', reason)}` : text('message');
    return html`<div class="alert alert--${level}" role="alert">
        <i class="icon icon-cancel-circle"></i>
        <strong>${(!known && own.subtitle && t(own.subtitle)) || text('subtitle')}</strong>
      </div>
      <p>${(!known && own.message && t(own.message)) || why}</p>`;
  }
}
