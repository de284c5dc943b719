/*
 * Records one relevance vote per person on a document and sums up the votes. Both routes answer
 * with the same summary, so a voter sees the new totals at once.
 */
import type { Call } from '../core/call';
import { badRequest } from '../core/refusal';
import { routes } from '../core/resource';
import { words } from '../core/words';

const SCORES = [1, 2, 3] as const;

function votesOf(call: Call): object {
  const { votes } = call.find('capitalized-documents');
  const scores = Object.values(votes);
  const count = (wanted: number) => scores.filter((score) => score === wanted).length;
  // Scores of 3, 3 and 2 add up to 8, which gives an average of 2.7 and counts of [0, 0, 1, 2].
  const sum = scores.reduce((total, score) => total + score, 0);
  return {
    '@type': 'DocumentRelevanceVote',
    // By score; nobody votes 0.
    votes: [0, ...SCORES.map(count)],
    totalVotes: scores.length,
    average: scores.length ? Math.round((sum / scores.length) * 10) / 10 : null,
    currentUserVote: votes[call.user.id],
  };
}

/** What people think of a document's relevance. */
export default routes({
  'GET /capitalized-documents/:id/votes': votesOf,
  'POST /capitalized-documents/:id/vote'(call) {
    const { votes } = call.find('capitalized-documents');
    const score = SCORES.find((value) => value === Number(call.body.vote));
    if (!score) throw badRequest(words('Vote from 1 to 3.', 'Votez de 1 à 3.'));
    // Votes are keyed by user, so voting again replaces the earlier score.
    votes[call.user.id] = score;
    return votesOf(call);
  },
});
