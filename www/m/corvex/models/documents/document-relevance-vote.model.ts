import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel } from '@/lib/mvc';

export interface VotesDetails {
  /** How many votes there are for each score; nobody votes 0. */
  votes: number[];
  totalVotes: number;
  average: number | null;
  currentUserVote?: number;
}

/** What people think of a document's relevance; documents answer for their votes. */
export default class DocumentRelevanceVote extends RelationalModel<VotesDetails> {
  static type = Consts.TYPE_DOCUMENT_RELEVANCE_VOTE;
}

App.setModels({ DocumentRelevanceVote });
