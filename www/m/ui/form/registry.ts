import type { EditorClass, EditorType } from './schema';

const editors = new Map<string, EditorClass>();

/** Lets schemas ask for an editor by its name. Each editor's module does it when it is loaded. */
export function registerEditor(name: EditorType, editor: EditorClass): void {
  editors.set(name, editor);
}

export function editorClass(type: EditorType | EditorClass = 'Text'): EditorClass {
  const editor = typeof type === 'string' ? editors.get(type) : type;
  if (!editor) throw new Error(`The form editor "${type as string}" isn't loaded: import its module`);
  return editor;
}
