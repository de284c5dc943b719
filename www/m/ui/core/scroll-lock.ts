const CLASSES = ['zelk-body--force-scrollbar', 'zelk-body--prevent-scroll'];
let locks = 0;

/** Keeps the page behind a dialog where it is; the answer lets it go. */
export function lockScroll(): () => void {
  if (!locks++) {
    const { documentElement: page, body } = document;
    // The page keeps the room of a scrollbar that goes, or all of it would jump.
    if (page.clientWidth < window.innerWidth) page.style.scrollbarGutter = 'stable';
    body.classList.add(...CLASSES);
  }
  let locked = true;
  return () => {
    if (!locked) return;
    locked = false;
    if (--locks) return;
    document.documentElement.style.scrollbarGutter = '';
    document.body.classList.remove(...CLASSES);
  };
}
