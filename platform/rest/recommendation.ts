import { badRequest } from '../core/refusal';
import { routes } from '../core/resource';
import { words } from '../core/words';

/** Recommending documents by e-mail; no e-mail is really sent. */
export default routes({
  'GET /newsletters/getAdvancedRecommendation': () => ({
    presentation: { preferences: {}, mode: 'summary', recommendation_message: null },
  }),
  'POST /capitalized-documents/advanced-recommendation'(call) {
    const documents = call.asked.list('documents');
    if (documents.length === 0 || call.asked.list('recipients').length === 0) {
      throw badRequest(words('Nobody would get anything.', 'Personne ne recevrait rien.'));
    }
    for (const id of documents) call.find('capitalized-documents', id);
    return { sent: documents.length };
  },
});
