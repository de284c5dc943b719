/* The right pane of the collection's explorer, where it holds no form. */
import type { ClassicAnswer } from '../../core/classic-module';
import { broughtBy, EVER, scenariosOf, subjectsOf, subscribers, sumOf } from '../../sources/collection';
import type { Call } from '../../core/call';
import { html, type Html, type HtmlValue } from '../../core/html';
import { words } from '../../core/words';
import type { Scenario, Subject } from '../../data/collection';
import { dayOf } from '../../data/widget-contents';
import { nameOfSource } from '../../domain/documents';
import { label } from '../pieces/labels';
import { buttonBar, header } from '../pieces/page';
import { js } from '../pieces/script';
import { status, table } from '../pieces/table';

export const WHOLE_COLLECTION = words('Whole collection', 'Toute la collecte');

/**
 * In seconds: 30 × 86,400 = 2,592,000. It is subtracted from `world.now`, so the two must keep the
 * same unit.
 */
const MONTH = 30 * 86_400;
const LATEST = 6;
/**
 * Depth of each type in the tree. `copy_or_move_collitem` compares the same numbers as "6>5" and
 * "5>4", so both places have to change together.
 */
const LEVELS: Record<string, number> = { SUBSCRIPTION: 4, SUJET: 5, SCENARIO: 6 };

/**
 * `afterDeletion` in `changes.ts` takes `formularRight` out of this answer again, so the key must
 * have the same name there.
 */
export const explorerPage = (form: Html, tableName?: string, id?: string): ClassicAnswer => ({
  YUIParam: {
    linktree: 'ajax.php?mod=coll&action=get_json_tree',
    actionNode: 'EDIT',
    OBJECT_TABLE: tableName,
    OBJECT_ID: id,
    formularRight: form,
  },
});

/** The script that shows an item, or the form of a new one under it. */
export function open(type: string, id: string, action: 'EDIT' | 'NEW' = 'EDIT'): string {
  const query = `mod=coll&ACTION_ID=${type}_${action}&OBJECT_ID=${id}`;
  // For a new item `id` is that of its parent, which lies one level higher. Editing scenario 12
  // gives the cell "6_12"; a new scenario under subject 12 gives 6 - 1 = 5, so "5_12".
  const level = LEVELS[type]! - Number(action === 'NEW');
  // `return false` keeps a link to "#" from moving the page.
  return js`CollExplorer.cellClicked(${query}, ${`${level}_${id}`}); return false`;
}

export const link = (type: string, { id, name }: { id: string; name: string }) =>
  html`<a href="#" onclick="${open(type, id)}">${name}</a>`;

/**
 * Anything above 0 is active; 0 is shown as paused.
 */
export const activity = (call: Call, { active }: Subject | Scenario) =>
  active > 0 ? status(label(call, 'coll_status_active'), 'good') : status(label(call, 'coll_status_paused'));

export const DOCUMENTS = words('Documents', 'Documents');

function subjectList(call: Call, subjects: Subject[]) {
  // Adds up all scenarios of the subject over the whole time, and writes the number in the way of
  // the reader's language.
  const documents = (subject: Subject) =>
    sumOf(call, scenariosOf(call, subject), EVER).nbDocs.toLocaleString(call.language);
  return table(
    subjects,
    [
      { title: call.say(words('Subject', 'Sujet')), cell: (subject) => link('SUJET', subject) },
      {
        title: call.say(words('Section', 'Rubrique')),
        // A subject without a section, or with one that is gone, yields no name here.
        cell: ({ section }) => call.table('rubriques').get(section)?.name,
      },
      { title: label(call, 'coll_monitoring_status'), cell: (subject) => activity(call, subject) },
      { title: label(call, 'scenarios'), cell: (subject) => scenariosOf(call, subject).length, atEnd: true },
      { title: call.say(DOCUMENTS), cell: documents, atEnd: true },
    ],
    call.say(words('No subject yet.', 'Aucun sujet pour le moment.')),
  );
}

/**
 * Takes the id of the person, as the new subject is to hang under that subscription. Without the
 * editor's right the entry is false instead of a button.
 */
const newSubject = (call: Call, person: string) =>
  buttonBar([
    call.may('editor') && {
      label: call.say(words('New subject', 'Nouveau sujet')),
      icon: 'plus',
      look: 'main',
      onclick: open('SUJET', person, 'NEW'),
    },
  ]);

export function overview(call: Call, title: string, form?: HtmlValue, notice?: HtmlValue): Html {
  const people = subscribers(call);
  // A new subject goes to the reader's own subscription, or to the first subscriber's if the
  // reader has none. With no subscribers at all there is no button.
  const own = people.find(({ id }) => id === call.user.id) ?? people[0];
  const about = words(
    'A subject gathers the scenarios that search the sources every night.',
    'Un sujet regroupe les scénarios qui interrogent les sources chaque nuit.',
  );
  // One table holds the subjects of all subscribers, grouped by person because they are collected
  // one subscriber after another.
  return html`${header(title, call.say(about), html`${notice}${own && newSubject(call, own.id)}`)} ${form}
  ${subjectList(
    call,
    people.flatMap(({ id }) => subjectsOf(call, id)),
  )}`;
}

/**
 * `person` is the id of a user. The same id goes into the answer as that of the subscription,
 * since a subscription has no record of its own here.
 */
export function subscriptionPage(call: Call, person: string): ClassicAnswer {
  const { id, name } = call.find('users', person);
  const page = html`${header(name, call.say(words('Subscription', 'Abonnement')), newSubject(call, id))}
  ${subjectList(call, subjectsOf(call, id))}`;
  return explorerPage(page, 'coll_subscription', id);
}

/** What some scenarios have brought: how much, and the latest of it. */
export function harvest(call: Call, scenarios: Scenario[]): Html {
  const { nbDocs, docsToProcess } = sumOf(call, scenarios, EVER);
  // The second figure counts from 30 days before the world's present, with no upper end; the
  // others cover the whole time.
  const figures = [
    [words('In all', 'Au total'), nbDocs],
    [words('In 30 days', 'En 30 jours'), sumOf(call, scenarios, [call.world.now - MONTH, Infinity]).nbDocs],
    [words('To process', 'À traiter'), docsToProcess],
  ] as const;
  // Trashed documents are dropped before the cut, or they would use up some of the six places. The
  // order goes by `datetimeCapitalize`, but the day shown is that of `timestamp`, so the days in
  // the list need not descend. `filter(Boolean)` avoids a stray dot when the source's name or the
  // day is empty.
  const latest = scenarios
    .flatMap((scenario) => broughtBy(call, scenario))
    .filter((document) => document.status !== 'trash')
    .toSorted((one, other) => other.datetimeCapitalize - one.datetimeCapitalize)
    .slice(0, LATEST)
    .map(
      ({ id, title, source, timestamp }) =>
        html`<li>
          <a href="/m/#capitalized-documents/${id}" target="_blank">${title}</a>
          <span class="help-block"
            >${[nameOfSource(source, call), dayOf(timestamp, call.language)].filter(Boolean).join(' · ')}</span
          >
        </li>`,
    );
  // The list is left out when there is nothing to show, while the figures are drawn even when they
  // are zero.
  return html`<section class="classic-card">
    <h2 class="coll-form__heading">${call.say(words('Documents brought', 'Documents rapportés'))}</h2>
    <dl class="coll-form__figures">
      ${figures.map(
        ([name, count]) =>
          html`<div>
            <dt>${call.say(name)}</dt>
            <dd>${count.toLocaleString(call.language)}</dd>
          </div>`,
      )}
    </dl>
    ${
      latest.length > 0 &&
      html`<ul class="coll-form__documents">
        ${latest}
      </ul>`
    }
  </section>`;
}
