import { routes } from '../core/resource';
import { asText } from '../core/form';
import { pdf } from '../data/sample-files';
import { textIn } from '../domain/documents';

const withoutTags = (markup: string) => markup.replace(/<[^>]+>/g, ' ').trim();

/** What a file shows unless the user chooses something else. */
const presentation = {
  display_author: true,
  display_date_article: true,
  display_source: true,
  display_link_to_qiv: true,
  display_images: true,
  header_title: 'Brightfold',
  header_logo: '',
  recommendation_message: '',
};

export default routes({
  'GET /newsletters/getPdfExport': () => ({ presentation }),

  /** Documents as one PDF file. */
  'POST /capitalized-documents/export-post/pdf'(call) {
    const options = call.query.list('display_options');
    const texts = call.query.list('f_doc').map((id) => {
      const document = call.find('capitalized-documents', id);
      const { title, body } = textIn(document, call.query.text('lg') || document.lang, call);
      return `${title}\n\n${withoutTags(body)}`;
    });
    const title = options.includes('header_title') ? asText(call.body.header_title) : '';
    const content = new Uint8Array(pdf(title, texts.join('\n\n')));
    return new Response(content, { headers: { 'content-type': 'application/pdf' } });
  },
});
