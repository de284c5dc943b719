/*
 * Builds a small page with a heading, a paragraph and optional markup below, and brings its own
 * styles in the head. `title` and `text` are escaped here, but `more` goes in unchanged, so the
 * caller must escape whatever it puts there.
 */
import { escapeHtml, page } from '../core/web';
import { bindPunctuation, type Language } from '../core/words';

/**
 * A paragraph that ends the box loses its margin, which is the case when `more` is empty.
 */
const styles = `<style>
body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #f4f6f9; color: #1c2733;
  font: 16px/1.5 system-ui, sans-serif; }
main { width: min(26rem, 100vw - 2rem); padding: 2rem; box-sizing: border-box; background: #fff; border-radius: 12px;
  box-shadow: 0 1px 2px #1c273320, 0 8px 24px #1c273314; }
h1 { margin: 0 0 .25rem; font-size: 1.375rem; }
p { margin: 0 0 1.5rem; color: #53616f; } p:last-child { margin: 0; }
a { display: block; margin-top: .5rem; padding: .75rem 1rem; border: 1px solid #d5dce4; border-radius: 8px;
  color: inherit; text-decoration: none; }
a:hover { border-color: #1f5fbf; } a:focus-visible { outline: 3px solid #1f5fbf66; }
b { color: #1f5fbf; } span { display: block; font-size: .875rem; color: #53616f; }
</style>`;

/** A page that says one thing, for a window in which no client runs. `more` is markup. */
export function messagePage(language: Language, title: string, text: string, more = ''): string {
  // Punctuation is bound before escaping, while the text holds no entities such as `&amp;` whose
  // semicolons could be taken for punctuation.
  const say = (words: string) => escapeHtml(bindPunctuation(words, language));
  return page({
    title: 'Korvane',
    language,
    head: styles,
    body: `<main><h1>${say(title)}</h1><p>${say(text)}</p>${more}</main>`,
  });
}
