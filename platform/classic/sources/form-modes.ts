/** The first tab of a source's form: its name, its mode, and the fields of each mode. */
import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import { html, type HtmlValue } from '../../core/html';
import { TEXT_LANGUAGES, words } from '../../core/words';
import { OWN_SERVER, sourceTypes, type CollectedSource, type SourceServer } from '../../data/sources';
import { pictureOf } from '../../sources/catalogue';
import { field, hiddenFields, selectField, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { button } from '../pieces/page';
import { js } from '../pieces/script';

/**
 * The keys serve as modes in the menu, and `modeOf` compares with none of them: it passes on what
 * the option `Script` holds. A key that is renamed here no longer matches the sources that have it
 * stored.
 */
export const CONNECTORS = {
  websearch: words('Web search', 'Recherche web'),
  tenders: words('Tenders', 'Appels d’offres'),
  companies: words('Company register', 'Registre des sociétés'),
};

/**
 * These modes share one address field in `mainTab` and are offered by servers without `script`.
 * Each needs an entry in `sourceTypes`, as `modesOf` reads its label without a check.
 */
const ADDRESSED = ['rss', 'web', 'newsletter', 'press', 'blog', 'patents', 'social'];
/**
 * Names the element around the button and is passed to `showModeSelector` and `selectMode`, so the
 * markup and both calls have to agree on it.
 */
const ANCHOR = 'source_mode';

/**
 * Without a source, `asText` gets `undefined`, just as for an option that isn't set, so the fields
 * of a new source need no case of their own.
 */
export const option = (source: CollectedSource | undefined, name: string) => asText(source?.x_options[name]);

/** The modes that a server offers, by the labels of their groups. */
function modesOf(server: SourceServer, call: Call) {
  const entry = (mode: string) => ({ mode, text: call.say(sourceTypes[mode]!.label) });
  const connectors = Object.entries(CONNECTORS).map(([mode, text]) => ({
    mode,
    text: call.say(text),
    icon: pictureOf('script'),
  }));
  // Spreading `false` adds nothing, so a group that doesn't apply is absent rather than empty. The
  // own server gets both groups if it has no `script`; a script server gets the connectors alone.
  // The translated labels are the keys, so two groups with the same text would become one.
  return {
    ...(!server.script && {
      [call.say(words('Read regularly', 'Lues régulièrement'))]: [
        ...ADDRESSED,
        ...(server.saas ? ['qiv_news'] : []),
      ].map(entry),
    }),
    ...((server.script || server.id === OWN_SERVER) && {
      [call.say(words('Connectors', 'Connecteurs'))]: connectors,
    }),
  };
}

/** A script's mode is its connector. */
const modeOf = (source: CollectedSource | undefined, server: SourceServer) =>
  (source ? source.mode === 'script' : server.script)
    ? option(source, 'Script') || 'websearch'
    : (source?.mode ?? 'rss');

/**
 * A disabled fieldset keeps its fields out of what the browser sends. That lets the fields of
 * several modes stand in one form, with those of the other modes neither seen nor submitted.
 */
const forModes = (modes: string[], content: HtmlValue) =>
  html`<fieldset data-modes="${modes.join(' ')}" hidden disabled>${content}</fieldset>`;

/**
 * The button shows the label, but the hidden field `mode` is what the form sends. A mode without
 * an entry in `sourceTypes` leaves the label out instead of failing.
 */
function modeButton(call: Call, server: SourceServer, source?: CollectedSource) {
  const mode = modeOf(source, server);
  return field(
    { name: ANCHOR, id: `${ANCHOR}_button`, label: call.say(words('Type', 'Type')) },
    html`<div id="${ANCHOR}" class="source-mode-button">
      <button
        type="button"
        id="${ANCHOR}_button"
        class="mdc-button mdc-button--outlined"
        aria-haspopup="menu"
        onclick="${js`showModeSelector(${ANCHOR}, ${source?.id ?? 0}, ${modesOf(server, call)})`}"
      >
        <span class="text">${sourceTypes[mode] && call.say(sourceTypes[mode].label)}</span>
        <i class="icon-down-dir" aria-hidden="true"></i>
      </button>
      <input type="hidden" id="selmode" name="mode" value="${mode}" />
    </div>`,
  );
}

/**
 * Registers both listeners before `selectMode` runs. `#selmode` comes from `modeButton` and
 * `#test_url_list` from the tab with the rules. Mode, id and menu are worked out as in
 * `modeButton`, so both sides start alike: a new source on a server without `script` gives `rss`
 * and 0.
 */
export const startModes = (call: Call, server: SourceServer, source?: CollectedSource) =>
  js`Qiv.on('contentready', () => ChangeMode(), '#selmode');
Qiv.on('contentready', () => tryRules(), '#test_url_list');
selectMode(${ANCHOR}, ${modeOf(source, server)}, ${source?.id ?? 0}, ${modesOf(server, call)});`;

/**
 * The wrapper has the bare id and the field adds `_val`, as in `max_depth` and `max_depth_val`. A
 * new source, or one in another mode, starts with a depth of 1.
 */
function limits(call: Call, source?: CollectedSource) {
  const limit = (id: string, title: string, value: string) =>
    html`<div id="${id}">${textField({ name: `${id}_val`, label: title, value })}</div>`;
  // A site that is read without one keeps it so.
  const depth = source?.mode === 'web' ? option(source, 'Depth') : '1';
  const tooDeep = call.say(
    words('A site is read to a depth of 5 at most.', 'Un site est lu sur 5 niveaux au plus.'),
  );
  return forModes(
    ['web'],
    html`${limit('max_documents', call.say(words('Most documents', 'Nombre maximal de documents')), option(source, 'MaxDocuments'))}
      <div data-too-deep="${tooDeep}">
        ${limit('max_depth', call.say(words('Depth', 'Profondeur')), depth)}
      </div>`,
  );
}

/**
 * The login is filled in from the source, the password is not: its field opens empty for an
 * existing source too, and `new-password` asks the browser not to offer a saved one.
 */
const subscription = (call: Call, source?: CollectedSource) =>
  forModes(
    ['press'],
    html`${textField({
        name: 'pack_source_login_press',
        label: call.say(words('Subscriber’s login', 'Identifiant d’abonné')),
        value: option(source, 'Account'),
      })}
      ${field(
        {
          name: 'pack_source_passwd_press',
          label: call.say(words('Password', 'Mot de passe')),
          hint: call.say(
            words(
              'The sample newspapers take any of eight characters or more.',
              'Les journaux d’exemple acceptent tout mot de passe d’au moins huit caractères.',
            ),
          ),
        },
        html`<input
          class="form-control"
          type="password"
          id="pack_source_passwd_press"
          name="pack_source_passwd_press"
          autocomplete="new-password"
        />`,
      )}
      <div id="pack_source_info_field_press"></div>`,
  );

function authorisation(call: Call, source?: CollectedSource) {
  // The mode is checked because `subscription` reads the same option `Account`; without the check,
  // a newspaper login would show up here as a social account. The result is used twice, as visible
  // text and in the hidden login field, so both start out equal.
  const account = source?.mode === 'social' ? option(source, 'Account') || '@korvane' : '';
  const missing = call.say(words('Authorise the account first.', 'Autorisez d’abord le compte.'));
  return forModes(
    ['social'],
    html`<div id="bm_social_oauth_label" class="classic-choices" data-missing="${missing}">
        ${button({ label: call.say(words('Authorise an account', 'Autoriser un compte')), icon: 'user', onclick: 'Qiv.bmFormSource.getOauthToken()' })}
        <strong class="container" role="status">${account}</strong>
      </div>
      ${hiddenFields({ pack_source_login_social: account, pack_source_passwd_social: '' })}`,
  );
}

function newsSearch(call: Call, source?: CollectedSource) {
  // The id of the list is also part of the class of the hidden field `restrict_host`, which
  // becomes `hidden_CFrezirarurez_source_restrict_host`. Both are built from this constant to stay
  // in step.
  const hosts = 'rezirarurez_source_restrict_host';
  const title = call.say(words('Only these sites', 'Seulement ces sites'));
  // It stands in a `template`, so it is inert until copied. It has no name either, and a browser
  // doesn't send a field without one; the hidden field `restrict_host` is there to carry the
  // sites.
  const host = html`<input class="form-control" aria-label="${title}" />`;
  const twice = call.say(words('A site is named twice.', 'Un site est cité deux fois.'));
  return forModes(
    ['qiv_news'],
    html`${textField({ name: 'rezirarurez_source_querycairnel', label: call.say(words('Words', 'Mots')), value: option(source, 'Query') })}
      ${selectField({
        name: 'language_restrict',
        label: call.say(words('Language', 'Langue')),
        choices: {
          '': call.say(words('Any', 'Toutes')),
          ...call.sayAll(TEXT_LANGUAGES),
        },
      })}
      <div id="${hosts}" class="ht_dynlist" data-twice="${twice}"><template>${host}</template></div>
      ${button({ label: title, icon: 'plus', onclick: 'HT_DynamicList.add(this)' })}
      <input type="hidden" name="restrict_host" class="hidden_CF${hosts}" />
      <input type="hidden" name="urls" class="hidden_CFrezirarurez_source_urls" />
      ${previewButton(call)}`,
  );
}

const previewButton = (call: Call) =>
  html`${button({ label: call.say(words('Preview the documents', 'Aperçu des documents')), icon: 'eye', onclick: 'cairnelPreview()' })}
    <span id="preview_load_indic" style="display: none">${label(call, 'loading')}</span>`;

/**
 * The fieldsets are written out whatever the mode is, so the script of `startModes` has a place to
 * work on. `custom` shares the address field although `modesOf` doesn't offer it. The request for
 * a custom feed appears just for a new source on a cloud server.
 */
export const mainTab = (call: Call, server: SourceServer, source?: CollectedSource) =>
  html`${textField({ name: 'name', id: 'bm_name', label: label(call, 'bm_name'), value: source?.name, required: true })}
    ${modeButton(call, server, source)}
    ${forModes([...ADDRESSED, 'custom'], textField({ name: 'url', id: 'bm_url', label: call.say(words('Address', 'Adresse')), value: source?.url }))}
    ${limits(call, source)} ${subscription(call, source)} ${authorisation(call, source)}
    ${newsSearch(call, source)}
    <div class="connector_container"></div>
    ${
      server.saas &&
      !source &&
      button({
        label: label(call, 'ask_for_custom_flux'),
        onclick: js`showAskForCustomFeed(0, Qiv.getDialogManager().getDialogWithId('dialogFormularBM'), ${call.user.email})`,
      })
    }`;
