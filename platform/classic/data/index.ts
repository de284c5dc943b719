/*
 * Lets people connect sources from outside services, grouped in packs. The page lists the packs
 * with the sources they already have; its dialog, built by `source_form`, tests a login, searches
 * the pack and finally submits to `add_source`, the one action that stores something and needs an
 * editor. Nothing is remembered between these steps: login, query and chosen ids travel with the
 * requests, and `packOf` finds the pack again from `mode`.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { foldText } from '../../core/fold-text';
import { html, type HtmlValue } from '../../core/html';
import { notFound } from '../../core/refusal';
import { words } from '../../core/words';
import { refuse } from '../pieces/answers';
import { form, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { button, buttonBar, header } from '../pieces/page';
import { js } from '../pieces/script';
import { status, table } from '../pieces/table';
import { notePackSource, PACKS, packSourcesOf } from './packs';

const PAGE = 4;
const SHORTEST_PASSWORD = 8;

const LOGIN = words('Login', 'Identifiant');
const SUBJECT = words('Subject', 'Sujet');
const REFUSED = words('The service refuses this login.', 'Le service refuse cette connexion.');

const sourceOf = (mode: string) => `packs/${mode}.php`;

/**
 * `hasOwn` keeps inherited names such as "toString" from being taken for a pack. An unknown mode
 * throws, so callers can rely on getting a pack.
 */
function packOf({ asked }: Call) {
  const mode = asked.text('mode');
  const pack = Object.hasOwn(PACKS, mode) && PACKS[mode];
  if (!pack) throw notFound();
  return { mode, pack };
}

/** There is no service behind the stand-in's packs: any login with a password that is long enough will do. */
const isAccepted = ({ asked }: Call) =>
  asked.texts('pack_source_login').length > 0 &&
  (asked.texts('pack_source_passwd')[0] ?? '').length >= SHORTEST_PASSWORD;

/**
 * Page and type are written into the script as null when they aren't given. The path is encoded
 * for the client: "packs/abc.php" arrives as "packs%2Fabc.php".
 */
const searchScript = (mode: string, page: number | null = null, type: string | null = null) =>
  js`packsource_search(${encodeURIComponent(sourceOf(mode))}, ${mode}, ${page}, ${type})`;

/** The client marks the one that is chosen, by its id. */
const result = (id: string, onclick: string, content: HtmlValue) =>
  html`<button
    type="button"
    id="pack_source_${id}"
    class="mdc-list-item"
    aria-pressed="false"
    onclick="${onclick}"
  >
    ${content}
  </button>`;

/**
 * Offers the sectors of the sample world as subjects. The id handed to the client is the one by
 * which `add_source` looks the sector up again.
 */
function subjects(call: Call, mode: string) {
  return call.world.sectors.map(({ id, name }) =>
    result(
      `subject_results_${id}`,
      js`packsource_click_action_entry('subject', ${mode}, ${id}, ${id}, ${encodeURIComponent(call.say(name))}, ${html`<i>${call.say(SUBJECT)}</i> : `})`,
      call.say(name),
    ),
  );
}

export default {
  page(call) {
    // The order inside the function counts. The message line is emptied first, so an earlier
    // result doesn't linger beside the new one; the submission is awaited, so that the reloaded
    // page can include the new source; and the reload is skipped if the person has left the module
    // meanwhile.
    const setUp = (mode: string, name: string) =>
      js`showQIVDialog(${`ajax.php?mod=data&action=source_form&mode=${mode}`}, async function () { Qiv.one(${`#pack_source_info_field_${mode}`}).replaceChildren(); await this.submit(); if (Qiv.getCurrentModule() === 'data') Qiv.getView().reload(); return true; }, 'packSource', ${name}, ${{ modal: true, validateLabel: label(call, 'main_save') }})`;
    const add = call.say(words('Add a source', 'Ajouter une source'));
    // The empty array makes `flatMap` leave out sources of other packs. Dropping missing values
    // before joining avoids a stray dot when a source has no subject.
    const sources = (mode: string) =>
      packSourcesOf(call).flatMap((source) =>
        source.mode === mode
          ? html`<div>
              ${source.name}
              <span class="help-block">${[source.subject, source.login].filter(Boolean).join(' · ')}</span>
            </div>`
          : [],
      );
    return {
      right: html`${header(label(call, 'data_module_name'), call.say(words('Sources from outside services', 'Sources issues de services externes')))}
      ${table(Object.keys(PACKS), [
        {
          title: 'Pack',
          cell: (mode) =>
            html`${PACKS[mode]!.name}
              <div class="help-block">${call.say(PACKS[mode]!.about)}</div>
              <div class="classic-table__narrow">${sources(mode)}</div>`,
        },
        { title: 'Sources', cell: sources, isExtra: true },
        {
          title: label(call, 'main_actions'),
          atEnd: true,
          cell: (mode) => buttonBar([{ label: add, icon: 'plus', onclick: setUp(mode, PACKS[mode]!.name) }]),
        },
      ])}`,
    };
  },

  source_form(call) {
    const { mode, pack } = packOf(call);
    // Ids end in the mode, as in `pack_source_login_abc`, whereas field names don't, since
    // `isAccepted` reads them without it. The page's dialog script empties
    // `pack_source_info_field_` plus the mode, so the two have to change together.
    const id = (name: string) => `pack_source_${name}_${mode}`;
    const input = (name: string, text: string, type: 'text' | 'password' = 'text') =>
      textField({ name: `pack_source_${name}`, id: id(name), label: text, type });
    const test = js`packsource_test_authentification(${encodeURIComponent(sourceOf(mode))}, ${mode})`;
    // Enter in the search row starts a search, and returning false keeps the key from submitting
    // the whole form. The test for an input leaves Enter on the buttons of that row to do its
    // usual work.
    const content = html`<div class="pack-source">
      <div class="pack-source__row">
        ${input('login', call.say(LOGIN))}${input('passwd', call.say(words('Password', 'Mot de passe')), 'password')}
        ${button({ label: call.say(words('Test', 'Tester')), onclick: test })}
      </div>
      <div id="${id('info_field')}" role="status"></div>
      <div
        class="pack-source__row nosubmit"
        onkeydown="${`if (event.key === 'Enter' && event.target.matches('input')) { ${searchScript(mode)}; return false; }`}"
      >
        ${input('query', call.say(pack.finds))}${button({ label: label(call, 'search'), onclick: searchScript(mode) })}
        ${button({ label: call.say(words('Subjects', 'Sujets')), onclick: searchScript(mode, null, 'subject') })}
      </div>
      <div id="${id('search_results')}" class="pack-source__results" style="display: none"></div>
      <div id="${id('entries')}" aria-live="polite"></div>
      <div id="${id('subject-entries')}" aria-live="polite"></div>
    </div>`;
    // The form itself names `add_source` as its action, so submitting the dialog ends there.
    return {
      jsFiles: ['scripts/mod/data/datastatic.js'],
      YUIParam: { modal: true },
      html: form('pack_source_form', { mod: 'data', action: 'add_source', mode }, content),
    };
  },

  // Only informs the person. `add_source` asks `isAccepted` again, so a source doesn't depend on
  // this test having been made.
  check_authentification: (call) => ({
    YUIParam: { success: isAccepted(call) },
    html: isAccepted(call)
      ? status(call.say(words('The login works.', 'La connexion fonctionne.')), 'good')
      : status(
          `${call.say(REFUSED)} ${call.say(words('Passwords have at least 8 characters.', 'Un mot de passe compte au moins 8 caractères.'))}`,
          'bad',
        ),
  }),

  search(call) {
    const { mode, pack } = packOf(call);
    // Subjects don't depend on the query or the page, so they are answered before either is read.
    if (call.asked.text('type') === 'subject') return { html: html`${subjects(call, mode)}` };
    const wanted = foldText(call.asked.texts('pack_source_query')[0] ?? '');
    // Query and label are folded by the same function, so they are compared in the same form.
    const found = pack.results(call.world).filter((one) => foldText(one.label).includes(wanted));
    const page = call.asked.number('page') ?? 1;
    // Pages count from 1 and hold four results: page 2 takes positions 4 to 7.
    const rows = found.slice((page - 1) * PAGE, page * PAGE).map(({ id, label: name, description }) => {
      const [text, details] = [name, call.say(description)].map(encodeURIComponent);
      return result(
        `search_results_${id}`,
        js`packsource_click_entry(${id}, ${mode}, ${text}, ${details}, ${id}, ${call.say(pack.finds)})`,
        html`${name}<span class="help-block">${call.say(description)}</span>`,
      );
    });
    // With nine results, page 2 offers a next page because 9 is more than 8, and page 3 doesn't
    // because 9 is less than 12.
    const pages = buttonBar([
      page > 1 && { label: call.say(words('Previous', 'Précédents')), onclick: searchScript(mode, page - 1) },
      found.length > page * PAGE && {
        label: call.say(words('Next', 'Suivants')),
        onclick: searchScript(mode, page + 1),
      },
    ]);
    return {
      html:
        rows.length > 0
          ? html`${rows}${pages}`
          : html`<p class="help-block">${call.say(words('Nothing was found.', 'Aucun résultat.'))}</p>`,
    };
  },

  add_source(call) {
    call.need('editor');
    const { mode, pack } = packOf(call);
    // Only the id is taken from the request. Name and address of the source are built from the
    // pack's own result, so an id the pack doesn't have leads to the refusal below.
    const chosen = pack
      .results(call.world)
      .find(({ id }) => id === call.asked.text(`pack_source_entries_${mode}`));
    if (!isAccepted(call)) return refuse(call, REFUSED, 'pack_source_login');
    if (!chosen)
      return refuse(
        call,
        words('Search here, and choose a result.', 'Cherchez ici, puis choisissez un résultat.'),
        'pack_source_query',
      );
    // The subject is optional: without a match it stays undefined, and the source is created all
    // the same.
    const subject = call.world.sectors.find(
      ({ id }) => id === call.asked.text(`pack_source_subject-entries_${mode}`),
    );
    const url = `https://${mode}.example/${chosen.id}`;
    // The source has to be created first, because the note is filed under its new id. The record's
    // own `mode` is 'social' for every pack; which pack it came from is kept in the note, together
    // with the login but not the password.
    const { id } = call.create('sources', { name: `${pack.name}: ${chosen.label}`, url, mode: 'social' });
    notePackSource(call, {
      id,
      mode,
      login: call.asked.text('pack_source_login'),
      subject: subject && call.say(subject.name),
    });
    return {};
  },
} satisfies ClassicModule;
