/*
 * Publishes the general rate bar and its mood, relevance, vote and truth kinds after the document
 * list functions.
 */
import './qivDiffGlobals';
import { publish } from '@classic/shell/publish';
import {
  qivMoodRateBar,
  qivRelevanceRateBar,
  qivRelevanceVoteRateBar,
  qivTruthRateBar,
} from '@classic/widget/rate-bar/kinds';
import { qivRateBar } from '@classic/widget/rate-bar/rate-bar';

export default publish({
  qivRateBar,
  qivRelevanceRateBar,
  qivTruthRateBar,
  qivMoodRateBar,
  qivRelevanceVoteRateBar,
});
