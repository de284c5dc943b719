/** "descriptor.php": tries a source's descriptor on a page, shows it as a text, and keeps it for its site. */
import type { Call } from '../core/call';
import { html } from '../core/html';
import { escapeHtml, scriptJson } from '../core/web';
import { words } from '../core/words';
import { hidden, keepsInput, problem, sent, smallPage, speaker } from './pieces';
import { designated, readPage, textOf } from './reading';
import { drawSite } from './sites';

/**
 * The keys are at once the names of the posted fields and of the XML elements, and their order is
 * that of both outputs. A key with "Comment" in it also makes tried show all that it finds instead
 * of the first, so renaming one changes more than a name.
 */
const AREAS = {
  resultItemTitle: words('Title', 'Titre'),
  resultItemDate: words('Date', 'Date'),
  resultItemText: words('Text', 'Texte'),
  resultItemAuthor: words('Author', 'Auteur'),
  resultItemDesc: words('Description', 'Descriptif'),
  resultCommentsArea: words('All comments', 'Tous les commentaires'),
  resultCommentArea: words('Comments', 'Commentaires'),
  resultCommentTitle: words('Titles of comments', 'Titres des commentaires'),
  resultCommentDate: words('Dates of comments', 'Dates des commentaires'),
  resultCommentText: words('Texts of comments', 'Textes des commentaires'),
  resultCommentAuthor: words('Authors of comments', 'Auteurs des commentaires'),
  resultCommentLinks: words('Further comments', 'Commentaires suivants'),
  resultItemRemove: words('Left out', 'Supprimé'),
};

const describedAreas = (call: Call) => Object.entries(AREAS).filter(([area]) => sent(call, area));

/**
 * The host name without its port, so two ports of a host share one descriptor. A text that isn't a
 * whole address gives an empty name, which save refuses.
 */
const siteOf = (address: string) => URL.parse(address)?.hostname ?? '';

function toXml(call: Call): string {
  // A bare > may stand in XML text, save after "]]", so a selector such as "DIV>P" stays readable
  // instead of becoming "DIV&#62;P". The other escapes stay, since a bare < or & would break the
  // XML.
  const element = (name: string, indent: string) =>
    `${indent}<${name}>${escapeHtml(sent(call, name)).replaceAll('&#62;', '>')}</${name}>`;
  // The source type and the script are written even when they are empty; an area without a
  // selector is left out.
  return [
    '<descriptor>',
    element('source_type', '\t'),
    element('script_onFindCommentLinks', '\t'),
    '\t<topo>',
    ...describedAreas(call).map(([area]) => element(area, '\t\t')),
    '\t</topo>',
    '</descriptor>',
  ].join('\n');
}

/**
 * Works on a fresh copy of the page for each request, so the removal below changes nothing that
 * lasts. Nothing is saved here.
 */
async function tried(call: Call): Promise<string> {
  const say = speaker(call);
  const title = say('What the collector reads', 'Ce que lit le collecteur');
  const refuse = (en: string, fr: string) => smallPage(call.language, title, problem(say(en, fr)));
  const markup = drawSite(call.world, sent(call, 'url'));
  if (!markup)
    return refuse(
      'This platform reads its sample sites only.',
      'Cette plateforme ne lit que ses sites d’exemple.',
    );
  if (describedAreas(call).length === 0)
    return refuse('Describe at least one area.', 'Décrivez au moins une zone.');

  const page = await readPage(markup);
  // A field may hold several selectors with semicolons between them. Their finds are joined in the
  // order of the selectors, not of the page: "H2;H1" gives the H2 elements first, and an element
  // that both parts of a field designate comes twice.
  const find = (area: string) =>
    sent(call, area)
      .split(';')
      .flatMap((selector) => designated(page, selector));
  // What is left out goes first, so that the other areas can't find it or read its text. The
  // elements are held on to because a second search would no longer find them, and their own row
  // still has to show them.
  const removed = find('resultItemRemove');
  for (const element of removed) element.remove();
  const rows = describedAreas(call).map(([area, label]) => {
    // An end of undefined keeps the whole list and an end of 1 keeps the first: three finds for
    // resultCommentText make three lines, three for resultItemTitle make one.
    const found =
      area === 'resultItemRemove' ? removed : find(area).slice(0, area.includes('Comment') ? undefined : 1);
    return html`<dt>
        ${call.say(label)}
        ${sent(call, 'verbose') !== '' && html`<code class="quiet">${sent(call, area)}</code>`}
      </dt>
      ${found.map((element) => html`<dd>${textOf(element)}</dd>`)}
      ${found.length === 0 && html`<dd class="problem">${say('Nothing was found.', 'Rien n’a été trouvé.')}</dd>`}`;
  });
  return smallPage(call.language, title, html`<dl>${rows}</dl>`);
}

/**
 * Draws the editor around a given XML, which may be a refused one. The key travels along because
 * the next post has to name its user again, and the log grows by one line with each outcome, as
 * the old one comes back in "debug".
 */
function editor(call: Call, xml: string, { refusal = '', log = '' } = {}): string {
  const say = speaker(call);
  const body = html`<form name="pageform" method="post" action="/descriptor.php">
    ${problem(refusal)} ${log !== '' && html`<p class="done" role="status">${log}</p>`}
    ${hidden('action', 'save')} ${hidden('key', sent(call, 'key'))}
    <label class="field"
      >${say('A page of the site', 'Une page du site')}<input name="url" value="${sent(call, 'url')}"
    /></label>
    <label class="field"
      >${say('Descriptor', 'Descripteur')}<textarea
        name="xml"
        rows="15"
        spellcheck="false"
        onkeydown="return checkTabEvent(event)"
        onfocus="textareaSize(this)"
      >
${xml}</textarea>
    </label>
    <p class="line">
      <button class="button button--main">${say('Save', 'Enregistrer')}</button>
      <button
        type="button"
        class="button"
        onclick="if (/^https?:/.test(form.url.value)) openPopup(form.url.value, 800, 600, 'scrollbars=yes')"
      >
        ${say('Open the page', 'Ouvrir la page')}
      </button>
      <button type="button" class="button" id="fhlog" onclick="showList('log')">
        ${say('Show the log', 'Afficher le journal')}
      </button>
      <button type="button" class="button" id="fdlog" onclick="hideList('log')" style="display: none">
        ${say('Hide the log', 'Masquer le journal')}
      </button>
    </p>
    <div id="log" style="display: none">
      <label class="field"
        >${say('Log', 'Journal')}<textarea name="debug" rows="4" readonly>
${[sent(call, 'debug'), refusal, log].filter(Boolean).join('\n')}</textarea>
      </label>
      <button type="button" class="button" onclick="RAS()">
        ${say('Empty the log', 'Vider le journal')}
      </button>
    </div>
  </form>`;
  return smallPage(
    call.language,
    say('Descriptor of the source', 'Descripteur de la source'),
    body,
    `<script src="/scripts/descriptor.js"></script>${keepsInput(call)}`,
  );
}

/** The descriptors of one platform, by the host names of their sites. */
export class Descriptors {
  /**
   * Lives in memory and as long as this object does. An empty host name is never a key, since save
   * is the one place that writes here and it refuses such a name.
   */
  private readonly bySite = new Map<string, string>();

  /** A script that hands the editor what is known of its site. */
  offer(address: string): string {
    // An unknown site still gets a complete call, with an empty list, so the script runs either
    // way.
    const xml = this.bySite.get(siteOf(address));
    const known = xml ? [{ title: siteOf(address), xml }] : [];
    return `QivDescriptor.loadDescriptor(${scriptJson({ GetAvailableDescriptors: known })});`;
  }

  /**
   * Any action other than "tryurl" and "save" opens the editor, with the XML made from the posted
   * areas.
   */
  async answer(call: Call): Promise<string> {
    const action = sent(call, 'action');
    if (action === 'tryurl') return tried(call);
    return action === 'save' ? this.save(call) : editor(call, toXml(call));
  }

  private async save(call: Call): Promise<string> {
    const say = speaker(call);
    // The site comes from the address in the form, not from the XML, so changing that address
    // saves the same descriptor for another site.
    const [xml, site] = [sent(call, 'xml'), siteOf(sent(call, 'url'))];
    const refuse = (en: string, fr: string) => editor(call, xml, { refusal: say(en, fr) });
    if (!site) return refuse('Give the whole address of a page.', 'Donnez l’adresse complète d’une page.');
    const { JSDOM } = await import('jsdom');
    try {
      // The result is dropped: parsing as text/xml throws if the text isn't well-formed, and that
      // is the whole test. Which elements it has isn't looked at.
      new JSDOM(xml, { contentType: 'text/xml' });
    } catch {
      return refuse('The descriptor isn’t well-formed XML.', 'Le descripteur n’est pas du XML bien formé.');
    }
    // Comes after both checks, so a refused text leaves the earlier descriptor in place; an
    // accepted one replaces it.
    this.bySite.set(site, xml);
    return editor(call, xml, { log: say(`Saved for ${site}.`, `Enregistré pour ${site}.`) });
  }
}
