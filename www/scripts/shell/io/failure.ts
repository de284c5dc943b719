import { cleanHtml, html, type Html } from '@/lib/html';
import { htmlLabel, T } from '@classic/shell/labels';
import type { JsonAnswer } from './answer';
import type { IoResponse } from './transport';

/** Why a request gave nothing to work with. */
export type FailureKind =
  | 'refused' // an answer of the type "error"
  | 'status'
  | 'unreachable'
  | 'unreadable'
  | 'aborted'; // its owner has ended: nobody is waiting

export class RequestFailure extends Error {
  constructor(
    readonly kind: FailureKind,
    readonly response: IoResponse,
    readonly answer?: JsonAnswer,
  ) {
    super(`A classic request failed: ${kind} (${response.status})`);
  }
}

export const isAborted = (error: unknown) => error instanceof RequestFailure && error.kind === 'aborted';

/** What the platform says about a failure, where it does. */
function explanation({ responseText }: IoResponse): string | undefined {
  try {
    const text: unknown = JSON.parse(responseText)['hydra:description'];
    return typeof text === 'string' ? text : undefined;
  } catch {
    return undefined;
  }
}

/** What went wrong with a response, in words. */
export function showStatutError(response?: IoResponse): string {
  if (!response?.status) return T('main_error_unreachable');
  if (response.status < 400) return T('main_error_unreadable');
  return explanation(response) ?? `${response.status} ${response.statusText}`.trim();
}

/** What the user is told about any failure. One that isn't a request's is a fault of ours, and is logged too. */
export function describeFailure(error: unknown): Html {
  if (!(error instanceof RequestFailure)) {
    console.error(error);
    return htmlLabel('error_occurred');
  }
  // The page's own address asks who one is, and then leads back.
  if (error.response.status === 401)
    return html`${T('main_session_ended')} <a href="">${T('main_sign_in')}</a>`;
  if (error.kind !== 'refused') return html`${htmlLabel('ajax_error')} : ${showStatutError(error.response)}`;
  // A refusal may quote what was typed.
  const message = error.answer?.YUIParam?.error;
  return message ? cleanHtml(message) : htmlLabel('error_occurred');
}
