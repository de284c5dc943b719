/**
 * Commands that act on ticked rows work before enough is ticked, too: the press says what is missing. Until then they
 * look fainter, and their hint says it.
 */
export function tellTicked(around: Element | null, count: number): void {
  for (const command of around?.querySelectorAll<HTMLElement>('[data-ticks]') ?? []) {
    const { dataset } = command;
    dataset.hint ??= command.title;
    const isReady = count >= Number(dataset.ticks);
    command.title = isReady ? '' : dataset.hint;
    command.classList.toggle('is-ready', isReady);
  }
}
