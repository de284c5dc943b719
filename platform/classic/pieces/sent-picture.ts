import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import { badRequest } from '../../core/refusal';
import { words } from '../../core/words';

/** The picture of a chart that the page has drawn and sends along. */
export function sentPicture({ body }: Call): string {
  const image = asText(body.image);
  if (/^data:image\/jpeg;base64,[\w+/=]+$/.test(image)) return image;
  throw badRequest(words('This is no picture.', 'Ce n’est pas une image.'));
}
