import '@/ui/form/editors/list.editor';
import type { FieldOptions, FieldSchema } from '@/ui/form/schema';
import './complex-login.editor';

/** A field as a source server's script describes it: like one of our schemas, with two additions. */
export type FieldDefinition = (FieldSchema | (FieldOptions & { type: 'Password' })) & {
  /** It shows, but isn't sent. */
  frontOnly?: boolean;
};

export type FieldDefinitions = Record<string, FieldDefinition>;

export function getSchemaFromDefinition(key: string, definition: FieldDefinition): FieldSchema {
  if (definition.type === 'Hidden') return { ...definition, noLabel: true, title: key };
  if (definition.type !== 'Password') return definition;
  // The browser must neither offer the user's own password here, nor show this one.
  const editorAttrs = { ...definition.editorAttrs, type: 'password', autocomplete: 'new-password' };
  return { ...definition, type: 'Text', editorAttrs };
}
