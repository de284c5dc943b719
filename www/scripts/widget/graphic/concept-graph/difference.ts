import type { JsonAnswer } from '@classic/shell/io/answer';
import { RequestFailure } from '@classic/shell/io/failure';
import type { ConceptDifference } from '@classic/widget/graphic/data';

/** The text of an answer is the graph itself, or a classic answer that holds it as `graphData`. */
export function readDifference(data: ConceptDifference | string): ConceptDifference {
  if (typeof data !== 'string') return data;
  const response = { status: 200, statusText: '', responseText: data };
  let answer: ConceptDifference & JsonAnswer<{ graphData?: ConceptDifference }>;
  try {
    answer = Object(JSON.parse(data));
  } catch {
    throw new RequestFailure('unreadable', response);
  }
  if (answer.respType === 'error') throw new RequestFailure('refused', response, answer);
  return answer.YUIParam?.graphData ?? answer;
}
