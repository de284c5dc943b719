import { readForm } from './form';
import { badRequest } from './refusal';
import { words } from './words';

/**
 * The values of a request's body. The client sends some JSON under the content type of a form, so the text itself
 * tells which of the two it is. Uploaded files are `File` values beside the other fields.
 */
export async function readBody(contentType: string, bytes: Buffer): Promise<unknown> {
  if (bytes.length === 0) return {};
  try {
    if (contentType.startsWith('multipart/form-data')) {
      const form = await new Response(new Uint8Array(bytes), {
        headers: { 'content-type': contentType },
      }).formData();
      return readForm(form);
    }
    const text = bytes.toString('utf8');
    const isJson = contentType.includes('json') || /^\s*[[{]/.test(text);
    return isJson ? JSON.parse(text) : readForm(new URLSearchParams(text));
  } catch {
    throw badRequest(words('The request can’t be read.', 'La requête est illisible.'));
  }
}
