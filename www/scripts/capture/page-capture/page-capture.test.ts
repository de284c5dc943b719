import { beforeEach, expect, it, vi } from 'vitest';
import { toEntries } from '../common/form';
import { exportAddress } from './citations';
import { SiteLinkDescriptor } from './links';
import { PageCapture } from './page-capture';

function post(query = '', prepare?: (capture: PageCapture) => void) {
  document.head.append(
    Object.assign(document.createElement('script'), { src: `https://k.test/app/scripts/qivsave.js${query}` }),
  );
  const capture = new PageCapture();
  capture.init();
  prepare?.(capture);
  const form = capture.buildForm(capture.gather());
  const all = (name: string) => new FormData(form).getAll(name);
  return { form, all };
}

beforeEach(() => {
  document.head.innerHTML = '<title>A page</title>';
  document.body.innerHTML = `<p id="first"><a href="https://a.test/1">One</a><script>alert(1)</script></p>
    <a href="https://a.test/2">Two</a> <a href="https://a.test/1">The first one</a>
    <a href="#top">Up</a> <a href="mailto:a@a.test">Write</a> <p id="plain">No link</p>`;
  getSelection()!.removeAllRanges();
});

it('offers the links of the selection, else those of the page, each address once', () => {
  expect(post().all('post_links_labels[]')).toEqual(['The first one', 'Two']);

  getSelection()!.selectAllChildren(document.getElementById('first')!);
  const selected = post();
  expect(selected.all('post_data')).toEqual(['<a href="https://a.test/1">One</a>']);
  expect(selected.all('post_links_labels[]')).toEqual(['One']);

  getSelection()!.selectAllChildren(document.getElementById('plain')!);
  expect(post().all('post_links[]')).toHaveLength(2);

  document.body.innerHTML = '<p>See https://a.test/3, and (http://a.test/4).</p>';
  getSelection()!.removeAllRanges();
  expect(post().all('post_links[]')).toEqual(['https://a.test/3', 'http://a.test/4']);
});

it("keeps dates aligned with their links, and lets the script's parameters replace fields", () => {
  const { form, all } = post(
    '?page=1&mode=2&mode=3&bare&_CF_post_title=a%3Db=c&key=secret',
    ({ descriptors }) => {
      const descriptor = new SiteLinkDescriptor().init('a', 'localhost', 'a', ['nothing'], [/\/2$/]);
      descriptor.extractDate = (links) => (links[1]!.guessDate = '2026-01-02');
      descriptors.push(descriptor);
    },
  );
  expect(form.getAttribute('action')).toBe('https://k.test/app/drifane.php');
  expect(all('guess_dates[]')).toEqual(['', '2026-01-02']);
  expect(
    ['post_link_presel[]', 'pre_select', '_CF_nb_actions', 'page', '_CF_post_title', 'bare'].flatMap(all),
  ).toEqual(['https://a.test/2', 'p', '3', '1', 'a=b=c']);
  expect(all('post_document')[0]).not.toContain('secret');
});

it('claims an export of citations only when it has one', () => {
  const capture = new PageCapture();
  const address = 'https://www.scopus.com/citation/output.url?x=1';
  vi.spyOn(capture, 'getCurrentUrl').mockReturnValue(address);
  expect(toEntries(capture.gather()).flat()).not.toContain('post_origin');

  document.body.innerHTML =
    '<form name="exportForm"><input type="hidden" name="view" value="x"><input type="hidden" name="q" value="a b"></form>';
  expect(exportAddress(address, document.forms[0]!)).toMatch(
    /^https:.+export\.url\?exportFormat=CSV&q=a%20b&view=SpecifyFields&/,
  );
  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      status = 200;
      responseText = 'a,b';
      open() {}
      send() {}
    },
  );
  expect(capture.gather()).toMatchObject({ post_data: 'a,b', post_origin: 'SCOPUS.CSV' });
});
