/* The forms of the account, of subjects and scenarios. The client finds their rows and fields by id. */
import type { ClassicAnswer } from '../../core/classic-module';
import { accountOf, broughtBy, scenariosOf } from '../../sources/collection';
import type { Call } from '../../core/call';
import { html, type Html, type HtmlValue } from '../../core/html';
import { words, type Words } from '../../core/words';
import { blankScenario, type Scenario, type Subject } from '../../data/collection';
import {
  checkBox,
  field,
  fieldGroup,
  formActions,
  hiddenFields,
  options,
  textArea,
  textField,
} from '../pieces/form';
import { label } from '../pieces/labels';
import { openedWith } from '../pieces/opening';
import { button, buttonBar, header, type Button } from '../pieces/page';
import { sectionField } from '../pieces/pickers';
import { js, script } from '../pieces/script';
import { status, table } from '../pieces/table';
import { activity, DOCUMENTS, explorerPage, harvest, link, open, overview } from './explorer-pages';

/**
 * The form's id, which the scripts for saving and deleting also pass on to find it. A pane may
 * therefore hold only one such form.
 */
const FORM = 'coll_form';

const row = (id: string, content: HtmlValue) => html`<div id="${id}">${content}</div>`;

/**
 * Gives nothing without a text, so callers can pass their optional `done` straight on.
 * `FORGET_NOTICE` finds the notice by the id set here.
 */
const notice = (call: Call, text?: Words) =>
  text && html`<span role="status" id="coll_saved">${status(call.say(text), 'good')}</span>`;

/** What was said of the last change no longer holds. */
const FORGET_NOTICE = `Qiv.one('#coll_saved')?.remove()`;

/**
 * A box that is not ticked is missing from what is sent, and the saving actions read that as 0.
 */
const activeBox = (call: Call, text: Words, isActive: boolean) =>
  fieldGroup(
    label(call, 'coll_monitoring_status'),
    html`<label class="checkbox"
      ><input
        type="checkbox"
        id="active"
        name="active"
        value="1"
        ${isActive && html`checked`}
      />${call.say(text)}</label
    >`,
  );

/** `save` is the script of its main button, and of Enter. */
function formCard(
  call: Call,
  hidden: Record<string, string>,
  fields: Html,
  save: string,
  others: (Button | false)[],
) {
  // Entries that are false stay false, so a caller can leave a button out with a condition.
  const buttons = formActions(
    call,
    others.map((other) => other && button(other)),
  );
  // `novalidate` turns off the browser's own checks, so an empty required field does not stop the
  // submit handler from running. The handler ends with `return false`: the browser sends nothing
  // itself and leaves that to `save`. Without the editor's right the fields can be read but not
  // changed, and there are no buttons.
  return html`<form
    id="${FORM}"
    class="classic-card"
    novalidate
    oninput="${FORGET_NOTICE}"
    onsubmit="${FORGET_NOTICE}; ${save}; return false"
  >
    ${hiddenFields(hidden)}
    <fieldset ${!call.may('editor') && html`disabled`}>${fields}</fieldset>
    ${call.may('editor') && buttons}
  </form>`;
}

/**
 * The question can contain a name that somebody typed, so it goes through `html` first, and the
 * script receives the resulting markup as a string.
 */
const deletion = (call: Call, action: string, question: Words): Button => ({
  label: label(call, 'main_delete'),
  icon: 'trash',
  onclick: js`Qiv.getSection().deleteItem(${FORM}, 'action', ${action}, ${html`${call.say(question)}`.text})`,
});

export function accountPage(call: Call, done?: Words): ClassicAnswer {
  const { id, name } = accountOf(call);
  const caption = label(call, 'name');
  const fields = textField({ name: 'name', label: caption, value: name, required: true });
  const save = js`Qiv.getSection().GoSave(${FORM}, 'name', ${caption}, 'action=save_account')`;
  // Whoever is not an admin gets false here, and `overview` then shows only the list of subjects.
  // The heading belongs to the form because it separates the form from that list.
  const form =
    call.may('admin') &&
    html`<div class="coll-form__columns"><div>${formCard(call, {}, fields, save, [])}</div></div>
      <h2 class="coll-form__heading">${label(call, 'subjects')}</h2>`;
  return explorerPage(overview(call, name, form, notice(call, done)), 'account', id);
}

/**
 * `scenariosOf` needs no more than the subject's id, so the whole record is not passed in.
 */
function scenarioList(call: Call, id: string): Html {
  return html`<h2 class="coll-form__heading">${label(call, 'scenarios')}</h2>
    ${table(
      scenariosOf(call, { id }),
      [
        { title: label(call, 'name'), cell: (scenario) => link('SCENARIO', scenario) },
        { title: label(call, 'coll_monitoring_status'), cell: (scenario) => activity(call, scenario) },
        { title: call.say(DOCUMENTS), cell: (scenario) => broughtBy(call, scenario).length, atEnd: true },
      ],
      call.say(words('This subject has no scenario yet.', 'Ce sujet n’a pas encore de scénario.')),
    )}`;
}

/**
 * Draws both new and existing subjects. A new one has only its subscriber; its id stays empty,
 * which leaves out the delete button, the tools, the scenarios and the harvest.
 */
export function subjectForm(
  call: Call,
  subject: Partial<Subject> & Pick<Subject, 'subscriber'>,
  done?: Words,
): Html {
  // A new subject starts as active, and `save_subject` then insists on a section unless the box is
  // unticked.
  const { id = '', name = '', description, section, subscriber, active = 1 } = subject;
  const fields = html`${row('input_name', textField({ name: 'name', label: label(call, 'name'), value: name, required: true }))}
  ${textField({ name: 'description', label: call.say(words('Description', 'Description')), value: description })}
  ${row(
    'input_syndication',
    sectionField(
      call,
      {
        name: 'syndication',
        label: call.say(words('Section that gets its documents', 'Rubrique qui reçoit ses documents')),
        ids: section ? [section] : [],
      },
      true,
    ),
  )}
  ${activeBox(call, words('The subject is active', 'Le sujet est actif'), active > 0)}`;
  const question = words(
    `Delete the subject “${name}” and its scenarios? The documents that they brought stay.`,
    `Supprimer le sujet « ${name} » et ses scénarios ? Les documents rapportés sont conservés.`,
  );
  const save = js`Qiv.getSection().GoSaveSubject(${FORM}, 'action=save_subject')`;
  // An empty `OBJECT_ID` makes `save_subject` add a record instead of changing one. `openedWith`
  // goes along for existing subjects only; spreading an empty string adds no fields.
  const form = formCard(call, { OBJECT_ID: id, subscriber, ...(id && openedWith(subject)) }, fields, save, [
    id !== '' && deletion(call, 'delete_subject', question),
  ]);
  // A scenario needs the id of its subject, so the button appears only once the subject has been
  // saved.
  const tools = buttonBar([
    id !== '' &&
      call.may('editor') && {
        label: call.say(words('New scenario', 'Nouveau scénario')),
        icon: 'plus',
        onclick: open('SCENARIO', id, 'NEW'),
      },
  ]);
  const owner = call.find('users', subscriber).name;
  return html`${header(
      name || call.say(words('New subject', 'Nouveau sujet')),
      call.say(words(`Subject of ${owner}`, `Sujet de ${owner}`)),
      html`${notice(call, done)}${tools}`,
    )}
    <div class="coll-form__columns">
      <div>${form}${id && scenarioList(call, id)}</div>
      ${id && harvest(call, scenariosOf(call, { id }))}
    </div>`;
}

/**
 * Sources whose mode is "script" are not offered. Those that are chosen come first, and within
 * each half the names decide: a ticked "Nord" stands before an unticked "Est", because 1 - 0
 * outweighs the comparison of names.
 */
function sourceBoxes(call: Call, chosen: string[]): Html {
  const isChosen = ({ id }: { id: string }) => chosen.includes(id);
  const boxes = call
    .table('sources')
    .filter(({ mode }) => mode !== 'script')
    .toSorted(
      (one, other) => Number(isChosen(other)) - Number(isChosen(one)) || one.name.localeCompare(other.name),
    )
    .map((source) =>
      checkBox({ name: 'sources[]', label: source.name, value: source.id, checked: isChosen(source) }),
    );
  return html`<fieldset class="classic-field">
    <legend>
      ${call.say(words('Sources (all, when none is ticked)', 'Sources (toutes, si aucune n’est cochée)'))}
    </legend>
    <div class="coll-form__sources" tabindex="0">${boxes}</div>
  </fieldset>`;
}

function scenarioFields(call: Call, scenario: Omit<Scenario, 'id'>): Html {
  const say = (english: string, french: string) => call.say(words(english, french));
  // The keys are the values of the select. `saveScenario` reads `selmode` as a flag, so 1 means
  // exhaustive, and `Number(scenario.exhaustive)` turns it back into the key.
  const modes = {
    0: say('Search by a query', 'Recherche par requête'),
    1: say('Take all that the sources publish', 'Prendre tout ce que publient les sources'),
  };
  // The script in `onchange` also runs once at the end of `scenarioForm`, so it is applied to the
  // stored mode before anyone changes it.
  const mode = html`<select
    class="form-control"
    id="selmode"
    name="selmode"
    onchange="Qiv.getSection().updateScenarioMode(false)"
  >
    ${options(modes, Number(scenario.exhaustive))}
  </select>`;
  // The row has taken the plain name as its id already, so the input gets "strong_terms" or
  // "weak_terms"; an id may occur only once on a page.
  const terms = (name: 'strong' | 'weak', caption: string) =>
    row(name, textField({ name, id: `${name}_terms`, label: caption, value: scenario[name] }));
  const number = (name: string, caption: string, value: number) =>
    textField({ name, label: caption, value, type: 'number' });
  // The rows "seuil" and "max_doc" are called differently from the fields in them. The client goes
  // by the ids of the rows, `saveScenario` by the names "threshold" and "max_documents", so
  // neither can be renamed to match the other alone.
  return html`${textField({ name: 'name', label: label(call, 'name'), value: scenario.name, required: true })}
    ${field({ name: 'selmode', label: say('Mode', 'Mode') }, mode)}
    ${textArea({ name: 'containing', label: label(call, 'coll_cf_must_contain'), value: scenario.containing })}
    <div class="classic-field">
      ${buttonBar([
        {
          label: label(call, 'coll_scenario_explain_query'),
          icon: 'treeview',
          onclick: 'Qiv.getSection().explainQuery(this.form.containing.value)',
        },
        { label: say('Syntax', 'Syntaxe'), icon: 'help-circle', onclick: 'Qiv.getSection().queryHints()' },
      ])}
    </div>
    <div class="coll-form__pair">
      ${terms('strong', say('Terms that count for it', 'Termes favorables'))}
      ${terms('weak', say('Terms that count against it', 'Termes défavorables'))}
    </div>
    <div class="coll-form__pair">
      ${row('seuil', number('threshold', say('Lowest relevance (%)', 'Pertinence minimale (%)'), scenario.threshold))}
      ${row('max_doc', number('max_documents', say('Most documents in a run', 'Documents par passage, au plus'), scenario.maxDocuments))}
    </div>
    ${sourceBoxes(call, scenario.sources)}
    ${row(
      'deduplication',
      fieldGroup(
        say('Duplicates', 'Doublons'),
        checkBox({
          name: 'dedup',
          label: say('Leave them out', 'Les écarter'),
          checked: scenario.deduplication,
        }),
      ),
    )}
    ${activeBox(call, words('The scenario is active', 'Le scénario est actif'), scenario.active > 0)}`;
}

/**
 * For a new scenario `given` holds only the subject; an existing one is passed whole.
 */
export function scenarioForm(call: Call, given: Scenario | Pick<Scenario, 'subject'>, done?: Words): Html {
  // Later spreads win: an existing scenario overrides the blank values and the empty id. With only
  // a subject given, the id stays empty and threshold, limit and the rest come from the blank one.
  const scenario = { id: '', ...blankScenario(given.subject), ...given };
  const { id, name } = scenario;
  const subject = call.find('subjects', scenario.subject);
  // The main button and Enter save only. Collecting has a button of its own, which sends the same
  // form with `run_scenario`.
  const save = (action: string) => js`Qiv.getSection().GoSaveScenario(${FORM}, 'action', ${action})`;
  const question = words(
    `Delete the scenario “${name}”? The documents that it brought stay.`,
    `Supprimer le scénario « ${name} » ? Les documents rapportés sont conservés.`,
  );
  // The subject's id goes along for a new scenario; for an existing one `saveScenario` uses the
  // subject on record, as it may have been moved meanwhile.
  const form = formCard(
    call,
    { OBJECT_ID: id, subject: subject.id, ...(id && openedWith(scenario)) },
    scenarioFields(call, scenario),
    save('save_scenario'),
    [
      id !== '' && deletion(call, 'delete_scenario', question),
      {
        label: call.say(words('Save and collect', 'Enregistrer et collecter')),
        icon: 'flash',
        onclick: save('run_scenario'),
      },
    ],
  );
  // The view gets the id as a number, while the tables use strings; the empty id of a new scenario
  // becomes 0.
  const viewOptions = { type: 'scenario', scenarioId: Number(id) };
  // `target` must match the id of the empty element drawn below.
  const rules = { target: '#scenario_rules', where: 'replace', component: 'rules', viewOptions };
  // The script comes last, so that the fields and the element for the rules exist when it runs.
  // The harvest is drawn only for a scenario that has been saved.
  return html`${header(
      name || call.say(words('New scenario', 'Nouveau scénario')),
      call.say(words(`Scenario of “${subject.name}”`, `Scénario de « ${subject.name} »`)),
      notice(call, done),
    )}
    <div class="coll-form__columns">${form}${id && harvest(call, [scenario])}</div>
    <div class="coll-form__rules"><div id="scenario_rules"></div></div>
    ${script(js`Qiv.getSection().updateScenarioMode(false); ViewBridge.createView(${rules});`)}`;
}
