/** Nothing is drawn anew for paper: the style sheet is told a graphic's size on the screen, and shrinks it whole. */
export function fitToPaper(node: HTMLElement, signal: AbortSignal): void {
  const measure = () => {
    node.style.setProperty('--screen-width', `${node.offsetWidth}px`);
    node.style.setProperty('--screen-height', `${node.offsetHeight}px`);
    node.classList.toggle('graphic--printed', node.offsetWidth > 0);
  };
  window.addEventListener('beforeprint', measure, { signal });
  signal.addEventListener('abort', () => node.classList.remove('graphic--printed'));
}
