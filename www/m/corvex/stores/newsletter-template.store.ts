/*
 * Answers `newsletter-template` requests: the shared store does the usual reading and saving, and
 * `getInlines` adds a request for the parts of one template in a chosen layout.
 */
import NewsletterTemplates from '@/corvex/collections/newsletter-templates.coll';
import NewsletterTemplate from '@/corvex/models/newsletter-template.model';
import { restUrl, type Id } from '@/lib/mvc';
import Store, { type StoreAnswers, type StorePromise, type StoreRequest } from './store';

/** The variant chosen for each part of a template. */
interface LayoutValues {
  header?: string;
  summary?: string;
  body?: string;
  footer?: string;
}

export class NewsletterTemplateStore extends Store<NewsletterTemplate, NewsletterTemplates> {
  static model = NewsletterTemplate;
  static collection = NewsletterTemplates;

  /** The parts of a template as the server writes them for a layout. */
  getInlines(request: StoreRequest & { id: Id; layoutValues: LayoutValues }): StorePromise<unknown> {
    // A part without a variant is sent as an empty string instead of being left out: `{ header:
    // 'header-2' }` gives `?header=header-2&summary=&body=&footer=`.
    const { header = '', summary = '', body = '', footer = '' } = request.layoutValues;
    // Encoding keeps a slash or question mark in an id from changing the path.
    const path = `${NewsletterTemplate.path}/${encodeURIComponent(request.id)}/inlines`;
    return this.sendQuietly(request, { url: restUrl(path, { header, summary, body, footer }) });
  }
}

const operations = ['getCollection', 'getItem', 'create', 'update', 'delete', 'getInlines'] as const;

export default new NewsletterTemplateStore().answer('newsletter-template', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<
    'newsletter-template',
    NewsletterTemplateStore,
    typeof operations
  > {}
}
