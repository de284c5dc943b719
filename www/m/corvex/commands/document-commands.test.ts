/*
 * Checks when `remove` hands a document to the classic viewer and when it asks its own question.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { DocumentView } from '@classic/document/document-view';
import App from '@/app';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { remove } from './document-commands';

/**
 * The answer is no, so `remove` ends after the question and no delete request is sent.
 */
const confirmed = vi.hoisted(() => vi.fn(() => Promise.resolve(false)));
vi.mock('@/ui/Dialog/confirmed', () => ({ default: confirmed }));

afterEach(() => {
  document.body.replaceChildren();
  window.documentViewer = undefined;
});

it('deletes the document that shows, not the one that the analysts’ page has shown before', async () => {
  vi.spyOn(App, 'isInKORVANEContext').mockReturnValue(true);
  const [seven, eight] = [7, 8].map((id) => new CapitalizedDocument({ id })) as [
    CapitalizedDocument,
    CapitalizedDocument,
  ];
  const deleteCurrentArticle = vi.fn();
  window.documentViewer = { id: '7', deleteCurrentArticle } as Partial<DocumentView> as DocumentView;
  await remove(seven);
  // The viewer has had the id 7 all along, but it counts for document 7 only once this element is
  // on the page.
  document.body.innerHTML = '<div id="content_7"></div>';
  await remove(eight);
  // Two questions so far: seven lacked its element, and eight isn't the viewer's document.
  expect([deleteCurrentArticle.mock.calls.length, confirmed.mock.calls.length]).toEqual([0, 2]);
  await remove(seven);
  expect([deleteCurrentArticle.mock.calls.length, confirmed.mock.calls.length]).toEqual([1, 2]);
});
