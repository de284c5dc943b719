/** "drifane.php": asks what is to be kept of a page that the bookmarklet has posted, and keeps it. */
import type { Call } from '../core/call';
import { html, type Html } from '../core/html';
import { Refusal } from '../core/refusal';
import { isWebAddress } from '../core/web-address';
import { blankDocument } from '../data/captured';
import { spaced } from '../domain/auto-hashtags';
import { record } from '../domain/documents';
import { applyRules } from '../rules/runs';
import { hidden, keepsInput, problem, sent, sentList, smallPage, speaker } from './pieces';
import { mainText, readPage } from './reading';
import { drawSite } from './sites';

type Kind = 'page' | 'selection' | 'links' | 'feeds';

/** What the bookmarklet has posted travels with the form, so that a refused one can be shown again. */
const CARRIED = ['key', '_CF_post_url', 'post_data', 'post_document'];
/**
 * These are parallel lists: a link's label and date are found by its index alone, so an empty
 * value gets a hidden field of its own too. If post_links held A and B, and post_links_labels held
 * an empty text and "Beta", dropping the empty one would give A the label of B.
 */
const CARRIED_LISTS = ['post_links', 'post_links_labels', 'guess_dates', 'post_rss_feeds', 'post_rss_labels'];

/**
 * Joins such lists by index into links of url, title and date. The dates of guess_dates belong to
 * post_links, so a feed gets an empty date.
 */
const linksOf = (call: Call, addresses: string, labels: string) => {
  const [names, dates] = [
    sentList(call, labels),
    addresses === 'post_links' ? sentList(call, 'guess_dates') : [],
  ];
  return sentList(call, addresses).map((url, index) => {
    // An absent or blank label, or a lone dash, gives way to the address: " - " is trimmed to "-",
    // and the title becomes the url.
    const label = names[index]?.trim() ?? '';
    return { url, title: label && label !== '-' ? label : url, date: dates[index] ?? '' };
  });
};
const links = (call: Call) => linksOf(call, 'post_links', 'post_links_labels');
const feeds = (call: Call) => linksOf(call, 'post_rss_feeds', 'post_rss_labels');

/**
 * The order of the tests decides. Feeds alone come before all else, and "l" counts if there are
 * links to show; with "l", no links and some post_data the answer is "selection", and "p" turns
 * that into "page".
 */
function firstKind(call: Call): Kind {
  if (sent(call, 'post_only_rss')) return 'feeds';
  if (sent(call, 'pre_select') === 'l' && links(call).length > 0) return 'links';
  return sent(call, 'post_data') && sent(call, 'pre_select') !== 'p' ? 'selection' : 'page';
}

function form(call: Call, refusal?: string): string {
  const say = speaker(call);
  // A form that was sent back has its own kind, which goes before the first guess, so a refusal
  // doesn't move the choice.
  const chosenKind = sent(call, 'kind') || firstKind(call);
  const kind = (value: Kind, label: string, content?: Html) =>
    html`<div class="kind">
      <label class="choice"
        ><input
          type="radio"
          name="kind"
          value="${value}"
          ${value === chosenKind && 'checked'}
        />${label}</label
      >
      ${content}
    </div>`;
  const list = (value: Kind, label: string, field: string, items: ReturnType<typeof links>) => {
    // The boxes take their name from the field that is read here, so what was ticked comes back
    // ticked after a refusal. They are told apart by address: two links to one address are ticked
    // together.
    const chosen = new Set(sentList(call, field));
    const boxes = items.map(
      ({ url, title, date }) =>
        html`<label class="choice"
          ><input type="checkbox" name="${field}[]" value="${url}" ${chosen.has(url) && 'checked'} /><span
            >${title} <span class="quiet">${date}</span></span
          ></label
        >`,
    );
    // Without items this is false instead of a choice, so a kind that has nothing to offer can't
    // be picked.
    return (
      items.length > 0 && kind(value, `${label} (${items.length})`, html`<div class="choices">${boxes}</div>`)
    );
  };
  const sections = call
    .table('rubriques')
    .all()
    .toSorted((a, b) => a.name.localeCompare(b.name));

  // The hidden qiv_action tells capturePage that the next post is to be kept; without it the form
  // would just be drawn again.
  const body = html`<form method="post" action="/drifane.php">
    ${problem(refusal)} ${hidden('qiv_action', 'save')}
    ${CARRIED.map((name) => hidden(name, sent(call, name)))}
    ${CARRIED_LISTS.map((name) => sentList(call, name).map((value) => hidden(`${name}[]`, value)))}
    <fieldset>
      <legend>${say('What to keep', 'À conserver')}</legend>
      ${kind('page', say('The whole page', 'Toute la page'))}
      ${sent(call, 'post_data') !== '' && kind('selection', say('What is selected', 'La sélection'))}
      ${list('links', say('The pages that it links to', 'Les pages liées'), 'post_link_presel', links(call))}
      ${list('feeds', say('Its feeds, as sources', 'Ses flux, comme sources'), 'post_selected_rss', feeds(call))}
    </fieldset>
    <label class="field"
      >${say('Title', 'Titre')}<input name="_CF_post_title" value="${sent(call, '_CF_post_title')}"
    /></label>
    <label class="field"
      >${say('Section', 'Rubrique')}<select name="rubrique">
        <option value="">${say('None', 'Aucune')}</option>
        ${sections.map(({ id, name }) => html`<option value="${id}" ${id === sent(call, 'rubrique') && 'selected'}>${name}</option>`)}
      </select></label
    >
    <p><button class="button button--main">${say('Capture', 'Capturer')}</button></p>
  </form>`;
  return smallPage(
    call.language,
    say('Capture into Korvane', 'Capturer dans Korvane'),
    body,
    keepsInput(call),
  );
}

/**
 * Adds one document and answers its line for the list of what was kept. The markup may be empty,
 * as for a link whose page can't be drawn; the document then has its title and address but no
 * text.
 */
async function keepDocument(
  call: Call,
  { url, title, date = '' }: { url: string; title: string; date?: string },
  markup: string,
) {
  // The later spreads and fields win over the blank ones. A date that can't be read gives NaN and
  // one of 1970-01-01 gives 0, so both leave the blank's timestamp; "2024-05-01" gives 1714521600,
  // in seconds.
  const blank = blankDocument(call.user);
  const section = call.table('rubriques').get(sent(call, 'rubrique'));
  const content = mainText(await readPage(markup));
  // Tags become spaces, or the last word of a paragraph would run into the first of the next:
  // "<p>Old</p><p>Port</p>" must not read "OldPort". The titles of entities go through spaced as
  // well, so both sides are compared in one form.
  const text = spaced(`${title} ${content.body.replace(/<[^>]*>/g, ' ')}`);
  const document = call.table('capitalized-documents').add({
    ...blank,
    ...content,
    title,
    // A stranger's page says where it stands.
    url: isWebAddress(url) ? url : '',
    entities: call
      .table('entities')
      .filter((entity) => text.includes(spaced(entity.title)))
      .map(({ id }) => id),
    timestamp: Date.parse(date) / 1000 || blank.timestamp,
    rubriques: section ? [section.id] : [],
  });
  // The record and the rules come after the adding, since they need the document with its id.
  const { id } = document;
  record(call, `capitalized-documents/${id}`, { action: 'contribute' });
  applyRules(document, call);
  return html`<li><a href="/m/#capitalized-documents/${id}" target="_blank">${title}</a></li>`;
}

/** Answers a line for each thing that was kept, or why nothing was. */
async function keep(call: Call): Promise<Html[] | string> {
  const say = speaker(call);
  const kind = sent(call, 'kind');
  if (kind === 'page' || kind === 'selection') {
    const title = sent(call, '_CF_post_title').trim();
    if (!title) return say('Give the document a title.', 'Donnez un titre au document.');
    // The whole page and the selection arrive in different fields, and both are read by mainText
    // in the same way.
    const markup = sent(call, kind === 'page' ? 'post_document' : 'post_data');
    return [await keepDocument(call, { url: sent(call, '_CF_post_url'), title }, markup)];
  }
  // A kind that is none of the other three, even an empty one, is treated as feeds.
  const wanted = sentList(call, kind === 'links' ? 'post_link_presel' : 'post_selected_rss');
  // The ticks only choose among the links that travelled with the form: an address that isn't in
  // that list is passed over. What is kept follows the order of the list, not that of the ticks.
  const chosen = (kind === 'links' ? links(call) : feeds(call)).filter(({ url }) => wanted.includes(url));
  if (chosen.length === 0) return say('Tick at least one.', 'Cochez au moins un élément.');
  // The stand-in has no network: of other sites than its own it keeps the address and the title.
  if (kind === 'links')
    return Promise.all(chosen.map((link) => keepDocument(call, link, drawSite(call.world, link.url) ?? '')));
  // A source's name is cut to 200 characters, while its address stays whole.
  return chosen.map(
    ({ url, title }) =>
      html`<li>${call.create('sources', { name: title.slice(0, 200), url, mode: 'rss' }).name}</li>`,
  );
}

/**
 * Is called at least twice for a capture: the bookmarklet's post draws the form, and the form's
 * own post keeps things. A refusal leads back to the form, filled from the same request.
 */
export async function capturePage(call: Call): Promise<string> {
  if (sent(call, 'qiv_action') !== 'save') return form(call);
  const say = speaker(call);
  // A Refusal thrown on the way becomes a text, like those that keep returns itself, so both end
  // in the form again. Other errors go on to the caller.
  const kept = await keep(call).catch((error: unknown) => {
    if (error instanceof Refusal) return call.say(error.description);
    throw error;
  });
  if (typeof kept === 'string') return form(call, kept);
  const body = html`<p class="done" role="status">
      ${say('It is in the platform now.', 'C’est maintenant dans la plateforme.')}
    </p>
    <ul>
      ${kept}
    </ul>`;
  return smallPage(call.language, say('Captured', 'Capturé'), body);
}

/** "data.php?drifdesc=1": tells the bookmarklet which links of the sites that the platform knows are worth having. */
export const LINK_DESCRIPTORS = String.raw`(function () {
  var news = new SiteLinkDescriptor();
  news.init('The Harbour Ledger', /\/sites\/news/, 'a[href]', [/\/sites\/forum/], [/\/sites\/article/]);
  news.extractDate = function (links) {
    links.forEach(function (link) {
      var time = link.parentNode && link.parentNode.querySelector('time');
      if (time) link.guessDate = time.textContent;
    });
  };
  QivSave.descriptors.push(news);
  QivSave.$(QivSave).trigger('QivSaveJSLoaded');
})();`;
