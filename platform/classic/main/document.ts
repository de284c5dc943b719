/*
 * Answers the requests around a single document: showing it, noting how far it was read, tagging
 * it and commenting on it. Most handlers are wrapped in about or changing, which hand them the
 * document, so the functions here deal only with what happens to it. Readings and comments are
 * kept per user, with dates in whole seconds.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { boxed } from '../../core/outside-markup';
import { words } from '../../core/words';
import { readingsOf } from '../../data/readings';
import { about, changing, DOCUMENTS, typed } from '../diff/document-access';
import { documentFragment, VIEWER_FILES } from '../diff/document-fragment';
import { jumpList, markRead } from '../diff/list-lines';
import { refuse } from '../pieces/answers';

/**
 * Makes one handler for each kind of reading. The field that names the document is "art_id" here,
 * unlike in the handlers below.
 */
const confirmReading = (isLong: boolean) =>
  about((document, { table, user }) => {
    const readings = readingsOf(document, table('users').all());
    // The date moves with each reading, but a long reading is never lowered: a short one after it
    // keeps isLong true.
    readings.set(user.id, {
      date: Math.floor(Date.now() / 1000),
      isLong: isLong || readings.get(user.id)?.isLong === true,
    });
    return { YUIParam: { result: true } };
  }, 'art_id');

export default {
  editArticle: about((document, call) => {
    // Opening a document already marks it as read, before any confirmation comes in.
    markRead(call, document.id);
    const options = {
      inList: call.asked.has('use_list'),
      mode: call.asked.text('view'),
      atDiscussion: call.asked.has('open_disc'),
    };
    return { jsFiles: VIEWER_FILES, html: documentFragment(call, document, options) };
  }),

  showArticleList: (call) => ({ html: jumpList(call) }),

  confirm_short_read: confirmReading(false),
  confirm_long_read: confirmReading(true),

  /** For platforms without hashtags. */
  saveTags: changing((document, call) => {
    // The number in the answer is taken from the document after the change, so it counts the new
    // tags.
    call.change(DOCUMENTS, document, { tags: call.asked.texts('tags') });
    return { html: html`${document.tags.length}` };
  }),

  /** The discussion as the server draws it, for pages without the front-end's. */
  add_discussion: about(({ id }, call) => {
    // Comments hang on a document through this text, which the filter below compares whole, so
    // both uses must be built alike.
    const [subject, content] = [`${DOCUMENTS}/${id}`, html`${typed(call, 'content').trim()}`.text];
    if (!content) return refuse(call, words('Write something first.', 'Écrivez quelque chose.'));
    call
      .table('comments')
      .add({ subject, user: call.user.id, date: Math.floor(Date.now() / 1000), content, parentId: null });
    // Read after the new comment was added, so that it is counted and drawn with the others.
    const comments = call.table('comments').filter((comment) => comment.subject === subject);
    return {
      html: html`<div data-total="${comments.length}">
        ${comments.map((comment) => html`<p>${boxed(comment.content)}</p>`)}
      </div>`,
    };
  }),
} satisfies ClassicModule;
