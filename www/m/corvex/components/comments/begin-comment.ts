import { dropTyping } from '@/ui/core/drop-typing';
import { opensKeyboard, returnFocusTo } from '@/ui/core/returning-focus';
import { collectTyping, isWriting } from '@/lib/typing';

/** Whoever asks for the comments of a document and types at once writes one. Letters would else be the page's commands. */
export function beginComment(comments?: Element | null): void {
  if (!comments || isWriting()) return;
  const typing = collectTyping(comments);
  const begin = () => {
    // They are still on their way, or have failed and can be asked for again.
    if (!comments.querySelector('.comments__list > *')) return;
    observer.disconnect();
    const field = comments.querySelector<HTMLElement>('.comments__write .comment-write__text');
    const typed = typing.end();
    if (typed === undefined) return;
    // Who may not write here may still be trying to.
    if (!field) return dropTyping();
    if (opensKeyboard(field)) return;
    returnFocusTo(field, { preventScroll: true });
    if (typed) document.execCommand('insertText', false, typed);
  };
  const observer = new MutationObserver(begin);
  observer.observe(comments, { childList: true, subtree: true });
  begin();
}
