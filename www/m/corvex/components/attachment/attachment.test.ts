/*
 * Renders the attachment list and the reader, and checks the elements that come out. The list test
 * follows one collection through an upload and a removal, while the reader test runs a table of
 * file names through the possible elements. Texts are compared by their translation keys.
 */
import { expect, it, vi } from 'vitest';
import Attachment from '@/corvex/models/attachment.model';
import { Collection } from '@/lib/mvc';
import type Form from '@/ui/form/form.view';
import AttachmentsListView from './attachment-list/attachment-list.view';
import AttachmentReaderView from './attachment-reader/attachment-reader.view';

it('lists the files of a new document, takes in what is uploaded, and lets it go again', () => {
  const collection = new Collection<Attachment>([new Attachment({ name: 'Report', isMain: true })]);
  const list = new AttachmentsListView({ collection, excludeMainAttachment: true }).render();
  const chips = () => [...list.el.querySelectorAll('.mat-chip')].map((chip) => chip.textContent.trim());
  // The collection has one model, but the filter hides it, so the view for an empty list appears.
  expect([chips(), list.$('.js-chips').text()]).toEqual([[], 'main:attachmentList.message.noAttachments']);
  list.$('.js-add').trigger('click');
  const form = list.getChildView('upload') as Form;
  // One doesn't push another out that is still on its way.
  expect(form.el.querySelector<HTMLInputElement>('[type="file"]')!.multiple).toBe(true);
  // Triggering the editor's event stands in for a real upload, so no file is sent.
  form.getEditor('file')!.trigger('upload:success', new Attachment({ fileName: 'figures.csv' }));
  expect(chips()).toEqual(['figures.csv']);
  list.$('.chip_deleteIcon').trigger('click');
  // The one model left is the main file, which was hidden all along but never removed.
  expect([chips(), collection.length]).toEqual([[], 1]);
});

// Each row gives a file name, the element expected for it, and whether a full-screen button is
// drawn.
it.each([
  ['page.pdf', 'object[type="application/pdf"]', true],
  ['talk.mp4', 'video', false],
  ['table.csv', 'object[type="text/csv"]', false],
  // Nothing in it may run.
  ['page.html', 'iframe[sandbox=""]', false],
  ['drawing.svg', 'img', false],
  ['photo.jpg', 'img', false],
  ['scan.tiff', 'object', false],
])('shows %s in the place of a text', (fileName, selector, canFill) => {
  const urls = { viewUrl: '/f/1', downloadUrl: '/f/1?download' };
  const { el } = new AttachmentReaderView({ model: new Attachment({ fileName, ...urls }) }).render();
  expect(el.querySelector(selector)).not.toBeNull();
  expect(el.querySelector('.icon-resize-full') !== null).toBe(canFill);
  expect(el.querySelector('.icon-download-alt')).not.toBeNull();
  const other = new AttachmentReaderView({
    model: new Attachment({ fileName, ...urls }),
    disableDownloadLink: true,
  });
  expect(other.render().el.querySelector('.icon-download-alt')).toBeNull();
});

// Vitest hoists this call above the imports, so the views get the replaced function although it
// stands last.
vi.mock('@/lib/i18n', async (original) => ({ ...(await original<object>()), t: (key: string) => key }));
