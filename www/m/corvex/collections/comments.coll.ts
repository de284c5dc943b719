/*
 * Loads the comments on one document or entity, whose model decides the address. The search text,
 * the replies and the parent comment only narrow the request.
 */
import App from '@/app';
import Comment, { commentsPath } from '@/corvex/models/comment.model';
import { onlySet, PageableCollection, type AnyModel, type Id } from '@/lib/mvc';

export interface CommentsOptions {
  /** The document or entity that is commented. */
  document: AnyModel;
  withReplies: boolean;
  q: string;
  /** "all" looks for replies too. */
  parentComment: Id;
}

export default class Comments extends PageableCollection<Comment, CommentsOptions> {
  static model = Comment;

  firstState() {
    return { pageSize: 1000 };
  }

  /**
   * Computed at each call, because the address depends on the document in the options. Without a
   * document the path is an empty string.
   */
  path() {
    const { document } = this.options;
    return document ? commentsPath(document) : '';
  }

  query() {
    const { q, withReplies, parentComment } = this.options;
    return onlySet({
      q: q,
      with_replies: withReplies,
      parent_comment: parentComment,
    });
  }
}

App.setCollections({ Comments });
