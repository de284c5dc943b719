/** What a source of the cloud service would bring, before it is saved. */
import type { ClassicModule } from '../../core/classic-module';
import { foldText } from '../../core/fold-text';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { js } from '../pieces/script';

const MOST_PREVIEWED = 30;

export default {
  // The query is compared folded, as are the title and summary it is looked for in, and each of
  // its words must occur there, in no set order. An empty query still splits into one empty word,
  // which any text includes, so it holds nothing back.
  cairnelpreview(call) {
    const { asked, world } = call;
    const wanted = foldText(asked.texts('query')[0] ?? '').split(/\s+/);
    const [hosts, language] = [asked.list('restrict_host'), asked.text('language_restrict')];
    // An empty part must go, since any address includes the empty text and a single one would
    // exclude all documents.
    const excluded = asked.list('exclude').filter(Boolean);
    const site = asked.texts('urls')[0]?.split('/')[2];
    // No site is really read: one that the sample world doesn't know gets the latest documents of all others.
    const own = world.documents.filter(({ url }) => site && url.split('/')[2] === site);
    // The fallback is decided before the filters run. A site with documents of its own that all
    // fail the filters therefore ends in the message that nothing fits, not in documents of other
    // sites. Sorting comes before the cut, so the 30 kept are the latest that fit.
    const docs = (own.length > 0 ? own : world.documents)
      .filter(
        ({ title, summary, lang, url }) =>
          (!language || lang === language) &&
          !excluded.some((part) => url.includes(part)) &&
          (hosts.length === 0 || hosts.some((host) => url.includes(host))) &&
          wanted.every((word) => foldText(`${title} ${summary}`).includes(word)),
      )
      .toSorted((one, other) => other.captured - one.captured)
      .slice(0, MOST_PREVIEWED)
      .map(({ title, summary, url, captured }) => ({
        title,
        summary,
        url,
        domain_url: site ?? url.split('/')[2],
        indexed: captured * 1000,
      }));
    const YUIParam = {
      title: call.say(words('What this source would bring', 'Ce que cette source apporterait')),
    };
    if (docs.length === 0)
      return {
        YUIParam,
        html: html`<p>${call.say(words('No document fits.', 'Aucun document ne correspond.'))}</p>`,
      };
    return {
      YUIParam,
      jsFiles: ['scripts/qivSourceDocsPreview.js'],
      js: js`new SourceDocsPreview(${docs}, '#cairnel_preview_docs', 10).Build();`,
      html: html`<div id="cairnel_preview_docs"></div>`,
    };
  },
} satisfies ClassicModule;
