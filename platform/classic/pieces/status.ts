import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { badRequest } from '../../core/refusal';
import type { CapturedDocument } from '../../data/captured';
import { DOCUMENT_STATUSES } from '../../data/types';
import { statuses } from '../../data/vocabulary';
import { IN_TRASH } from '../../domain/documents';
import { status } from './table';

export type Status = CapturedDocument['status'];

const TONES: Partial<Record<Status, Parameters<typeof status>[1]>> = {
  prop: 'warn',
  validated: 'info',
  publie: 'good',
  refuse: 'bad',
  trash: 'bad',
};

export const statusName = (call: Call, code: Status) => call.say(statuses[code]);

/** The statuses that a document can be given, with their names, in the order of the work. */
export const statusChoices = (call: Call) =>
  Object.fromEntries(DOCUMENT_STATUSES.map((code) => [code, statusName(call, code)]));

/** How a status shows: in a line of the list, and inside "status_<id>" of a document. */
export const statusDisplay = (call: Call, code: Status) =>
  html`<span data-status="${code}">${status(statusName(call, code), TONES[code])}</span>`;

/** Checks the right and the code; the dates and the history follow, as they do for the REST API. */
export function setStatus(call: Call, document: CapturedDocument, code: string): CapturedDocument {
  // It would bring back, without a word, what a colleague has deleted meanwhile. Administrators have their own way.
  if (document.status === 'trash') throw badRequest(IN_TRASH);
  return call.change('capitalized-documents', document, { status: code });
}
