import type { Call } from './call';
import type { Words } from './words';

/** How a form asks for a member of a resource. */
export interface FormField {
  /** The editor: "Text", "TextArea", "Number", "Checkbox", "Select", "Date" … */
  type: string;
  title: Words;
  /** What a "Select" offers, by value. */
  choices?: Record<string, Words>;
  /** The value of a new item. */
  value?: unknown;
  required?: boolean;
}

/** The description of a resource's forms, as "/contexts/<type>" answers it. */
export const formContext = (type: string, fields: Record<string, FormField>) => (call: Call) => ({
  '@id': `/rest/contexts/${type}`,
  '@type': 'Context',
  '@context': {
    '@form': Object.fromEntries(
      Object.entries(fields).map(([name, { title, choices, ...field }]) => [
        name,
        {
          ...field,
          title: call.say(title),
          ...(choices && { choices: call.sayAll(choices) }),
        },
      ]),
    ),
  },
});
