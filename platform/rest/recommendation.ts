/*
 * Gives the starting values for a recommendation, and answers a submitted one with the number of
 * documents and the recipients that were not reached. Without documents the list of recipients is
 * taken as empty.
 */
import { routes } from '../core/resource';
import { findReceivers } from '../domain/recipients';

/** Recommending documents by e-mail; no e-mail is really sent. */
export default routes({
  'GET /newsletters/getAdvancedRecommendation': () => ({
    presentation: { preferences: {}, mode: 'summary', recommendation_message: null },
  }),
  'POST /capitalized-documents/advanced-recommendation'(call) {
    const documents = call.asked.list('documents');
    for (const id of documents) call.find('capitalized-documents', id);
    const recipients = documents.length > 0 ? call.asked.texts('recipients') : [];
    const { unreached } = findReceivers(recipients, 'mail', call);
    return { sent: documents.length, unreached };
  },
});
