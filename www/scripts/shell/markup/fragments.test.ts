/*
 * Shows markup through `showFragment` and checks what the page then holds: which frames and names
 * survive inside a `data-content-type` holder, and that text resembling a handler is untouched.
 * The tests share `document.body`, which each call refills.
 */
import { expect, it } from 'vitest';
import { serverHtml } from '@/lib/html';
import { showFragment } from './fragments';
import { storedMarkupOf } from './outside';

it('keeps the https frames of markup from outside, in a sandbox, and no others', () => {
  const outside = `<iframe src="https://player.example/1" srcdoc="x" onload="x()"></iframe>
    <iframe src="javascript:x()"></iframe><iframe src="http://player.example/2"></iframe>`;
  // The `data-content-type` wrapper matters: only what lies in such a holder is cleaned as outside
  // markup.
  showFragment(document.body, serverHtml(`<div data-content-type="text">${outside}</div>`));
  expect(Array.from(document.querySelectorAll('iframe'), ({ outerHTML }) => outerHTML)).toEqual([
    '<iframe src="https://player.example/1" sandbox="allow-scripts allow-presentation allow-same-origin"></iframe>',
  ]);
});

it("lets no text stand in for the page's own elements, and stores it as it was written", () => {
  const outside =
    '<p id="text_12" data-i18n="default" data-article-id="12"><b class="term_hl_class">a</b></p>' +
    '<input name="f_doc[]" value="12"><label for="12">b</label><img usemap="#map_truth_12">' +
    '<iframe src="https://player.example/1" id="player" name="player" width="400"></iframe>';
  showFragment(document.body, serverHtml(`<div data-content-type="text">${outside}</div>`));
  expect(document.body.querySelector('[id], [name], [for], [usemap], [data-article-id]')).toBeNull();
  // Renaming an attribute aside and back moves it to the end of its tag, so the pieces are
  // compared sorted.
  expect(storedMarkupOf(document.body.firstElementChild!).split(/[ >]/).toSorted()).toEqual(
    outside.split(/[ >]/).toSorted(),
  );
});

// Quoted values, plain text and a textarea's content must pass through the renaming of handlers
// unchanged.
it('leaves alone what only looks like a handler', () => {
  const markup = `<p title="a onclick=b">c onclick=d</p><textarea>&lt;i onclick="e"&gt;</textarea>`;
  showFragment(document.body, serverHtml(markup));
  expect(document.body.innerHTML).toBe(markup);
});
