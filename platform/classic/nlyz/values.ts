/* The values of a criterion: as a list, as choices for a projection or a widget, and each with its menu. */
import type { ValueMenuEntry, ValueRow } from '@classic/mod/nlyz/protocol';
import { CATEGORIES, categoryOf, CRITERIA, isDate, isTerm } from '../../analyses/criteria';
import { askedAnalysis, lookAt } from '../../analyses/desk';
import { progressionIn } from '../../analyses/figures';
import { linkTo } from '../../analyses/links';
import { axisOf, Study, type Axis, type Value } from '../../analyses/study';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import type { Analysis } from '../../data/analyses';
import { queryOf } from '../pieces/workbench';

/** The criterion in a field of the request, with the unit that the client sends beside a date. */
export function askedAxis({ asked }: Call, field: string): Axis {
  // If the field is sent several times the first one counts; if it is missing the id is an empty
  // string, which goes to `axisOf` as it is.
  const id = asked.texts(field)[0] ?? '';
  // A unit named after the criterion wins over the general one: for `date_article`,
  // `date_article_unit` is read before `dt_unit`. The `||` also passes over a unit that was sent
  // empty.
  return axisOf(id, asked.text(`${id}_unit`) || asked.text('dt_unit'));
}

/** Of concepts, only those of the categories that the request names. */
export function askedValues(study: Study, axis: Axis): Value[] {
  const { asked } = study.call;
  // An empty list means no filter. That is the case for an axis other than concepts, for `allCat`,
  // and for a request that names no categories, so naming none gives all values and not zero.
  const categories = axis.name === 'concept' && !asked.flag('allCat') ? asked.list('cats') : [];
  return study
    .values(axis)
    .filter(({ id }) => categories.length === 0 || categories.includes(categoryOf(id, study)));
}

/**
 * The row has three shapes. Dates add a sort key, concepts add their category and whether they are
 * more than a mere term, and other criteria keep the four basic fields. The count is that of the
 * study passed in, so a narrowed study gives smaller counts.
 */
function rowOf(study: Study, { criterion, id, label, documents }: Value): ValueRow {
  const row = { crit: criterion, id, label, count: documents.length };
  // The id serves as the sort key, so the client need not order dates by their displayed label.
  if (isDate(criterion)) return { ...row, order: id };
  if (criterion !== 'concept') return row;
  const category = categoryOf(id, study);
  return { ...row, category, categoryLabel: study.call.say(CATEGORIES[category]!), ontology: !isTerm(id) };
}

/**
 * Values without documents are dropped here, because a link to them would lead to an empty list.
 * `askedValues` itself keeps them.
 */
export const linkedRows = (analysis: Analysis, study: Study, axis: Axis): ValueRow[] =>
  askedValues(study, axis)
    .filter(({ documents }) => documents.length > 0)
    .map((value) => ({ ...rowOf(study, value), link: linkTo(analysis, value) }));

export function valueList(call: Call): ClassicAnswer {
  const analysis = askedAnalysis(call);
  const [study, axis] = [Study.of(analysis, call), askedAxis(call, 'crit')];
  // With `min` the rows carry no links and include values that have no documents; without it they
  // are the linked rows, which leave those values out.
  const rows = call.asked.flag('min')
    ? askedValues(study, axis).map((value) => rowOf(study, value))
    : linkedRows(analysis, study, axis);
  return { YUIParam: { list_meta_Content: rows } };
}

export function valueMenu(call: Call): ClassicAnswer {
  const analysis = askedAnalysis(call);
  // The client brings the home tab forward without a word, and only that tab has these menus.
  lookAt(call, analysis).front = 'home';
  const study = Study.of(analysis, call);
  // Just the name of the axis is used, so a unit sent along with a date has no effect on the menu.
  const { name } = askedAxis(call, 'crit');
  const { id, label } = study.value(name, call.asked.text('idMeta'));
  const tab = [name, id];
  // `rest` is spread last and can override the defaults. Entries may share an action id: two below
  // are both `graphpanel` and differ by their `projection`.
  const entry = (action: string, en: string, fr: string, rest?: Partial<ValueMenuEntry>): ValueMenuEntry => ({
    id: action,
    tab_title: call.say(words(en, fr)),
    tab,
    ...rest,
  });
  const change = (kaction: string, en: string, fr: string) =>
    entry(kaction, en, fr, {
      actionType: 'actionKDB',
      url: `ajax.php?${queryOf({ getData: 'getDialog', kaction })}`,
    });
  // This stays undefined for other criteria and for a concept that has no entity behind it. The
  // entries that open the knowledge base depend on it, while the changes to a concept's type,
  // alias or blocking do not.
  const entity = name === 'concept' ? call.table('entities').get(id) : undefined;
  // A view that would project a criterion on itself is left out: no timeline for a date, no mood
  // chart for a mood. The skipped ones are `false` and are filtered away.
  const views = [
    entry('detail', `Documents: ${label}`, `Documents : ${label}`),
    !isDate(name) &&
      entry('graphpanel', `Over time: ${label}`, `Dans le temps : ${label}`, { projection: 'date_article' }),
    name !== 'mood' &&
      entry('graphpanel', `${CRITERIA.mood.label.en}: ${label}`, `${CRITERIA.mood.label.fr} : ${label}`, {
        projection: 'mood',
      }),
    name === 'concept' && entry('conceptNetwork', `Around ${label}`, `Autour de ${label}`, { expand: 1 }),
  ].filter((one) => one !== false);
  // The separator goes on whichever view ends up last: the network for a concept, the timeline for
  // a mood, the mood chart for a date. The list can't be empty, as the documents entry has no
  // condition, which is what the `!` relies on.
  views.at(-1)!.separator = true;
  const inOntology = entity && {
    actionType: 'actionONTO',
    uri: 'o_entity',
    currentType: entity.title,
    tmpclassname: entity.entityType,
  };
  // Opening an entry needs an entity, editing it also needs the editor right, and the three
  // changes need a concept and that right. Conditions that fail leave undefined or false behind,
  // which the filter in the answer removes.
  const knowledge = [
    inOntology &&
      entry('ontview', 'Open in the knowledge base', 'Ouvrir dans la base de connaissances', inOntology),
    inOntology &&
      call.may('editor') &&
      entry('cpt_edit', 'Edit in the knowledge base…', 'Modifier dans la base de connaissances…', inOntology),
    ...(name === 'concept' && call.may('editor')
      ? [
          change('type', 'Change its type…', 'Changer son type…'),
          change('alias', 'Count it as another…', 'Le compter comme un autre…'),
          change('block', 'Leave it out of this analysis', 'L’écarter de cette analyse'),
        ]
      : []),
  ];
  return { YUIParam: { getContextualMenu: [...views, ...knowledge.filter(Boolean)] } };
}

export default {
  /** The values of `projection`: in all documents, or in those of the values that `crit` and `ID` name. */
  dist(call) {
    const { asked } = call;
    const whole = Study.of(askedAnalysis(call), call);
    const named = whole.named(asked, 'ID');
    // When the request names no values, the study stays whole rather than becoming empty. Counts
    // and progression below are all taken from the study chosen here.
    const study = named.length > 0 ? whole.within(named) : whole;
    const values = askedValues(study, askedAxis(call, 'projection'));
    // Without `onlyJson` the answer is an empty container plus an ordered list of rows to fill it.
    // With it, the answer is a record keyed by value id and has no markup.
    if (!asked.flag('onlyJson')) {
      const list_meta_Content = values.map((value) => rowOf(study, value));
      return { html: html`<div id="list_meta"></div>`, YUIParam: { list_meta_Content } };
    }
    const progression = asked.flag('computeProg') ? progressionIn(study) : undefined;
    // Without `computeProg` there is no progression function, and spreading undefined adds nothing
    // to the row. If two values had the same id, the later one would replace the earlier.
    const records = values.map((value) => [value.id, { ...rowOf(study, value), ...progression?.(value) }]);
    return { YUIParam: { jsonData: Object.fromEntries(records) } };
  },
} satisfies ClassicModule;
