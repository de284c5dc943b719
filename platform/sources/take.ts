import type { Call } from '../core/call';
import type { CapturedDocument } from '../data/captured';
import { record } from '../domain/documents';
import { applyRules } from '../rules/runs';

/** Takes a document found elsewhere into the platform, with what the client says of it. */
export function take(
  call: Call,
  id: string,
  values: object,
  own?: Partial<CapturedDocument>,
): CapturedDocument {
  call.need('editor');
  const { id: _id, ...found } = call.find('indexed-documents', id);
  const now = Math.floor(Date.now() / 1000);
  const document = call.table('capitalized-documents').add({
    ...found,
    // Nobody here has judged it yet.
    votes: {},
    authorComment: '',
    datetimePublish: 0,
    datetimeValidation: 0,
    rubriques: [],
    user: call.user.id,
    datetimeCapitalize: now,
    status: 'prop',
    origin: id,
    ...own,
  });
  record(call, `capitalized-documents/${document.id}`, { action: 'capitalize' });
  applyRules(call.change('capitalized-documents', document, values), call);
  return document;
}
