/*
 * Renders the setup pages: a menu of sections on the left and, on the right, a two-column table
 * for the chosen one. One record maps each section's key to the function that makes its rows, and
 * its keys also give the menu entries. A further section therefore needs an entry there and a
 * label called `setup_section_` plus its key. Only the config section reads actual settings; the
 * others pair each part with a fixed text.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html, type HtmlValue } from '../../core/html';
import { words } from '../../core/words';
import { askAgainButton } from '../conso/disclaimer';
import { classicSettings } from '../main/settings';
import { label } from '../pieces/labels';
import { header, sideMenu } from '../pieces/page';
import { goTo } from '../pieces/script';
import { status, table } from '../pieces/table';

const PARTS = [
  words('Database', 'Base de données'),
  words('Search index', 'Index de recherche'),
  words('Collector', 'Collecteur'),
  words('Mail', 'Messagerie'),
];

const eachPart = (call: Call, value: HtmlValue) =>
  PARTS.map((part): [string, HtmlValue] => [call.say(part), value]);

/** What each section lists, as names with values. */
const SECTIONS: Record<string, (call: Call) => [string, HtmlValue][]> = {
  install: (call) => eachPart(call, call.say(words('Installed', 'Installé'))),
  // Settings without the `QIV_` prefix are dropped. JSON keeps types apart: the text 1 shows in
  // quotes, the number 1 without.
  config: ({ user }) =>
    Object.entries(classicSettings(user)).flatMap(([name, value]) =>
      name.startsWith('QIV_') ? [[name, JSON.stringify(value)]] : [],
    ),
  update: (call) => eachPart(call, status(call.say(words('Up to date', 'À jour')), 'good')),
  diagnose: (call) => eachPart(call, status(call.say(words('Answers', 'Répond')), 'good')),
};

export default {
  page(call) {
    const keys = Object.keys(SECTIONS);
    // An unknown or missing section falls back to install, so the lookup in the record below can't
    // fail.
    const section = keys.find((key) => key === call.asked.text('section')) ?? 'install';
    const entries = keys.map((key) => ({
      label: label(call, `setup_section_${key}`),
      selected: key === section,
      onclick: goTo({ mod: 'setup', section: key }),
    }));
    return {
      left: sideMenu('setup', label(call, 'setup_module_name'), entries),
      right: html`${header(label(call, `setup_section_${section}`), '', section === 'config' && askAgainButton(call))}
      ${table(SECTIONS[section]!(call), [
        { title: call.say(words('Name', 'Nom')), cell: ([name]) => name },
        { title: call.say(words('Value', 'Valeur')), cell: ([, value]) => value },
      ])}`,
    };
  },
} satisfies ClassicModule;
