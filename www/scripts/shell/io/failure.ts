import { cleanHtml, html, type Html } from '@/lib/html';
import { reasonOf, ServerFailure } from '@/lib/server';
import { htmlLabel, T, TF } from '@classic/shell/labels';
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

const isRefusal = (answer?: object): answer is JsonAnswer =>
  (answer as JsonAnswer | undefined)?.respType === 'error';

/** The answer in which the platform refused a request, whichever part of the page had sent it. */
export function refusalOf(error: unknown): JsonAnswer | undefined {
  const answer =
    error instanceof ServerFailure ? error.responseJSON : (error as RequestFailure | null)?.answer;
  return isRefusal(answer) ? answer : undefined;
}

export const isAborted = (error: unknown) => error instanceof RequestFailure && error.kind === 'aborted';

export const isMissing = (error: unknown) =>
  (error instanceof RequestFailure ? error.response : (error as ServerFailure | null))?.status === 404;

/** What went wrong with a response, in words. */
export function showStatutError(response?: IoResponse): string {
  if (response?.changedFile) return TF('main_error_file_changed', response.changedFile);
  if (!response?.status) return T('main_error_unreachable');
  if (response.status < 400) return T('main_error_unreadable');
  return reasonOf(response) || TF('main_error_status', response.status);
}

/** What the user is told about any failure. One that isn't a request's is a fault of ours, and is logged too. */
export function describeFailure(error: unknown): Html {
  if (!(error instanceof RequestFailure || error instanceof ServerFailure)) {
    console.error(error);
    return htmlLabel('error_occurred');
  }
  const response = error instanceof RequestFailure ? error.response : error;
  // The page's own address asks who one is. In another tab: what was typed in this one isn't saved.
  if (response.status === 401)
    return html`${T('main_session_ended')} <a href="" target="_blank">${T('main_sign_in')}</a>`;
  const refusal = refusalOf(error);
  if (!refusal) {
    const reason = reasonOf(response);
    return reason ? html`${reason}` : html`${htmlLabel('ajax_error')} : ${showStatutError(response)}`;
  }
  // A refusal may quote what was typed.
  const message = refusal.YUIParam?.error;
  return message ? cleanHtml(message) : htmlLabel('error_occurred');
}
