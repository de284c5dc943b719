import { RequestFailure } from '@classic/shell/io/failure';
import { send, type TransportOptions } from '@classic/shell/io/transport';

const ID = /^[\w.-]+$/;

export const isStoredPicture = (address: string) => /data\.php.qiv_id=/.test(address);

/**
 * Has the platform keep a picture, given by its address or as the file of a form (or of the form with that id).
 * `onStored` gets the copy's address; when there is no copy, the answer rejects instead.
 */
export async function uploadStorageServer(
  isAddress: boolean,
  source: string | HTMLFormElement,
  onStored: (address: string) => void,
): Promise<void> {
  const [url, options]: [string, TransportOptions] =
    isAddress && typeof source === 'string'
      ? ['data.php?action=store&media_type=image', { data: { path: source } }]
      : ['data.php?action=store_upload&getid=true&media_type=image', { form: { id: source, upload: true } }];
  const id = await new Promise<string>((resolve, reject) => {
    send(url, { method: 'POST', ...options }, (outcome, response) => {
      const text = response.responseText.trim();
      if (outcome === 'success' && ID.test(text)) resolve(text);
      else reject(new RequestFailure(outcome === 'success' ? 'unreadable' : 'status', response));
    });
  });
  onStored(`data.php?qiv_id=${id}`);
}
