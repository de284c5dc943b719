import { opensKeyboard, returnFocusTo } from '@/ui/core/returning-focus';
import { isWriting } from '@/lib/typing';

/** Whoever asks for the comments of a document can write one at once. */
export function beginComment(comments?: Element | null): void {
  const field = comments?.querySelector<HTMLElement>('.comments__write .comment-write__text');
  if (field && !isWriting() && !opensKeyboard(field)) returnFocusTo(field, { preventScroll: true });
}
