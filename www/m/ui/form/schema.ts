import type { Html } from '@/lib/html';
import type Editor from './editor';

export type Values = Record<string, unknown>;

export interface FieldError {
  type: string;
  /** A text or its key. */
  message: string;
  /** The editor shows it itself, where it belongs. */
  isShown?: boolean;
}

/** What is wrong with a form, by the names of its fields. */
export type FormErrors = Record<string, FieldError>;

type Check = (value: unknown, values: Values) => FieldError | null | undefined;

export type Validator =
  | 'required'
  | 'email'
  | 'url'
  | Check
  | { type: 'required' | 'email' | 'url'; message?: string }
  | { type: 'regexp'; regexp: RegExp; message?: string }
  | { type: 'range'; min?: number; max?: number; message?: string };

/** What every field can say, whatever edits it. Texts may be keys. */
export interface FieldOptions {
  /** Without one, the label is made of the field's name; an empty one leaves it out. */
  title?: string | null;
  titleHTML?: Html;
  noLabel?: boolean;
  /** Below the field. */
  help?: string;
  /** Between the label and the field. */
  hint?: string;
  fieldClass?: string;
  /** Attributes of the input. */
  editorAttrs?: Record<string, string | number | boolean>;
  validators?: readonly Validator[];
  /** The value where there is none. */
  defaultValue?: unknown;
}

/**
 * The editors by the names under which schemas ask for them, with their own options. Each editor's module adds its own:
 *
 *   declare module '@/ui/form/schema' {
 *     interface EditorSchemas { Date: { time?: boolean } }
 *   }
 */
// oxlint-disable-next-line typescript/no-empty-object-type, typescript/no-empty-interface -- filled by the editors
export interface EditorSchemas {}

export type EditorType = keyof EditorSchemas;

// Editors are constructed with the options that their own schema declares.
// oxlint-disable-next-line typescript/no-explicit-any
export type EditorClass = new (options?: any) => Editor;

type Typed = { [T in EditorType]: { type: T } & EditorSchemas[T] }[EditorType];

/** One field: its editor, "Text" when none is named, and what the editor needs. */
export type FieldSchema = FieldOptions & (Typed | { type?: undefined } | { type: EditorClass });

export type Schema = Record<string, FieldSchema>;
