import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';

/** The relevance that can be chosen: other levels when readers vote on it. -1 stands for none. */
export const getRelevanceLevels = (): readonly number[] =>
  getConfig('documentViewer.relevanceVoteActivated')
    ? Consts.ARRAY_FILTER_PERTINENCE_VOTE
    : Consts.ARRAY_FILTER_PERTINENCE;
