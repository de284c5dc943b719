/*
 * Checks the shell as the server's pages use it: labels, tools, rights, the search for elements,
 * and how long scripts and subscriptions live. The tests share one Qiv and one document, so those
 * that depend on markup or settings set up their own first. Scripts and content events come later
 * than the call that causes them, hence the waits.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { html, serverHtml } from '@/lib/html';
import { Controller, Qiv } from './controller';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { htmlLabel } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { ownerOf } from '@classic/shell/owner';

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // The key both stands in two modules to show which wins, and own stands outside G to show that
  // other modules are searched too.
  window.i18nLabels = {
    en: {
      G: { both: 'global', empty: '', two: '<b>%s</b> of %s', turned: '%2$s, %1$s' },
      diff: { both: 'diff', own: 'own' },
    },
  };
});

it('is one for the page', () => expect(new Controller()).toBe(Qiv));

// Without a module, G wins. Dutch falls back to the English text and French doesn't; a label that
// is missing or empty shows as its key in brackets. The key toString proves that what objects
// inherit isn't taken for a label.
it.each([
  ['both', undefined, 'en', 'global'],
  ['both', 'diff', 'en', 'diff'],
  ['own', undefined, 'en', 'own'],
  ['own', undefined, 'nl', 'own'],
  ['own', undefined, 'fr', '[own]'],
  ['empty', undefined, 'en', '[empty]'],
  ['toString', undefined, 'en', '[toString]'],
])('the label %s of %s in %s is %s', (key, module, language, text) => {
  expect(Qiv.getLocalization().T(key, module, language)).toBe(text);
});

it('fills labels, and escapes what goes into their markup', () => {
  // The numbered places swap the two values. As a replacement string, $& would insert the matched
  // text, so it must come out literally.
  expect(Qiv.TF('turned', '$&', 2)).toBe('2, $&');
  // The value is escaped, while the label's own bold markup stays.
  expect(htmlLabel('two', '<i>', 3).text).toBe('<b>&lt;i&gt;</b> of 3');
});

it('checks dates, and codes any text', () => {
  // Taken off their object, so these functions must work without a receiver.
  const { isValidDate, base64Encode, base64Decode } = Qiv.TOOLS;
  // An empty date passes. 2000 is a leap year because 400 divides it; 2100 below isn't, as 100
  // divides it and 400 doesn't.
  expect(['', '29/02/2000', '29/02/2024'].filter(isValidDate)).toHaveLength(3);
  expect(['29/02/2100', '31/04/2021', '1/02/2020', '00/01/2020', '01/13/2020'].filter(isValidDate)).toEqual(
    [],
  );
  // In UTF-8 these are two and four bytes, six together, which gives eight characters and no
  // padding. Decoding skips the white space between them.
  expect(base64Encode('é😀')).toBe('w6nwn5iA');
  expect(base64Decode('w6nw\n n5iA')).toBe('é😀');
});

it('reads rights and preferences as the server writes them', () => {
  Qiv.updateConfig({
    perms: { modules: { diff: { _view: '1', _edit: '0' } } },
    docPref: { doc_prop: 'source|truth' },
  });
  // The right to access follows from _view, and the string 0 must count as no, though JavaScript
  // holds it to be true.
  expect((['access', 'edit'] as const).map((right) => Qiv.getModuleRight('diff', right))).toEqual([
    true,
    false,
  ]);
  // A property listed after the bar shows in the advanced case alone.
  expect([false, true].map((advanced) => Qiv.isArticlePropertyVisible('truth', advanced))).toEqual([
    false,
    true,
  ]);
});

it('finds elements in one context and outside of all, by ids that begin with a digit too', () => {
  document.body.innerHTML = `<p class="x">out</p>
    <div class="context inactive_context" context_id="main"><p class="x" id="15_a">old</p></div>
    <div class="context active_context" context_id="2"><p class="x" id="15_a">new</p></div>`;
  const found = (selector: string, context?: string) =>
    Qiv.all(selector, context).map(({ textContent }) => textContent);
  // Without a context, the search skips inactive ones but keeps what lies outside. A named context
  // adds its own elements to those outside, and an unknown one finds nothing at all. CSS doesn't
  // allow the plain selector #15_a, so the lookup must handle such ids itself.
  expect([found('.x'), found('.x', 'main'), found('.x', 'none'), found('#15_a')]).toEqual([
    ['out', 'new'],
    ['out', 'old'],
    [],
    ['new'],
  ]);
});

it('lets the scripts of another view’s markup wait for it, unless something else has taken their place', async () => {
  document.body.innerHTML = '<div class="context inactive_context" context_id="main"></div>';
  const pane = document.body.firstElementChild!;
  const ran = Object.assign(window, { ran: [] as string[] }).ran;
  // The second fragment replaces the first while the pane is inactive, so the first script has
  // lost its place before it could run.
  for (const name of ['first', 'second'])
    showFragment(pane, serverHtml(`<p>${name}</p><script>ran.push('${name}')</script>`));
  expect(ran).toEqual([]);
  pane.className = 'context active_context';
  hub.fire(ClassicEvents.ON_CONTEXT_CHANGED, '2', 'main');
  await vi.waitFor(() => expect(ran).toEqual(['second']));
});

it('lets a script wait for the elements that its answer brings, not for the old ones', async () => {
  document.body.innerHTML = '<p id="list">old</p>';
  const seen: (string | null)[] = [];
  // Subscribed while the old list is still there, which must not set it off.
  Qiv.on('contentready', () => seen.push(Qiv.one('#list')!.textContent), '#list');
  showFragment(document.body, html`<p id="list">new</p>`);
  await vi.waitFor(() => expect(seen).toEqual(['new']));
});

it('ends with the content what was subscribed for it', () => {
  showFragment(document.body, html`<p></p>`);
  const heard = vi.fn();
  // One subscription ends with the paragraph's owner, the other is tied to the content by its
  // option.
  hub.listen(ClassicEvents.ON_USER_PREFERENCES_SAVED, heard, ownerOf(document.querySelector('p')!).signal);
  Qiv.on('keyup', heard, 'document', null, { contextAtach: true });
  const provoke = () => {
    hub.fire(ClassicEvents.ON_USER_PREFERENCES_SAVED);
    document.dispatchEvent(new Event('keyup'));
  };
  provoke();
  Qiv.getView().requestContent('mod=users');
  showFragment(document.body, html``);
  provoke();
  // Two calls from the first round and none from the second; a subscription that outlived its
  // content would raise the count.
  expect(heard).toHaveBeenCalledTimes(2);
});
