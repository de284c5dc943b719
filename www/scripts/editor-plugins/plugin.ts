import type { IControlType } from 'jodit/esm/types/index.js';
import { html } from '@/lib/html';
import type { EditorInstance } from './editor-instance';

/** What we add to the editing library: tools by their names, and what the running editor needs for them. */
export interface EditorPlugin {
  name: string;
  controls(editor: EditorInstance): Record<string, IControlType>;
  init(editor: EditorInstance): void;
}

/** A tool with one of our own icons. The library takes that for its text, and gives the button no name. */
export const toolLook = (icon: string, tooltip: string): IControlType => ({
  tooltip,
  template: (jodit) =>
    html`<i class="rich-editor__icon ${icon}" role="img" aria-label="${jodit.i18n(tooltip)}"></i>`.text,
});
