import type { IControlType } from 'jodit/esm/types/index.js';
import type { EditorInstance } from './editor-instance';

/** What we add to the editing library: tools by their names, and what the running editor needs for them. */
export interface EditorPlugin {
  name: string;
  controls(editor: EditorInstance): Record<string, IControlType>;
  init(editor: EditorInstance): void;
}

/** One of our own icons, which the library takes as markup. */
export const toolIcon = (className: string) => () =>
  `<i class="rich-editor__icon ${className}" aria-hidden="true"></i>`;
