/*
 * Places the comments view in a document and passes its total on to the model and the list. Other
 * functions lead the reader to the discussion or to one comment, or post to a discussion that the
 * server draws and read the total from its markup.
 */
import { createView } from '@classic/bridges/views';
import { change } from '@classic/shell/io/ask';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { TMP } from '@classic/shell/page-state';
import { beginComment } from '@/corvex/components/comments/begin-comment';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type { Id } from '@/lib/mvc';
import { gotoScroll, smoothScroll } from './blocks';
import { isCurrent, isSame, rootOf } from './elements';
import { displayArticle, showCommentCount } from './list-link';

/**
 * One shared function, so that `off` finds it again and a document opened twice still has a single
 * listener.
 */
const tellList = (model: CapitalizedDocument) => showCommentCount(model.id!, model.get('nbComments') ?? 0);

export function initDiscussion(model: CapitalizedDocument): void {
  const id = model.id!;
  // A comment may arrive after its document has left the page: another list can hold it.
  model.off('change:nbComments', tellList);
  model.on('change:nbComments', tellList);
  void createView({
    target: byId(`discussion_${id}`),
    where: 'replace',
    component: 'comments',
    regionId: `discussion_${id}_view`,
    viewOptions: { model, idArticle: id },
    onRender(view) {
      view.on('totalCommentCount', (nbComments: number) => {
        // The toolbar follows the model, also when it comes later.
        model.set({ nbComments });
        showCommentCount(id, nbComments);
      });
      // Either a flag for the whole page or an attribute on the document's root asks for the
      // discussion.
      const isWanted = TMP.go_to_discussion || rootOf(id)?.hasAttribute('data-open-discussion');
      if (!isWanted || !isCurrent(id)) return;
      // Cleared by the current document alone, so another one that renders first doesn't use the
      // flag up.
      TMP.go_to_discussion = false;
      // Waits for the first total and then for the next frame before scrolling to the discussion
      // and starting a comment.
      view.once('totalCommentCount', () =>
        requestAnimationFrame(() => {
          gotoScroll(`#discussion_${id}`);
          beginComment(view.el);
        }),
      );
    },
  });
}

export function goToDiscussion(id: Id): void {
  // Compared before `cur_art_id` is set, or the document would look as if it were shown already.
  if (!isSame(window.cur_art_id, id)) displayArticle(id);
  window.cur_art_id = id;
  smoothScroll(`#discussion_${id}`);
  beginComment(byId(`discussion_${id}`));
}

export function gotoComment(id: Id | undefined, commentId: Id): void {
  const discussion = byId(`discussion_${id}`);
  const comment = discussion?.querySelector<HTMLElement>(`[id="comment-${commentId}"]`);
  // A reply may be folded away.
  if (!comment?.checkVisibility()) return smoothScroll(`#discussion_${id}`);
  // Lets a script focus the comment without adding it to the tab order. The focus doesn't scroll,
  // so the next line alone decides the position.
  comment.tabIndex = -1;
  comment.focus({ preventScroll: true });
  comment.scrollIntoView({ block: 'center' });
}

/** Posts to the discussion that the server draws. */
export async function postComment(
  id: Id,
  module: string,
  comment: { content: string; id_user: Id; name: string; mail: string },
) {
  const body = byId(`discussion_body_${id}`);
  const fields = { from_module: module, pres_mod: module, ...comment, page: 0, id_art: id };
  const answer = await change('main.add_discussion', fields);
  if (body) showFragment(body, asHtml(answer.html));
}

/** That discussion tells its total on the element that holds its comments. */
export function updateInputsNumber(id: Id): void {
  const total = byId(`discussion_body_${id}`)?.querySelector<HTMLElement>('[data-total]')?.dataset.total;
  // The text "0" is truthy, so a total of zero is shown; a missing or empty one changes nothing.
  if (total) showCommentCount(id, Number(total));
}
