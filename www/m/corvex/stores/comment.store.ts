import Comments, { type CommentsOptions } from '@/corvex/collections/comments.coll';
import Comment from '@/corvex/models/comment.model';
import { isList, type AnyCollection, type AnyModel, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Store, {
  answerAtOnce,
  type ItemRequest,
  type ListRequest,
  type StoreAnswers,
  type StorePromise,
  type StoreRequest,
} from './store';

interface DeleteRequest extends StoreRequest<Comment> {
  model: Comment;
}

const METHOD_NOT_ALLOWED = 405;

const read = (answer: unknown) => Comment.fromAnswer(answer);
const changeCount = (change: number, document: AnyModel | undefined) => {
  const nbComments = document?.get('nbComments') as number | undefined;
  mainChannel.request('comments:updateTotalCommentCount', change, document);
  // Who has gone on to another document meanwhile finds the right number in the lists, too.
  if (nbComments !== undefined) document!.set({ nbComments: nbComments + change });
};

export class CommentStore extends Store<Comment, Comments> {
  static model = Comment;
  static collection = Comments;

  /** Every search answers with this list. */
  declare private commentsSearch: Comments;

  preinitialize(): void {
    super.preinitialize();
    this.commentsSearch = new Comments();
  }

  getCollection(request: ListRequest<Comments> & Pick<CommentsOptions, 'document'>): StorePromise<Comments> {
    return super.getCollection(request);
  }

  create(request: ItemRequest<Comment>): StorePromise<Comment> {
    const creation: ItemRequest<Comment> = {
      ...request,
      success(comment, status) {
        changeCount(1, (request.collection as Comments | undefined)?.options.document);
        request.success?.(comment, status);
      },
    };
    return super.create(creation);
  }

  addNewComment(message: string, document: AnyModel, list: Comments): StorePromise<Comment> {
    list.options.document = document;
    return this.create({ collection: list, data: { content: message } });
  }

  addNewReply(message: string, list: Comments, parent: Comment, document: AnyModel): StorePromise<Comment> {
    list.options.document = document;
    return this.create({
      collection: list,
      data: { parentId: parent.id, content: message },
      success: (reply) => void parent.get('replies').add(reply),
    });
  }

  searchComments(document: AnyModel | undefined, query: string): Comments | StorePromise<Comments> {
    const { commentsSearch: found } = this;
    if (!document) return found;
    const asked = { document, q: query, parentComment: 'all', withReplies: false };
    found.options = asked;
    return this.send(
      {},
      {
        about: found,
        accepts: isList,
        read(answer) {
          // The answer to an earlier search may come last.
          if (found.options === asked) found.reset(answer, { parse: true });
          return found;
        },
      },
    );
  }

  updateCommentOrReply(comment: Comment, message: string): StorePromise<Comment> {
    const request: StoreRequest<Comment> = {
      // Some servers don't let comments be changed.
      error(_comment, { status }, event) {
        if (status === METHOD_NOT_ALLOWED) event.preventDefault();
      },
    };
    return this.send(request, { about: comment, method: 'PUT', json: { content: message }, read });
  }

  /** Takes a comment away at once; it comes back when it can't be deleted. */
  deleteCommentById(request: DeleteRequest): StorePromise<Comment> {
    const { model } = request;
    const url = model.url();
    const subject = model.getSubject();
    const count = 1 + model.get('replies').length;
    const places: [list: AnyCollection, index: number][] = [];
    const remember = (_model: Comment, list: AnyCollection, { index }: { index: number }) => {
      places.push([list, index]);
    };
    model.on('remove', remember);
    // All lists let go of a model that says so.
    model.trigger('destroy', model, model.collection, {});
    model.off('remove', remember);

    const deletion: StoreRequest<Comment> = {
      ...request,
      success(_comment, status) {
        changeCount(-count, subject);
        request.success?.(model, status);
      },
      error(object, response, event) {
        for (const [list, at] of places) list.add(model, { at });
        request.error?.(object, response, event);
      },
    };
    void this.send(deletion, { about: model, method: 'DELETE', url, read: () => model });
    return answerAtOnce({}, model);
  }

  /** Reads a comment of a list that is loaded; the address of others isn't known. */
  getCommentById(id: Id): StorePromise<Comment> {
    return this.send({}, { about: Comment.findOrCreate({ id }), read });
  }

  /** A list for new comments on a document. */
  createEmptyCommentCollection(document: AnyModel): Comments {
    return new Comments([], { document });
  }
}

const operations = [
  'getCollection',
  'create',
  'addNewComment',
  'addNewReply',
  'searchComments',
  'updateCommentOrReply',
  'deleteCommentById',
  'getCommentById',
  'createEmptyCommentCollection',
] as const;

export default new CommentStore().answer('comments', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'comments', CommentStore, typeof operations> {
    /** Changes the number of comments that the comments on screen show, if they are about that document or entity. */
    'comments:updateTotalCommentCount'(change: number, about?: AnyModel): void;
  }
}
