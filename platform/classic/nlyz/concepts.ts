/* Changes to the concepts of an analysis. They hold for that analysis alone. */
import { CATEGORIES, categoryOf, CRITERIA } from '../../analyses/criteria';
import { askedAnalysis } from '../../analyses/desk';
import { Study } from '../../analyses/study';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words, type Words } from '../../core/words';
import type { Analysis } from '../../data/analyses';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import { refuse } from '../pieces/answers';
import { field, form, selectField } from '../pieces/form';
import { NOT_ALLOWED, typed } from '../pieces/workbench';

const CONCEPTS = { name: 'concept', unit: 'month' } as const;

/** A cluster of a graph stands for its members. */
const askedIds = ({ asked }: Call) => asked.list('id').flatMap((id) => id.split('~'));

/**
 * The form posts back to kdb below, with the action and the ids in hidden fields. An action other
 * than type opens the dialog for counting concepts as another.
 */
export function conceptDialog(call: Call): ClassicAnswer {
  const analysis = askedAnalysis(call);
  const [study, ids] = [Study.of(analysis, call), askedIds(call)];
  const kaction = call.asked.text('kaction') === 'type' ? 'type' : 'alias';
  const hidden = { mod: 'nlyz', action: 'kdb', kaction, id: ids.join(), listAnalysisId: analysis.id };
  const categories = Object.entries(CATEGORIES).map(([key, name]) => [key, call.say(name)]);
  // Of several, one may take the others in.
  const others = study
    .values(CONCEPTS)
    .filter(({ id }) => ids.length > 1 || id !== ids[0])
    .toSorted(
      (one, other) =>
        Number(ids.includes(other.id)) - Number(ids.includes(one.id)) || one.label.localeCompare(other.label),
    );
  // For a single concept the list starts with an empty choice, so that nothing is merged by
  // accident: kdb refuses an empty target. For several there is no empty choice, and the chosen
  // ones were sorted to the top, so the first of them is preselected.
  const choice =
    kaction === 'type'
      ? selectField({
          name: 'category',
          label: call.say(words('Type', 'Type')),
          value: categoryOf(ids[0] ?? '', study),
          choices: Object.fromEntries(categories),
        })
      : field(
          { name: 'target', label: call.say(words('Count as', 'Compter comme')) },
          html`<select class="form-control" id="target" name="target">
            ${ids.length === 1 && html`<option value=""></option>`}
            ${others.map(({ id, label }) => html`<option value="${id}">${label}</option>`)}
          </select>`,
        );
  const title = ids.map((id) => study.value('concept', id).label).join(', ');
  return { YUIParam: { title }, html: form('nlyzdialog', hidden, choice) };
}

/**
 * Returns the reason for a refusal, or undefined once the term is in.
 */
function addTerm(call: Call, analysis: Analysis): Words | undefined {
  const [term, { curation }] = [typed(call, 'CUSTOM_CONCEPT'), analysis];
  const isNamed = (id: string) =>
    CRITERIA.concept.name(id, { call, curation })?.toLowerCase() === term.toLowerCase();
  // This is how one that was left out comes back.
  if (curation.blocked.some(isNamed))
    return void (curation.blocked = curation.blocked.filter((id) => !isNamed(id)));
  // The term is tried out in a second study of the same documents, with a copy of the curation.
  // The real one stays untouched if the term is refused.
  const study = new Study(call, Study.of(analysis, call).documents, {
    ...curation,
    terms: [...curation.terms, term],
  });
  // The trial already contains the new term. Exactly one match is therefore the term itself, two
  // mean that a concept of that name was there before, and none means that it occurs in no
  // document.
  const found = study.values(CONCEPTS).filter(({ label }) => label.toLowerCase() === term.toLowerCase());
  if (found.length > 1) return words('This is a concept already.', 'Ce concept existe déjà.');
  if (!term || found.length === 0)
    return words(
      'No document of this analysis holds this term.',
      'Aucun document de cette analyse ne contient ce terme.',
    );
  // Reached only after the trial, so a refused term is never kept.
  curation.terms.push(term);
  return undefined;
}

export default {
  kdb(call) {
    if (!call.may('editor')) return refuse(call, NOT_ALLOWED);
    const analysis = askedAnalysis(call);
    const [{ curation }, ids] = [analysis, askedIds(call)];
    const [kaction, category, target] = ['kaction', 'category', 'target'].map((name) =>
      call.asked.text(name),
    );
    // These changes are written straight into the curation of the analysis, for all the ids at
    // once.
    if (kaction === 'block') curation.blocked.push(...ids);
    else if (kaction === 'type' && Object.hasOwn(CATEGORIES, category!))
      for (const id of ids) curation.categories[id] = category!;
    else if (kaction === 'alias' && !target)
      return refuse(call, words('Choose what it counts as.', 'Choisissez comme quoi le compter.'));
    else if (kaction === 'alias' && target) {
      // What already counted as one of these concepts moves along. If A counts as B, and B is now
      // to count as C, both A and B are set to C, so that A doesn't lead to a concept that has
      // itself been merged.
      const theirs = Object.keys(curation.aliases).filter((id) => ids.includes(curation.aliases[id]!));
      for (const id of [...ids, ...theirs]) curation.aliases[id] = target;
    } else {
      // The refusal names the field from which addTerm reads the term.
      const objection = addTerm(call, analysis);
      if (objection) return refuse(call, objection, 'CUSTOM_CONCEPT');
    }
    return {};
  },
} satisfies ClassicModule;
