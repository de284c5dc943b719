import type { FieldSchema, Schema, Validator, Values } from './schema';

/** A field as the server describes it. */
interface ContextField {
  type: string;
  title: string;
  /** The labels of what can be chosen, by value. */
  choices?: Record<string, string>;
  /** The value of a new item. */
  value?: unknown;
  required?: boolean;
  help?: string;
}

/** The `@form` of a resource's context. */
export type FormContext = Record<string, unknown>;

export function getContextFieldDef(name: string, context: FormContext = {}): ContextField | undefined {
  return context[name] as ContextField | undefined;
}

/** One field as a form needs it, with the value of a new item. */
export function getOneFieldFromContext(
  name: string,
  context?: FormContext,
): { schema: FieldSchema; data: unknown } | undefined {
  const field = getContextFieldDef(name, context);
  if (!field) return undefined;
  const { choices, required, value, ...rest } = field;
  const validators: Validator[] = required ? ['required'] : [];
  const schema = { ...rest, ...(choices && { options: choices }), validators } as FieldSchema;
  return { schema, data: value };
}

/** The schema and the first values of the named fields; those that the server doesn't describe are left out. */
export function getFieldsFromContext(
  fieldNames: readonly string[],
  context?: FormContext,
): { schema: Schema; data: Values } {
  const schema: Schema = {};
  const data: Values = {};
  for (const name of fieldNames) {
    const field = getOneFieldFromContext(name, context);
    if (!field) continue;
    schema[name] = field.schema;
    data[name] = field.data;
  }
  return { schema, data };
}
