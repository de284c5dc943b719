import { toolLook, type EditorPlugin } from './plugin';

/** Makes the library's search fit for a long text in a frame that doesn't scroll. */
export const findingPlugin: EditorPlugin = {
  name: 'finding',

  controls: () => ({
    replace: { ...toolLook('icon-arrows-cw', 'Replace'), command: 'openReplaceDialog' },
  }),

  init({ jodit }) {
    let field: HTMLElement | undefined;
    const inSearch = <E extends HTMLElement>(name: string) =>
      jodit.container.querySelector<E>(`.jodit-ui-search [data-ref="${name}"]`)!;
    const textOf = (name: string) => inSearch<HTMLInputElement>(name).value.toLowerCase();
    /** Places in the text that was written last, such as "Dupont" in "Dupont SA": they aren't to be replaced again. */
    let written = 0;
    /** Nothing follows them. */
    let isThrough = false;
    const passWritten = () => {
      if (written === 0) return;
      written -= 1;
      jodit.e.fire('searchNext');
    };
    const onReplaced = () => {
      const count = textOf('replace').split(textOf('query')).length - 1;
      const [current, last] = ['current', 'count'].map((name) => Number(inSearch(name).textContent));
      isThrough = count > 0 && current! + count > last!;
      written = isThrough ? 0 : count;
      passWritten();
    };
    // The library takes an answer of false for a veto.
    const searchOn = () => void (isThrough = false);
    const holdThrough = (event: Event) => {
      if (!isThrough || !(event.target as Element).closest('[data-ref="replace-btn"]')) return;
      event.preventDefault();
      event.stopPropagation();
    };
    for (const type of ['pointerdown', 'mousedown', 'click'])
      jodit.container.addEventListener(type, holdThrough, { capture: true });
    jodit.container.addEventListener('input', searchOn, { capture: true });
    // Left to the library, Enter closes the search, and a second one takes the place of what was found.
    const onKey = (event: KeyboardEvent) => {
      const target = event.target as HTMLElement;
      if (event.key !== 'Enter' || event.isComposing || !target.matches('.jodit-ui-search input')) return;
      event.preventDefault();
      event.stopPropagation();
      field = target;
      if (target.dataset.ref === 'query') jodit.e.fire(event.shiftKey ? 'searchPrevious' : 'searchNext');
      else jodit.container.querySelector<HTMLElement>('[data-ref="replace-btn"]')?.click();
    };
    jodit.container.addEventListener('keydown', onKey, { capture: true });
    const stayInField = () => field?.isConnected && field.focus({ preventScroll: true });
    jodit.e
      .on('changeSelection', stayInField)
      .on('mousedown', () => (field = undefined))
      // Whoever has undone it may replace it again.
      .on('mousedown searchNext searchPrevious afterCommand', searchOn)
      .on('afterFindAndSelect', passWritten)
      .on('afterFindAndReplace', onReplaced)
      .on('afterFindAndSelect afterFindAndReplace', () => {
        jodit.selection.range.startContainer.parentElement?.scrollIntoView({ block: 'center' });
        stayInField();
      });
  },
};
