import { toolLook, type EditorPlugin } from './plugin';

/** Makes the library's search fit for a long text in a frame that doesn't scroll. */
export const findingPlugin: EditorPlugin = {
  name: 'finding',

  controls: () => ({
    replace: { ...toolLook('icon-arrows-cw', 'Replace'), command: 'openReplaceDialog' },
  }),

  init({ jodit }) {
    let field: HTMLElement | undefined;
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
      .on('afterFindAndSelect afterFindAndReplace', () => {
        jodit.selection.range.startContainer.parentElement?.scrollIntoView({ block: 'center' });
        stayInField();
      });
  },
};
