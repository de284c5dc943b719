/*
 * Renders the form with which an entry of a knowledge base is added or edited, or a file of
 * entries is imported. entryEditor builds the frame, and typedFields and fileField fill it with
 * what the given base needs. Both ways of input are in the markup at once, in blocks whose classes
 * tell when they apply. The form starts hidden and its hidden fields are mostly empty, so it
 * relies on scripts in the browser to show and fill it.
 */
import type { Call } from '../../core/call';
import { html, type Html } from '../../core/html';
import { TEXT_LANGUAGES, words, type Words } from '../../core/words';
import { placeOf, tableOf, type Base } from '../../data/bases';
import {
  checkBox,
  field,
  fieldGroup,
  formActions,
  hiddenFields,
  options,
  selectField,
  textField,
} from '../pieces/form';
import { label } from '../pieces/labels';
import { multiString } from '../pieces/multi-string';
import { button } from '../pieces/page';
import { FILE_FORMS } from './files';
import { SHOW_MAP, TITLES } from './list';

/**
 * The first radio button of a group is also the one that is checked at the start.
 */
const radio = (name: string, value: string, text: string, isFirst: boolean) =>
  html`<label class="radio"
    ><input type="radio" name="${name}" value="${value}" ${isFirst && html`checked`} />${text}</label
  >`;

function categoryFields(call: Call): Html {
  // Collects the categories that the terms already use, each once and sorted. A term without a
  // category adds nothing, since flatMap flattens the empty array away.
  const names = [
    ...new Set(
      tableOf(call, 'term')
        .all()
        .flatMap(({ category }) => category || []),
    ),
  ].toSorted();
  const [known, own] = [
    words('One of these', 'Une catégorie existante'),
    words('A new one', 'Une nouvelle catégorie'),
  ].map((text) => call.say(text));
  // Using the list or the text field selects the radio button that goes with it. The handlers find
  // it by position, checkcat[0] for a known category and checkcat[1] for a new one, so the order
  // of the two must stay.
  return html`<fieldset class="classic-field">
    <legend>${call.say(TITLES.category)}</legend>
    <div class="kdbm-pair">
      ${radio('checkcat', 'known', known!, true)}
      <select
        class="form-control"
        name="scat"
        aria-label="${known}"
        onchange="selectit(this.form.checkcat[0])"
      >
        ${options({ '': '', ...Object.fromEntries(names.map((name) => [name, name])) })}
      </select>
      ${radio('checkcat', 'new', own!, false)}
      <input
        type="text"
        class="form-control"
        name="ucat"
        aria-label="${own}"
        oninput="selectit(this.form.checkcat[1])"
      />
    </div>
  </fieldset>`;
}

function typedFields(call: Call, base: Base): Html {
  const text = (name: string, title: Words) => textField({ name, label: call.say(title) });
  const language = selectField({
    name: 'klg',
    label: call.say(TITLES.language),
    choices: call.sayAll(TEXT_LANGUAGES),
    value: call.language,
  });
  const hint = call.say(
    words('From 0 to 1: how much a match counts.', 'De 0 à 1 : le poids d’une correspondance.'),
  );
  // Starts at 1, the full weight. Only the synonyms and the bases of the default case show this
  // field.
  const coefficient = textField({ name: 'kdc', label: call.say(TITLES.coefficient), value: 1, hint });
  switch (base) {
    case 'term':
      return html`${text('lexeme', TITLES.term)}${language}${categoryFields(call)}`;
    case 'syno':
      return html`<div class="kdbm-pair">
          ${text('lexeme1', TITLES.term)}${text('lexeme2', TITLES.synonym)}
        </div>
        <div class="classic-field">
          ${checkBox({ name: 'ktr', label: call.say(TITLES.both), checked: true })}
        </div>
        ${language}${coefficient}`;
    case 'gis':
      return html`${text('label', TITLES.name)}
        <div class="kdbm-pair">${text('coordx', TITLES.longitude)}${text('coordy', TITLES.latitude)}</div>
        ${multiString(call, 'alias', call.say(TITLES.alias))}`;
    // The remaining bases share one form. The base's own name serves as the name of its multiple
    // field and as the key of its title, so a new base needs an entry in TITLES.
    default:
      return html`${text('lexeme', TITLES.name)}${multiString(call, base, call.say(TITLES[base]))}${coefficient}`;
  }
}

function fileField(call: Call, base: Base): Html {
  // The file field has another name for places than for the other bases, so a reader of the form
  // has to know both.
  const name = base === 'gis' ? 'gfile' : 'sfile';
  // A "list" gets no fixed hint, but an empty element with an id of its own instead.
  return html`${field(
    {
      name,
      label: call.say(words('File', 'Fichier')),
      hint: base === 'list' ? '' : call.say(FILE_FORMS[base]),
    },
    html`<input type="file" id="${name}" name="${name}" accept=".txt,text/plain" />`,
  )}${base === 'list' && html`<div id="kdbadd-selectfile-hint"></div>`}`;
}

/** The form of an entry. */
export function entryEditor(call: Call, base: Base): Html {
  const { mod, section } = placeOf(base);
  // Names the browser function that checks the form. The "return" in onsubmit passes its result
  // on, so that false keeps the form from being sent.
  const validate = base === 'gis' ? 'kdbGisValidate' : base === 'syno' ? 'kdbValidate' : 'onEditFormValidate';
  const ways = [
    radio('checkdata', 'typed', call.say(words('Type it in', 'Saisir')), true),
    radio('checkdata', 'file', call.say(words('Import a file', 'Importer un fichier')), false),
  ];
  // For bases other than "gis" this is false, not a button.
  const map =
    base === 'gis' && button({ label: call.say(words('Map', 'Carte')), icon: 'map-pin', onclick: SHOW_MAP });
  // The two headings are both rendered as well, one for a new entry and one for an existing one.
  // The multipart encoding is needed for the file field, since a plain form would send only the
  // file's name.
  return html`<div id="kdbeditor" class="classic-card kdbm-editor" style="display: none">
    <h2 class="kdbm-if-new">${call.say(words('New entry', 'Nouvelle entrée'))}</h2>
    <h2 class="kdbm-if-edited">${call.say(words('Edit the entry', 'Modifier l’entrée'))}</h2>
    <form
      id="kdbadd"
      name="kdbadd"
      method="POST"
      enctype="multipart/form-data"
      action="/mod/kdbm/import.php"
      onsubmit="return ${validate}()"
    >
      ${hiddenFields({ mod, section, action: '', update: '', context: '', kfile: '', kcat: '', opened: '' })}
      <div class="kdbm-editor__columns">
        <div class="left_content_menu">
          <div class="kdbm-if-new">${fieldGroup(call.say(words('How', 'Méthode')), ways)}</div>
          <div class="kdbm-if-typed">${typedFields(call, base)}</div>
          <div class="kdbm-if-imported">${fileField(call, base)}</div>
          ${formActions(call, [
            html`<span class="kdbm-if-typed">${map}</span>`,
            button({ label: label(call, 'cancel'), onclick: 'kdbFormCancel()' }),
          ])}
        </div>
        ${base === 'gis' && html`<div id="gis_anchor" class="kdbm-if-typed"></div>`}
      </div>
    </form>
  </div>`;
}
