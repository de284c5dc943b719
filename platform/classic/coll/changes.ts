/*
 * Carries out the changes made in the collection's explorer to the account, subjects and
 * scenarios, and keeps them in the tables of the call. Each action asks for the right to it first:
 * admin for the account, editor for the rest. The saving actions then check name and section
 * before a record is added or assigned, and answer with the form drawn anew. Deleting sets
 * `active` to -1 and keeps the record, while moving only changes the id of the parent.
 * `saveScenario` serves both saving and running.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import { accountOf, runScenario, scenariosOf, subjectsOf, subscribers } from '../../sources/collection';
import type { Call } from '../../core/call';
import { foldText } from '../../core/fold-text';
import { notFound } from '../../core/refusal';
import { words } from '../../core/words';
import { blankScenario, type Scenario } from '../../data/collection';
import { refuse } from '../pieces/answers';
import { keepOthersChanges } from '../pieces/opening';
import { explorerPage, subscriptionPage } from './explorer-pages';
import { accountPage, scenarioForm, subjectForm } from './forms';

type Named = { id: string; name: string };

const SAVED = words('Saved', 'Enregistré');
const NAME_TAKEN = words('That name is taken here already.', 'Ce nom est déjà pris ici.');
const NO_NAME = words('A name is needed.', 'Un nom est nécessaire.');
const NO_SECTION = words(
  'The subject has no section that could get the documents.',
  'Le sujet n’a pas de rubrique pour recevoir les documents.',
);

/**
 * A missing field and one with only spaces both give an empty string.
 */
const typed = ({ asked }: Call, name: string) => asked.texts(name)[0]?.trim() ?? '';

/**
 * Names that are equal once folded count as the same. `ownId` leaves the item itself out, or
 * saving it under its unchanged name would be refused.
 */
export const isTaken = (name: string, siblings: Named[], ownId?: string) =>
  siblings.some((other) => other.id !== ownId && foldText(other.name) === foldText(name));

/**
 * Gives false when nothing is wrong, so callers can test the result directly. A new item sends no
 * `OBJECT_ID` and is compared with all its siblings.
 */
function objectionTo(call: Call, siblings: Named[]): ClassicAnswer | false {
  const name = typed(call, 'name');
  if (!name) return refuse(call, NO_NAME, 'name');
  return isTaken(name, siblings, call.asked.text('OBJECT_ID')) && refuse(call, NAME_TAKEN, 'name');
}

/**
 * Counts up from 2 until a name is free: with "Energy" and "Energy (2)" taken, the result is
 * "Energy (3)".
 */
function freeName(name: string, siblings: Named[]): string {
  let free = name;
  for (let count = 2; isTaken(free, siblings); count++) free = `${name} (${count})`;
  return free;
}

/**
 * Passes the id through if it belongs to a subscriber, and otherwise throws, which ends the action
 * before anything is written.
 */
function subscriberOf(call: Call, id: string): string {
  if (!subscribers(call).some((person) => person.id === id)) throw notFound();
  return id;
}

/** It has the rules of its original, and none of its past. */
function copyScenario(call: Call, original: Scenario, subject: string): void {
  // The name is made free among the scenarios of the target, so a copy within the same subject
  // gets a number.
  const name = freeName(original.name, scenariosOf(call, { id: subject }));
  // The clone keeps original and copy from sharing lists such as `sources`. The new values come
  // after the spread so that they win over the cloned ones.
  const { id } = call
    .table('scenarios')
    .add({ ...structuredClone(original), name, subject, nights: 0, runsByHand: 0 });
  // Runs after the scenario has been added, because the copied rules need its new id.
  for (const rule of call.table('rules').filter(({ scenario }) => scenario === original.id))
    call.table('rules').add({ ...structuredClone(rule), scenario: id });
}

function saveScenario(call: Call, andRun: boolean): ClassicAnswer {
  call.need('editor');
  const { asked } = call;
  const old = asked.text('OBJECT_ID') ? call.find('scenarios', asked.text('OBJECT_ID')) : undefined;
  // It may have been moved since its form was drawn.
  const subject = call.find('subjects', old?.subject ?? asked.text('subject'));
  const objection = objectionTo(call, scenariosOf(call, subject));
  if (objection) return objection;
  // Only a run needs the section, as a run brings documents into it; a plain save goes through
  // without one. Looking the section up also catches an id whose section is gone.
  if (andRun && !call.table('rubriques').get(subject.section)) return refuse(call, NO_SECTION);
  const blank = blankScenario(subject.id);
  // The browser sends nothing for a box that is not ticked, so a missing flag means off. A number
  // that was not given falls back to the value of a blank scenario.
  const sent = {
    name: typed(call, 'name'),
    active: asked.flag('active') ? 1 : 0,
    exhaustive: asked.flag('selmode'),
    containing: typed(call, 'containing'),
    strong: typed(call, 'strong'),
    weak: typed(call, 'weak'),
    threshold: asked.number('threshold') ?? blank.threshold,
    maxDocuments: asked.number('max_documents') ?? blank.maxDocuments,
    deduplication: asked.flag('dedup'),
    sources: asked.list('sources'),
  } satisfies Partial<Scenario>;
  // A new scenario is added as a blank one and then filled; an existing one is changed in place.
  // No check may come after this point, or a refused form would leave a blank scenario behind.
  const scenario = Object.assign(
    old ?? call.table('scenarios').add(blank),
    keepOthersChanges(call, old, sent),
  );
  // Comes after the assignment, so that the run works with the values just sent.
  const count = andRun ? runScenario(call, scenario, subject.section) : 0;
  const done = andRun
    ? words(`Saved. New documents: ${count}`, `Enregistré. Nouveaux documents : ${count}`)
    : SAVED;
  return explorerPage(scenarioForm(call, scenario, done), 'coll_scenario', scenario.id);
}

/** A deletion answers the form as its markup. */
function afterDeletion({ YUIParam = {} }: ClassicAnswer): ClassicAnswer {
  // Takes the markup out of `YUIParam` and sends it as `html`; the other parameters stay where
  // they were.
  const { formularRight, ...others }: { formularRight?: ClassicAnswer['html'] } = YUIParam;
  return { YUIParam: others, html: formularRight };
}

export default {
  save_account(call) {
    call.need('admin');
    // The account has no siblings, so only an empty name can be refused.
    const objection = objectionTo(call, []);
    if (objection) return objection;
    accountOf(call).name = typed(call, 'name');
    return accountPage(call, SAVED);
  },

  save_subject(call) {
    call.need('editor');
    const { asked } = call;
    const old = asked.text('OBJECT_ID') ? call.find('subjects', asked.text('OBJECT_ID')) : undefined;
    // An existing subject keeps its subscriber whatever the form says. A new one has to name a
    // person who is a subscriber.
    const subscriber = old?.subscriber ?? subscriberOf(call, asked.text('subscriber'));
    const objection = objectionTo(call, subjectsOf(call, subscriber));
    if (objection) return objection;
    // A section id that is not in the table becomes an empty string, which means no section.
    const values = keepOthersChanges(call, old, {
      name: typed(call, 'name'),
      description: typed(call, 'description'),
      subscriber,
      section: call.table('rubriques').get(asked.text('_CF_syndication'))?.id ?? '',
      active: asked.flag('active') ? 1 : 0,
    } as const);
    // Tested on the merged values, not on the form as sent. A paused subject may be saved without
    // a section.
    if (values.active && !values.section) return refuse(call, NO_SECTION);
    const subject = old ? Object.assign(old, values) : call.table('subjects').add(values);
    return explorerPage(subjectForm(call, subject, SAVED), 'coll_subject', subject.id);
  },

  save_scenario: (call) => saveScenario(call, false),
  run_scenario: (call) => saveScenario(call, true),

  delete_subject(call) {
    call.need('editor');
    const subject = call.find('subjects', call.asked.text('OBJECT_ID'));
    // The scenarios are marked along with their subject.
    for (const item of [...scenariosOf(call, subject), subject]) item.active = -1;
    return afterDeletion(subscriptionPage(call, subject.subscriber));
  },

  delete_scenario(call) {
    call.need('editor');
    const scenario = call.find('scenarios', call.asked.text('OBJECT_ID'));
    scenario.active = -1;
    const subject = call.find('subjects', scenario.subject);
    return afterDeletion(explorerPage(subjectForm(call, subject), 'coll_subject', subject.id));
  },

  copy_or_move_collitem(call) {
    call.need('editor');
    const [mode, source, target] = ['mode', 'sourceId', 'targetId'].map((name) => call.asked.text(name));
    // The numbers are those of `LEVELS` in `explorer-pages.ts`: "6>5" puts a scenario under a
    // subject, "5>4" a subject under a subscription. Other pairs are refused.
    const levels = `${call.asked.text('sourceLevel')}>${call.asked.text('targetLevel')}`;
    if (levels === '6>5') {
      const [scenario, subject] = [call.find('scenarios', source), call.find('subjects', target)];
      // A copy gets a free name by itself, while a move is refused when the name is taken. The
      // scenario's own id is passed along, so dropping it on the subject it is in already is no
      // conflict.
      if (mode === 'copy') copyScenario(call, scenario, subject.id);
      else if (isTaken(scenario.name, scenariosOf(call, subject), scenario.id))
        return refuse(call, NAME_TAKEN);
      else scenario.subject = subject.id;
      return {};
    }
    if (levels !== '5>4')
      return refuse(call, words('It can’t be put there.', 'Impossible de le placer ici.'));
    const [subject, subscriber] = [call.find('subjects', source), subscriberOf(call, target!)];
    const siblings = subjectsOf(call, subscriber);
    if (mode === 'copy') {
      const copy = call
        .table('subjects')
        .add({ ...subject, subscriber, name: freeName(subject.name, siblings) });
      // The new subject has to exist first, since each copied scenario gets its id as parent.
      for (const scenario of scenariosOf(call, subject)) copyScenario(call, scenario, copy.id);
    } else if (isTaken(subject.name, siblings, subject.id)) return refuse(call, NAME_TAKEN);
    else subject.subscriber = subscriber;
    return {};
  },
} satisfies ClassicModule;
