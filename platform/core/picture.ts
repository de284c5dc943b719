import type { Field } from './fields';
import { asText } from './form';

/** The address under which the platform shows a stored picture. */
export const pictureAddress = (id: string) => id && `/data.php?qiv_id=${encodeURIComponent(id)}`;

/** A stored picture, named by its id or by its address. */
export const picture = (): Field<string> => (value) => {
  const text = asText(value);
  return new URLSearchParams(text.split('?')[1]).get('qiv_id') ?? text;
};
