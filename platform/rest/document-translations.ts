/*
 * Serves translations of captured documents and settles which language a document is in.
 * Translations are kept on the document by language: one route reads them, another makes them
 * anew, and both go through `translate`. The language is worked out from the text only while it is
 * still marked `xx`, and the result is stored on the document.
 */
import type { Call } from '../core/call';
import { asText } from '../core/form';
import { notFound, Refusal } from '../core/refusal';
import { routes } from '../core/resource';
import { words, type Words } from '../core/words';
import type { CapturedDocument } from '../data/captured';
import { textIn } from '../domain/documents';

const name = 'capitalized-documents';

/** French shows itself by its small words. */
const detect = (text: string) => (/\b(le|la|les|des|une|est|dans|pour)\b/i.test(text) ? 'fr' : 'en');

/** Nobody has said which language somebody's own text is in. */
function noteLanguage(document: CapturedDocument): string {
  // Runs once per document: the stored result is no longer `xx`, so later calls return it
  // unchanged, even if the text has changed.
  if (document.lang === 'xx') document.lang = detect(`${document.title} ${document.body}`);
  return document.lang;
}

/** Made anew, it follows a text that has changed since. What somebody has corrected in it stays. */
function translate(document: CapturedDocument, language: string, call: Call, isAnew = false) {
  // Takes the old version out of the copy handed to `textIn`, so that the new text can't simply be
  // the old one again.
  const { [language]: known, ...translations } = document.translations;
  if (known && !isAnew) return known;
  const translation = textIn({ ...document, translations }, language, call);
  // Corrections are spread last and win field by field: a corrected title stays while the other
  // fields are renewed. Without corrections the spread adds nothing.
  return (document.translations[language] = { ...translation, ...document.corrections?.[language] });
}

const refuse = (code: string, title: Words, language: 'en' | 'fr') =>
  new Refusal(422, title, { code, title: title[language] });

export default routes({
  'GET /capitalized-documents/:id/translations/:language'(call) {
    const document = call.find(name);
    const language = call.params.language!;
    // Reading never starts a new language: it must already be a key in `translations`. If its
    // value is still empty, `translate` fills it.
    if (!(language in document.translations)) throw notFound();
    return translate(document, language, call);
  },

  'POST /capitalized-documents/:id/translations/auto'(call) {
    const document = call.find(name);
    const target = asText(call.body.target).toLowerCase();
    // Must come before the comparison below, which falls back on `document.lang` when the client
    // names no source.
    noteLanguage(document);
    if (target === (asText(call.body.source) || document.lang).toLowerCase()) {
      const title = words(
        'The document is in this language already.',
        'Le document est déjà dans cette langue.',
      );
      throw refuse('TRANSLATION_ERROR_SAME_LANGUAGE', title, call.language);
    }
    if (target !== 'en' && target !== 'fr') {
      const title = words(
        'Only English and French can be translated here.',
        'Seuls l’anglais et le français peuvent être traduits ici.',
      );
      throw refuse('TRANSLATION_ERROR_LANGUAGE', title, call.language);
    }
    return translate(document, target, call, true);
  },

  'POST /capitalized-documents/:id/detect-language'(call) {
    const document = call.find(name);
    return noteLanguage(document);
  },
});
