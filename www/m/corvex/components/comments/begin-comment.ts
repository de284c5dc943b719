import { opensKeyboard } from '@/ui/core/returning-focus';
import { isWriting } from '@/ui/core/typing';

/** For whoever asks for the comments of a document and types at once: letters would be the page's commands. */
export function beginComment(comments?: Element | null): void {
  const field = comments?.querySelector<HTMLElement>('.comments__write .comment-write__text');
  if (field && !isWriting() && !opensKeyboard(field)) field.focus({ preventScroll: true });
}
