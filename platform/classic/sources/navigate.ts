/** The dialogs that add and change a source. */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { isWebAddress, NO_ADDRESS } from '../../core/web-address';
import { words } from '../../core/words';
import { OWN_SERVER, READ_ONLY_SERVER, serverOf, servers } from '../../data/sources';
import { keepSettings, problemsOf, READ_ONLY, settingsOf } from '../../sources/settings';
import { refuse, tabbedDialog } from '../pieces/answers';
import { fieldGroup, hiddenFields, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { keepOthersChanges, openedWith } from '../pieces/opening';
import { js } from '../pieces/script';
import { NO_RIGHT } from './actions';
import { CONNECTORS, mainTab, option, startModes } from './form-modes';
import { NO_READING, readingTab, readReading, stateTab } from './form-rules';

/** The server of the cloud service that takes new sources; the client knows it as "saas". */
const CLOUD = servers.find(({ id, saas }) => saas && id !== READ_ONLY_SERVER)!;

/**
 * Acceptance is the string '1' under `classic.cgu` in the user's preferences, where `edit` writes
 * it. Anything else, a missing `classic` included, counts as not accepted.
 */
const hasAcceptedTerms = ({ user }: Call) => user.preferences.classic?.cgu === '1';

/**
 * An id that no server has doesn't fail: the request falls back to the own server, and `save` then
 * stores that server's id with a new source.
 */
function askedServer({ asked }: Call) {
  const id = asked.text('server_id');
  return id === 'saas' ? CLOUD : (serverOf(id) ?? serverOf(OWN_SERVER)!);
}

const extension = (name: string) => ({ path: `x_${name}.js` });

/**
 * `createSource` stands apart because its key doesn't follow from its file name. The others do:
 * 'rss' gives the key `rssExtension` and the path `x_rss.js`.
 */
const EXTENSIONS = {
  base: '/server-scripts/',
  modules: {
    createSource: extension('create_source'),
    ...Object.fromEntries(
      ['rss', 'web', 'press', 'social', 'cairnel'].map((name) => [`${name}Extension`, extension(name)]),
    ),
  },
};

/** The form's values under the names of the catalogue's. */
function readSettings({ asked }: Call) {
  // The first value under a name, trimmed. A field that wasn't sent gives undefined, one that was
  // sent blank gives ''; the fallbacks below depend on that difference.
  const typed = (name: string) => asked.texts(name)[0]?.trim();
  // Not sent stays undefined, "25" becomes 25, and a blank, "0" or "abc" becomes null, because
  // `Number` turns them into 0 or NaN.
  const count = (name: string) => (typed(name) === undefined ? undefined : Number(typed(name)) || null);
  // `??` passes over a field only if it wasn't sent, so a blank press login still wins over the
  // social one. `script` is set only beside a `realmode`: `save` then takes `realmode` as the
  // source's mode, and `mode` holds the script.
  return {
    maxdocuments: count('max_documents_val'),
    depth: count('max_depth_val'),
    account: typed('pack_source_login_press') ?? typed('pack_source_login_social'),
    query: typed('rezirarurez_source_querycairnel') ?? typed('script_query'),
    script: asked.text('realmode') ? asked.text('mode') : undefined,
  };
}

export default {
  addSourceForm(call) {
    const offered = servers.filter(({ id, type }) => id !== READ_ONLY_SERVER && type === '');
    // A missing or unknown default selects the first server on offer, so one radio is checked as
    // long as the list isn't empty.
    const wanted = offered.find(({ id }) => id === call.asked.number('server_default')) ?? offered[0];
    // The cloud server goes out as 'saas' instead of its id, which `askedServer` turns back into
    // `CLOUD`.
    const radios = offered.map(
      (server) =>
        html`<label class="radio" style="flex-basis: 100%">
          <input
            type="radio"
            name="server_id"
            value="${server === CLOUD ? 'saas' : server.id}"
            ${server === wanted && html`checked`}
          />
          ${server.name}
        </label>`,
    );
    const question = call.say(words('Which server is to read it?', 'Quel serveur doit la lire ?'));
    return {
      YUIParam: { show_cgu: !hasAcceptedTerms(call), modal: true },
      html: html`<form class="classic-prose">${fieldGroup(question, radios)}</form>`,
    };
  },

  // The checkbox has an id but no name, so a plain submit of this form would leave it out. `edit`
  // learns of the tick from a flag of its own, `cgu_checked`.
  show_cgu: (call) => ({
    YUIParam: { modal: true },
    html: html`<form class="classic-prose">
      <p>
        ${call.say(
          words(
            'The cloud service reads your sources on its own machines, and counts what that takes against your contract. You add only sites that you may read.',
            'Le service en ligne lit vos sources sur ses propres machines et décompte ce travail de votre contrat. Vous n’ajoutez que des sites que vous avez le droit de lire.',
          ),
        )}
      </p>
      <label class="checkbox"
        ><input
          type="checkbox"
          id="cgu_checkbox"
        />${call.say(words('I accept these terms', 'J’accepte ces conditions'))}</label
      >
    </form>`,
  }),

  edit(call) {
    if (!call.may('editor')) return refuse(call, NO_RIGHT);
    // An id of 0 or none means a new source; the form itself sends 0 for one, from the hidden
    // fields below.
    const source = call.asked.number('id') ? call.find('sources', call.asked.text('id')) : undefined;
    if (source?.readOnly) return refuse(call, READ_ONLY);
    // The spread keeps the other classic preferences. This has to come before the answer is built,
    // which reads the acceptance again for its own `cgu_checked`. A request without the flag
    // leaves an earlier acceptance as it is.
    if (call.asked.flag('cgu_checked'))
      call.user.preferences.classic = { ...call.user.preferences.classic, cgu: '1' };
    // The server of a stored source wins over the one in the request, which counts for a new
    // source or when the stored id names no known server.
    const server = (source && serverOf(source.serverId)) ?? askedServer(call);
    // A new source gets two tabs, since there is no state to show before it is stored.
    const tabs = [
      { idTab: 'main', name: call.say(words('Source', 'Source')), html: mainTab(call, server, source) },
      { idTab: 'reading', name: call.say(words('Pages read', 'Pages lues')), html: readingTab(call, source) },
      ...(source
        ? [
            {
              idTab: 'state',
              name: call.say(words('State', 'État')),
              html: html`<div id="source_state">${stateTab(call, source)}</div>`,
            },
          ]
        : []),
    ];
    const title = `${source?.name ?? label(call, 'source_add_new')} · ${server.name}`;
    // Later spreads win: `NO_READING` is there for a source without a `reading` of its own, and
    // fields of the record go before settings of the same name. For a new source this is
    // undefined, and spreading it below adds nothing.
    const opened = source && openedWith({ reading: NO_READING, ...settingsOf(source), ...source });
    const hidden = hiddenFields({ action: '', id: source?.id ?? 0, ...opened });
    // The form's opening tag, with the hidden fields in it, and its closing tag travel as two
    // strings beside the tabs. The ticket is drawn anew for each answer.
    return {
      jsFiles: ['server-scripts/dynamic-list.js', 'server-scripts/source-form.js'],
      js:
        js`QivClassic.applyConfig(${{ groups: { extensions: EXTENSIONS } }});` +
        startModes(call, server, source),
      YUIParam: {
        ...tabbedDialog(call, tabs, title).YUIParam,
        form_tag_start: `<form id="frmBookmark" name="frmBookmark" method="POST" action="ajax.php">${html`${hidden}`.text}`,
        form_tag_end: '</form>',
        server_id: server.id,
        cgu_checked: hasAcceptedTerms(call),
        social_OAuth_ticket: crypto.randomUUID(),
        social_OAuth_redirect: 'https://social.example/authorised?app=korvane&scope=read',
      },
    };
  },

  // Draws the same content that `edit` puts into `#source_state`.
  state: (call) => ({ html: stateTab(call, call.find('sources', call.asked.text('id'))) }),

  getScriptCapacity(call) {
    // `hasOwn` keeps inherited names such as "toString" from passing as connectors. An unknown
    // script gets an empty answer, not a refusal.
    if (!Object.hasOwn(CONNECTORS, call.asked.text('idScript'))) return { html: '' };
    // What is typed here comes back to `save` as `script_query`, which `readSettings` takes when
    // the other query field wasn't sent.
    const query = textField({
      name: 'script_query',
      label: call.say(words('Words added to each search', 'Mots ajoutés à chaque recherche')),
      value: option(call.table('sources').get(call.asked.text('id')), 'Query'),
    });
    return { html: html`<div class="option script" hidden>${query}</div>` };
  },

  save(call) {
    if (!call.may('editor')) return refuse(call, NO_RIGHT);
    const { asked } = call;
    const before = asked.number('id') ? call.find('sources', asked.text('id')) : undefined;
    // A name that wasn't sent counts as blank, whereas a missing address falls back to the stored
    // one; an address sent blank stays blank and goes to the checks. `mode` uses `||`, so a blank
    // `realmode` gives way too.
    const sent = {
      name: asked.texts('name')[0] ?? '',
      url: asked.texts('url')[0]?.trim() ?? before?.url ?? '',
      mode: asked.text('realmode') || asked.text('mode'),
      serverId: before?.serverId ?? askedServer(call).id,
      reading: readReading(call),
      ...readSettings(call),
    };
    // The same order as in `edit`: the record's own fields win over its settings.
    const stored = before && { ...settingsOf(before), ...before };
    // The merged values part here: four fields for the record, the reading rules, and the rest as
    // settings.
    const { name, url, mode, serverId, reading, ...settings } = keepOthersChanges(call, stored, sent);
    const values = { name, url, mode, serverId };
    const problems = problemsOf({ ...values, id: before?.id ?? '' }, call);
    // The first problem ends the request before anything is written, and names its field for the
    // form.
    for (const [field, problem] of Object.entries(problems)) if (problem) return refuse(call, problem, field);
    // What was read at the old address doesn't belong to the new one.
    const needsReset = before !== undefined && before.url !== url;
    // The address was compared above because `before` may carry the new one after this call.
    // Settings and reading rules follow, as they need the record that it returns.
    const source = before ? call.change('sources', before, values) : call.create('sources', values);
    keepSettings(source, settings);
    source.reading = reading;
    return { YUIParam: { source_id: source.id, need_reset: needsReset } };
  },

  /** The feed stays off until the service has made it. */
  save_custom_feed(call) {
    if (!call.may('editor')) return refuse(call, NO_RIGHT);
    // Each field gives its first value, trimmed. The default lets a missing address reach the
    // check as a blank one.
    const [name, url = '', description] = ['name', 'url', 'description'].map((field) =>
      call.asked.texts(field)[0]?.trim(),
    );
    if (!isWebAddress(url)) return refuse(call, NO_ADDRESS, 'url');
    // The server is the cloud one whatever the request names, and status 0 is the "off" of the
    // comment above. The description is set on the record that `create` returns.
    call.create('sources', { name, url, mode: 'custom', serverId: CLOUD.id, status: 0 }).description =
      description;
    return {};
  },
} satisfies ClassicModule;
