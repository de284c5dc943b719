/*
 * Gives the default presentation of an export, and turns chosen documents into one PDF answer.
 * Each document becomes a block of plain text in the wanted language, the blocks are joined under
 * an optional message, and the whole goes to pdf with a title.
 */
import { routes } from '../core/resource';
import { asText } from '../core/form';
import { plainParagraphs } from '../core/plain-text';
import { pdf } from '../data/sample-files';
import { textIn } from '../domain/documents';
import { shownDetails } from '../newsletters/parts';

/** Paper can't be clicked: links show where they lead. */
const onPaper = (markup: string) =>
  plainParagraphs(markup.replace(/<a href="([^"]*)">([^<]*)<\/a>/g, '$2 ($1)')).join('\n');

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
    // The options are a list of names; ['display_author'] becomes { display_author: true }, and
    // what isn't named stays undefined.
    const shown = Object.fromEntries(options.map((name) => [name, true]));
    const texts = call.query.list('f_doc').map((id) => {
      const document = call.find('capitalized-documents', id);
      const { title, body } = textIn(document, call.query.text('lg') || document.lang, call);
      return [title, ...shownDetails(document, shown, call).map(onPaper), '', onPaper(body)].join('\n');
    });
    const message = onPaper(asText(call.body.recommendation_message));
    // Only a missing title falls back to the default; a title sent empty stays empty.
    const title = asText(call.body.header_title ?? presentation.header_title);
    // An empty message is filtered out, so the first document doesn't start after blank lines.
    const content = new Uint8Array(pdf(title, [message, ...texts].filter(Boolean).join('\n\n')));
    return new Response(content, { headers: { 'content-type': 'application/pdf' } });
  },
});
