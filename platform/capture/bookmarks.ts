import { createHmac, randomBytes } from 'node:crypto';
import type { Call } from '../core/call';
import { html, type Html } from '../core/html';
import { scriptJson } from '../core/web';
import { words, type Words } from '../core/words';
import { ENTITY_TYPES, type EntityType } from '../data/types';
import { speaker } from './pieces';
import { SITES, sitesOrigin } from './sites';

const CATEGORIES: Record<EntityType, Words> = {
  Concept: words('Concepts', 'Concepts'),
  Event: words('Events', 'Événements'),
  Place: words('Places', 'Lieux'),
  Organization: words('Organisations', 'Organisations'),
  Person: words('People', 'Personnes'),
  Product: words('Products', 'Produits'),
};

const SECRET = randomBytes(32);

/**
 * Browsers send no session with a form of another site, so a bookmark carries a key of its owner. It opens the pages
 * of the bookmarklets and nothing else.
 */
const keyOf = (userId: string) => `${userId}.${createHmac('sha256', SECRET).update(userId).digest('hex')}`;

export function ownerOfKey(key: string): string | undefined {
  const [userId = ''] = key.split('.');
  return key === keyOf(userId) ? userId : undefined;
}

const originOf = ({ request }: Call) => `${request.protocol}://${request.host}`;

/** A link that loads a script of the platform into the page that the user is reading. */
function bookmark(call: Call, name: string, path: string, query = ''): Html {
  const address = `${originOf(call)}/${path}?${query}lang=${call.language}&key=${keyOf(call.user.id)}`;
  const failed = call.say(
    words('Korvane can’t be reached from this page.', 'Korvane est injoignable depuis cette page.'),
  );
  const script = `(function(s){s.src=${scriptJson(address)};s.charset='utf-8';s.onerror=function(){s.remove();alert(${scriptJson(failed)})};document.documentElement.append(s)})(document.createElement('script'))`;
  return html`<a
    class="button mdc-button mdc-button--outlined"
    href="javascript:${encodeURIComponent(script)}"
    >${name}</a
  >`;
}

/** The bookmarks to drag, and the sites to try them on. */
export function bookmarks(call: Call): Html {
  const say = speaker(call);
  const sites = Object.entries(SITES).map(
    ([path, { name }]) =>
      html`<li>
        <a href="${sitesOrigin(call.request)}/sites/${path}" target="_blank">${call.say(name)}</a>
      </li>`,
  );
  return html`<p>
      ${say('Drag these to the bookmarks of your browser, and press them in any page.', 'Faites-les glisser dans les favoris de votre navigateur, puis cliquez dessus dans n’importe quelle page.')}
    </p>
    <p class="line classic-choices">
      ${bookmark(call, say('Capture', 'Capturer'), 'scripts/qivsave.js')}
      ${bookmark(call, say('Capture the links', 'Capturer les liens'), 'scripts/qivsave.js', 'links=1&')}
      ${call.may('editor') && bookmark(call, say('Describe the source', 'Décrire la source'), 'scripts/qivdescriptor.js')}
      ${bookmark(call, say('Highlight concepts', 'Surligner les concepts'), 'highlight.php')}
    </p>
    <h2>${say('Sites to try them on', 'Des sites pour les essayer')}</h2>
    <ul style="line-height: 2">
      ${sites}
    </ul>`;
}

/** "highlight.php": the highlighter's header with all that the knowledge base knows, and then the highlighter. */
export function highlightHeader(call: Call): string {
  const header = {
    korvane_url: `${originOf(call)}/`,
    lang: call.language,
    categories: ENTITY_TYPES.map((type) => call.say(CATEGORIES[type])),
    concepts: call
      .table('entities')
      .all()
      .map(({ id, title, entityType }) => ({
        id: Number(id),
        term: title,
        colorId: ENTITY_TYPES.indexOf(entityType),
        isHL: true,
      })),
  };
  return `window.qivGmil = ${scriptJson(header)};
document.currentScript.remove();
document.documentElement.append(Object.assign(document.createElement('script'), { src: qivGmil.korvane_url + 'scripts/highlight.js' }));`;
}
