import App from '@/app';
import Consts from '@/consts';
import { RelationalModel } from '@/lib/mvc';

/** What somebody thinks of a document's relevance; documents answer for their votes. */
export default class DocumentRelevanceVote extends RelationalModel {
  static type = Consts.TYPE_DOCUMENT_RELEVANCE_VOTE;
}

App.setModels({ DocumentRelevanceVote });
