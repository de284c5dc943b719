import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words, type Words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { DOCUMENT_STATUSES } from '../../data/types';
import { status } from './table';

export type Status = CapturedDocument['status'];

const STATUSES: Record<Status, { name: Words; tone?: Parameters<typeof status>[1] }> = {
  prepa: { name: words('In preparation', 'En préparation') },
  collect: { name: words('Collected', 'Collecté') },
  prop: { name: words('Proposed', 'Proposé'), tone: 'warn' },
  validated: { name: words('Validated', 'Validé'), tone: 'info' },
  publie: { name: words('Published', 'Publié'), tone: 'good' },
  refuse: { name: words('Refused', 'Refusé'), tone: 'bad' },
  trash: { name: words('Deleted', 'Supprimé'), tone: 'bad' },
};

export const statusName = (call: Call, code: Status) => call.say(STATUSES[code].name);

/** The statuses that a document can be given, with their names, in the order of the work. */
export const statusChoices = (call: Call) =>
  Object.fromEntries(DOCUMENT_STATUSES.map((code) => [code, statusName(call, code)]));

/** How a status shows: in a line of the list, and inside "status_<id>" of a document. */
export const statusDisplay = (call: Call, code: Status) =>
  html`<span data-status="${code}">${status(statusName(call, code), STATUSES[code].tone)}</span>`;

/** Checks the right and the code; the dates and the history follow, as they do for the REST API. */
export const setStatus = (call: Call, document: CapturedDocument, code: string) =>
  call.change('capitalized-documents', document, { status: code });
