/*
 * Keeps a reader's place in the comments of a document and hands those comments out in batches.
 * Setting a bookmark first looks up the entry and stores under its docid. The batches start from
 * the bookmark that the client sends along, not from the stored one.
 */
import { isoDate } from '../../core/dates';
import type { ClassicModule } from '../../core/classic-module';
import { commentsOf, entryOf, readingOf } from '../../sources/source-index';

export default {
  get_sticky_comment(call) {
    const masterid = call.asked.text('master_id');
    const bookmark = readingOf(call).bookmarks.get(masterid);
    return { YUIParam: { stickyComment: bookmark ? { ...bookmark, masterid } : false } };
  },

  set_sticky_comment(call) {
    const { asked } = call;
    const { docid } = entryOf(call, asked.text('master_id'));
    readingOf(call).bookmarks.set(docid, {
      commentid: asked.text('comment_id'),
      date: asked.text('comment_date'),
    });
    return {};
  },

  /** The offset counts from the beginning or from the end; with a bookmark, from that, which is the first of the later ones. */
  otherFilComments(call) {
    const { asked } = call;
    const all = commentsOf(call, entryOf(call, asked.text('masterid')));
    const isEarlier = asked.text('direction') === 'prec';
    // With ten comments and the bookmark at index 3, the earlier ones are 2, 1, 0, nearest first,
    // and the later ones 3 to 9. An id that isn't found gives -1, and both directions then cover
    // the whole list.
    const bookmark = all.findIndex(({ docid }) => docid === asked.text('from_stick_id'));
    const ahead = isEarlier
      ? all.slice(0, bookmark < 0 ? undefined : bookmark).toReversed()
      : all.slice(Math.max(0, bookmark));
    const offset = asked.number('offset') ?? 0;
    const batch = ahead.slice(offset, offset + (asked.number('nbmaxcomments') || 10));
    const next = offset + batch.length;
    // An earlier batch was cut nearest first, so it is turned back into the order of the list.
    const coms = (isEarlier ? batch.toReversed() : batch).map(({ date, ...comment }) => ({
      ...comment,
      date_article: isoDate(date),
    }));
    return { YUIParam: { next, remaining: Math.max(0, ahead.length - next), coms } };
  },
} satisfies ClassicModule;
