/** Invented sites on which the bookmarklets can be tried. */
import type { FastifyRequest } from 'fastify';
import { isoDate } from '../core/dates';
import { Html, html } from '../core/html';
import { page } from '../core/web';
import { words, type Words } from '../core/words';
import type { Document } from '../data/types';
import type { World } from '../data/world';
import { writerOf } from '../domain/authors';

/**
 * `draw` gets the chosen stories and the number from the address. A site that shows no single
 * story simply leaves `number` out of its parameters.
 */
interface Site {
  name: Words;
  draw(stories: Document[], number: number): string;
}

/**
 * Raw markup for the page's head and the default of `sitePage`. The news site appends its feed
 * links to it, so it has to end with its style element closed.
 */
const LOOK = `<style>
body { max-width: 46rem; margin: 0 auto; padding: 1rem; font: 17px/1.6 Georgia, serif; color: #222; }
nav { display: flex; gap: 1rem; padding: .5rem 0; border-bottom: 3px double #888; font-family: sans-serif; }
.meta, time, .by { color: #595959; font-size: 14px; } .advert { padding: .5rem 1rem; background: #f4efe2; }
.post, li { margin: .75rem 0; } .post { padding: .5rem 1rem; border: 1px solid #ccc; }
</style>`;

/**
 * Gets in the way of anything that is laid over the page: `!important` rules reach every element,
 * frames, forms, buttons and images are hidden, and the transform on `body` makes fixed elements
 * inside it hang on the body instead of the window. The script takes `$` and `jQuery` for itself,
 * stops the default action of each key that reaches the document, and counts clicks in
 * `window.clicks`.
 */
const RUDE_LOOK = `<style>
* { font: 20px/2 cursive !important; color: #a00060 !important; box-sizing: content-box !important; }
div, span { padding: 6px !important; border: 1px dashed #d8a !important; text-transform: capitalize; }
iframe, form, button, img { display: none !important; }
body { position: relative; margin: 3rem; transform: translateZ(0); }
.banner { position: fixed; top: 0; right: 0; z-index: 5000; background: #ff0; }
</style>
<script>
window.$ = window.jQuery = function () { return 'the site’s own'; };
document.addEventListener('keydown', function (event) { event.preventDefault(); });
document.addEventListener('click', function () { window.clicks = (window.clicks || 0) + 1; });
</script>`;

/**
 * If this is ever taken as markup instead of text, its image fails to load and sets
 * `window.broken`, which gives the mistake away. The quotes and the ampersand show up wrong
 * escaping in attributes and text.
 */
const RUDE_TITLE = '<img src=x onerror="window.broken=true"> Ten "secrets" of R&D';

/**
 * The first ten characters of an ISO date are its year, month and day; the time is cut off.
 */
const day = ({ date }: Document) => isoDate(date).slice(0, 10);

const menu = html`<nav>
  <b>The Harbour Ledger</b> <a href="/sites/news">News</a> <a href="/sites/forum">Forum</a>
</nav>`;

/**
 * A given `head` replaces `LOOK` instead of adding to it. The news site therefore passes `LOOK`
 * along with its own links, while the rude one does without it.
 */
const sitePage = (title: string, body: Html, head = LOOK) => page({ title, head, body: body.text });

/**
 * Each key is the last part of a site's address. `drawSite` matches it with `\w+`, so a key with a
 * hyphen could not be reached.
 */
export const SITES: Record<string, Site> = {
  article: {
    name: words('An article', 'Un article'),
    draw(stories, number) {
      // A number past the end, below zero or with a fraction finds nothing and falls back to the
      // first story: with eight stories, number 8 shows story 0. At least one story has to be
      // there.
      const story = stories[number] ?? stories[0]!;
      // The body is wrapped in `Html` because it is markup already, while the title goes in as
      // text. The advert stands inside the text block, so whoever takes that whole block gets the
      // advert too.
      const body = html`${menu}
        <article id="Story${story.id}" class="Story wide">
          <h1 class="headline">${story.title}</h1>
          <p class="meta"><span class="author">${writerOf(story)}</span> · <time>${day(story)}</time></p>
          <div class="text">
            ${new Html(story.body)}
            <aside class="advert">Subscribe today and save a third.</aside>
          </div>
        </article>
        <footer>
          Read on: <a href="/sites/article?number=${number + 1}">${stories[number + 1]?.title}</a>
        </footer>`;
      return sitePage(story.title, body);
    },
  },
  news: {
    name: words('A list with feeds', 'Une liste avec des flux'),
    draw(stories) {
      // The index goes into the link, and the article site uses it as an index again. Both get
      // their list from `drawSite`, so its filter and order must stay the same for the two.
      const items = stories.map(
        (story, number) =>
          html`<li>
            <time>${day(story)}</time> <a href="/sites/article?number=${number}">${story.title}</a>
          </li>`,
      );
      // One feed link has a title and the other has none, so a reader of these links meets both
      // cases.
      const feeds = `<link rel="alternate" type="application/rss+xml" title="All news" href="/sites/feed.rss">
        <link rel="alternate" type="application/atom+xml" href="/sites/feed.atom">`;
      return sitePage(
        'News of The Harbour Ledger',
        html`${menu}
          <main>
            <h1>News</h1>
            <ul class="stories">
              ${items}
            </ul>
          </main>`,
        LOOK + feeds,
      );
    },
  },
  forum: {
    name: words('A forum', 'Un forum'),
    draw(stories) {
      const posts = stories.slice(0, 4).map(
        (story) =>
          html`<div class="post">
            <h3>${story.title}</h3>
            <span class="by">${writerOf(story)}</span> <time>${day(story)}</time>
            <p class="said">${story.summary}</p>
          </div>`,
      );
      const body = html`${menu}
        <main>
          <h1>What did you read this week?</h1>
          <div id="thread">${posts}</div>
          <a class="older" href="/sites/forum?page=2">Older posts</a>
        </main>`;
      return sitePage('Forum of The Harbour Ledger', body);
    },
  },
  frames: {
    name: words('A page of frames', 'Une page de cadres'),
    // A frameset stands in place of a body, so this page is written whole and does not go through
    // `sitePage`. Its frames load other sites by their addresses; the one in the middle names no
    // number and so shows the first story.
    draw: () => `<!doctype html><html lang="en"><meta charset="utf-8"><title>Frames</title>
      <frameset cols="35%,*,25%"><frame src="/sites/news"><frame src="/sites/article"><frame src="/sites/rude"></frameset></html>`,
  },
  rude: {
    name: words('A rude page', 'Une page sans gêne'),
    // The title is used as page title, heading and link text. One class name has a colon and a
    // dot, which a CSS selector must escape. A click on the heading first sets `window.clicks` to
    // 100, and then the listener on the document makes it 101.
    draw: (stories) =>
      sitePage(
        RUDE_TITLE,
        html`<div class="banner">Accept all cookies</div>
          <div class="md:w-1.5 box" style="position: absolute; color: red">
            <h1 onclick="window.clicks = 100">${RUDE_TITLE}</h1>
            <p title="${stories[0]!.title}">
              ${stories[0]!.summary} <a href="/sites/article">${RUDE_TITLE}</a>
            </p>
          </div>`,
        RUDE_LOOK,
      ),
  },
};

/** A page of the sample sites by its address, on whichever host. */
export function drawSite(world: World, address: string): string | undefined {
  // The base lets a bare path be parsed; a full address keeps its own host, which is not looked at
  // afterwards. `URL.parse` gives null for a bad address instead of throwing.
  const url = URL.parse(address, 'http://sites.localhost');
  // "/sites/news" gives "news". A deeper path, or one without a name, gives an empty string, which
  // is no key of `SITES`.
  const name = /^\/sites\/(\w+)$/.exec(url?.pathname ?? '')?.[1] ?? '';
  // `\w+` also matches names such as "constructor", which every object inherits, so only own keys
  // count.
  if (!url || !Object.hasOwn(SITES, name)) return undefined;
  // Only English articles are taken, at most eight, in the order of the world's documents. The
  // numbers in the addresses count within this list.
  const stories = world.documents
    .filter(({ lang, docType }) => lang === 'en' && docType === 'article')
    .slice(0, 8);
  // A missing number becomes 0 through `Number(null)`, and text that is no number becomes 0
  // through `|| 0`.
  return SITES[name]!.draw(stories, Number(url.searchParams.get('number')) || 0);
}

/** On this machine the sites have a host name of their own, and are strangers to the platform as real ones are. */
export const sitesOrigin = ({ protocol, host }: FastifyRequest) =>
  `${protocol}://${host.replace(/^(localhost|127\.0\.0\.1)\b/, 'sites.localhost')}`;
