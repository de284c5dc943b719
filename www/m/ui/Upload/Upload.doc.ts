/*
 * Describes the upload widget for the documentation, with two examples that can be tried. They use
 * a subclass that replaces only the request: it reports progress on a timer and then answers or
 * throws, so the list, the bar and the retry run through the widget's own code.
 */
import type { WidgetDoc } from '@/ui/core/widget-doc';
import Upload from './Upload.view';

/** The documentation keeps nothing: it only plays the way to a server. */
class ExampleUpload extends Upload {
  /**
   * Each step waits 120 ms, and the eleven steps from 0 to about 1 take some 1.3 seconds. The last
   * sum falls just short of 1, which the item still rounds to 100 percent.
   */
  protected async send(file: File, { onProgress }: Parameters<Upload['send']>[1]): Promise<unknown> {
    for (let part = 0; part <= 1; part += 0.1) {
      onProgress?.(part);
      await new Promise((resolve) => setTimeout(resolve, 120));
      // 0.5 itself doesn't pass, so the refusal comes at 0.6, and the item shows this message as
      // its reason.
      if (part > 0.5 && /\bfail/i.test(file.name)) throw new Error('The server refused this file.');
    }
    return { id: file.name };
  }
}

export default {
  name: 'Upload',
  set: 'Material look',
  text: 'Takes files that are chosen or dropped, and sends them. What didn’t arrive stays, with the reason, and can be sent again.',
  examples: [
    { title: 'One file', view: () => new ExampleUpload({ url: '', accept: '.csv' }) },
    {
      title: 'Several files',
      text: 'A file whose name begins with “fail” is refused.',
      // Without `multiple`, each new choice would clear the list first.
      view: () => new ExampleUpload({ url: '', multiple: true }),
    },
  ],
  options: [
    { name: 'url, fieldName, data', text: 'Where files go, under which name, and what goes with them.' },
    { name: 'accept, multiple', text: 'As with any input of files.' },
    { name: 'selectLabel, dropLabel', text: 'The texts of the area.' },
  ],
  events: [
    { name: 'upload:success', text: 'The server’s answer, and the file.' },
    { name: 'upload:error', text: 'The error, and the file.' },
    { name: 'upload:remove', text: 'The file that the user took away.' },
  ],
  methods: [
    { name: 'addFiles(files)', text: 'Sends files as if they had been chosen here.' },
    { name: 'clear()', text: 'Empties the list, and stops what is on its way.' },
    { name: 'clearSent()', text: 'Takes away what has arrived, for those who show it themselves.' },
    { name: 'hasUnsent()', text: 'Whether a file is on its way, or has to be sent again.' },
    { name: 'choose()', text: 'Lets the user choose a file.' },
  ],
} satisfies WidgetDoc;
