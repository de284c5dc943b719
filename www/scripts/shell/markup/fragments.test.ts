import { expect, it } from 'vitest';
import { serverHtml } from '@/lib/html';
import { showFragment } from './fragments';

it('keeps the https frames of markup from outside, in a sandbox, and no others', () => {
  const outside = `<iframe src="https://player.example/1" srcdoc="x" onload="x()"></iframe>
    <iframe src="javascript:x()"></iframe><iframe src="http://player.example/2"></iframe>`;
  showFragment(document.body, serverHtml(`<div data-content-type="text">${outside}</div>`));
  expect(Array.from(document.querySelectorAll('iframe'), ({ outerHTML }) => outerHTML)).toEqual([
    '<iframe src="https://player.example/1" sandbox="allow-scripts allow-presentation allow-same-origin"></iframe>',
  ]);
});

it('leaves alone what only looks like a handler', () => {
  const markup = `<p title="a onclick=b">c onclick=d</p><textarea>&lt;i onclick="e"&gt;</textarea>`;
  showFragment(document.body, serverHtml(markup));
  expect(document.body.innerHTML).toBe(markup);
});
