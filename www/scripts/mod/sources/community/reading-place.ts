/*
 * Works out which comments lie before, at or after a bookmark, and scrolls a list to one of them.
 */
import { parseDate } from './dates';
import type { StickyComment, TalkComment } from './protocol';

export const MARKS = ['stickycomment', 'before_stickycomment', 'sametime_stickycomment'] as const;

type Mark = (typeof MARKS)[number];

/** What stays in sight above a comment that is scrolled to. */
const CONTEXT = 30;
const SHORT_WAY = 50;

/** For each comment, the classes that tell where it stands from the bookmark. */
export function marksOf(comments: TalkComment[], sticky: StickyComment | false): Mark[][] {
  // The order of the list settles ties: once the bookmark is met, later comments of its second get
  // no marks.
  let isPast = false;
  return comments.map(({ docid, date_article }) => {
    if (!sticky || isPast) return [];
    const difference = parseDate(date_article).getTime() - parseDate(sticky.date).getTime();
    if (difference !== 0) return difference < 0 ? ['before_stickycomment'] : [];
    isPast = String(docid) === String(sticky.commentid);
    return isPast ? ['stickycomment'] : ['before_stickycomment', 'sametime_stickycomment'];
  });
}

export function scrollTo(scroller: HTMLElement, comment: HTMLElement, animate: boolean): void {
  // Offsets count from the first sibling, wherever the list itself lies: 500 against 100 gives
  // 370, which leaves 30 in sight above.
  const first = comment.parentElement!.querySelector<HTMLElement>(':scope > *')!;
  const top = Math.max(0, comment.offsetTop - first.offsetTop - CONTEXT);
  const glides = animate && Math.abs(top - scroller.scrollTop) > SHORT_WAY;
  if (glides && !matchMedia('(prefers-reduced-motion: reduce)').matches)
    scroller.scrollTo({ top, behavior: 'smooth' });
  else scroller.scrollTop = top;
}
