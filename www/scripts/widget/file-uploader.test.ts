import { expect, it } from 'vitest';
import { html } from '@/lib/html';
import { DDFileUploader } from './file-uploader';

it('tells a failure in its drop zone, or in a message once the user has left that', () => {
  const uploader = new DDFileUploader({ url: '/ajax.php' });
  const form = document.body.appendChild(uploader.render());
  uploader.onError(html`Too large`);
  const findMessage = () => document.querySelector('.labelDialogInform')?.textContent;
  expect([
    form.querySelector('.dropzone-container.error .dropzone-label-small')?.textContent,
    findMessage(),
  ]).toEqual(['Too large', undefined]);
  form.remove();
  uploader.onError(html`Too late`);
  expect(findMessage()).toBe('Too late');
});
