/* The record and the result page of an analysis, and what is remembered of it. */
import { CRITERIA, CRITERION_NAMES, criterionChoices, isDate } from '../../analyses/criteria';
import { askedAnalysis, bringForward, deskOf, lookAt } from '../../analyses/desk';
import { cancel, progressOf, shownId } from '../../analyses/runs';
import { axisId, axisOf, Study } from '../../analyses/study';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html, type Html } from '../../core/html';
import { words } from '../../core/words';
import type { Analysis } from '../../data/analyses';
import { refuse } from '../pieces/answers';
import { widgetData } from '../pieces/lab-boxes';
import { label } from '../pieces/labels';
import { button, dateTime, header } from '../pieces/page';
import { script } from '../pieces/script';
import { ANALYSIS, countOf, NOT_ALLOWED } from '../pieces/workbench';
import { conceptDialog } from './concepts';
import { remove, workbench } from './list';
import { searchDialog, searchInWords } from './search';
import { topicButton } from './topic';
import { valueList, valueMenu } from './values';

/**
 * The keys are the names of actions that the client receives; only the titles may be reworded
 * freely.
 */
const TOOLBAR = {
  intersection: words('Intersection', 'Intersection'),
  union: words('Union', 'Union'),
  displayAll: words('All documents', 'Tous les documents'),
  displayDuplicates: words('Duplicates', 'Doublons'),
  csv_export: words('Table', 'Tableau'),
};

/**
 * Both the page of an analysis and `getAnalyseData` answer with this record, so a change of its
 * fields reaches the two.
 */
function recordOf(call: Call, analysis: Analysis) {
  const { axis, tabs, front } = lookAt(call, analysis);
  const { progress, remainingTime } = progressOf(analysis);
  const choices = criterionChoices(call);
  // Makes an object with one entry per criterion, keyed by its name. The settings and the labels
  // are built with it and so cover the same criteria.
  const byName = <Value>(make: (name: (typeof CRITERION_NAMES)[number]) => Value) =>
    Object.fromEntries(CRITERION_NAMES.map((name) => [name, make(name)]));
  const icons = Object.entries(TOOLBAR).map(([action, title]) => [
    action,
    { action, title: call.say(title) },
  ]);
  // The home tab isn't among the remembered tabs, so it is put before them here.
  const home = { id: 'home', name: '', url: 'mod=nlyz&action=home' };
  // `date` carries the search in words: that of the running computation if there is one, else the
  // analysis's own. `pid` is set only if the id shown differs from the analysis's id. The inner
  // tabs stay empty as long as the analysis has no date, that is, no result to show.
  return {
    title: analysis.name,
    date: searchInWords(call, analysis.run?.search ?? analysis.search),
    inProgress: analysis.run !== undefined,
    progress,
    remainingTime,
    messageWait: call.say(
      words(`Reading the documents: ${progress}%`, `Lecture des documents : ${progress} %`),
    ),
    pid: shownId(analysis) === analysis.id ? undefined : analysis.id,
    criteriaIdCurrent: axisId(axis),
    criteriasConfig: byName((name) => ({ m_name: name, ...(isDate(name) && { m_Unit: axis.unit }) })),
    criteriaLabels: byName((name) => call.say(CRITERIA[name].label)),
    criteriaForSelect: choices,
    criteriaForProjection: choices,
    toolbarIconsFoHome: Object.fromEntries(icons),
    innerTabs: analysis.date ? [home, ...tabs].map((tab) => ({ ...tab, current: tab.id === front })) : [],
  };
}

function resultPage(call: Call, analysis: Analysis): Html {
  const search = searchInWords(call, analysis.search);
  // analysisAnswer() doesn't call this during a run, so an analysis without a date here has no
  // result and none on its way. An editor is offered a new computation.
  if (!analysis.date) {
    const again = { label: label(call, 'nlyz_refresh_analysis'), onclick: `${ANALYSIS}.refreshAnalyse()` };
    const text = words('Its computation was cancelled.', 'Son calcul a été annulé.');
    return html`${header(analysis.name, search)}
      <div class="classic-card classic-card__empty">
        <p>${call.say(text)}</p>
        ${call.may('editor') && button(again)}
      </div>`;
  }
  const count = countOf(call, Study.of(analysis, call).documents.length);
  // The place for the criterion is left empty here and filled by the script further down.
  const end = html`<div class="nlyz-head">
    <div class="nlyz-head__criterion"></div>
    ${call.may('editor') && topicButton(call, analysis)}
  </div>`;
  const summary = [count, search, dateTime(call, analysis.date)].join(' · ');
  // The script has to follow the header, because it looks up the element that the header brings.
  return html`${header(analysis.name, html`<span class="nlyz-summary">${summary}</span>`, end)}
  ${script(`Qiv.one('#nlyz_content .nlyz-head__criterion').innerHTML = ${ANALYSIS}.createCritSelector();`)}`;
}

function analysisAnswer(call: Call): ClassicAnswer {
  // The analysis is brought forward before its record is made, so the record describes the desk as
  // it is afterwards.
  const analysis = askedAnalysis(call);
  // A widget that follows a computation opens no tab.
  if (deskOf(call).open.has(analysis.id)) bringForward(call, analysis);
  // During a computation the markup is empty and the record alone carries the progress and the
  // waiting message.
  return {
    YUIParam: { analyseData: recordOf(call, analysis) },
    html: analysis.run ? '' : resultPage(call, analysis),
  };
}

/** What `getData` asks for. */
const READINGS = new Map<string, (call: Call) => ClassicAnswer>([
  ['advsearch', searchDialog],
  ['getAnalyseData', (call) => ({ YUIParam: { getAnalyseData: recordOf(call, askedAnalysis(call)) } })],
  ['metalist', valueList],
  ['conceptlist', valueList],
  ['getContextualMenu', valueMenu],
  ['getDialog', conceptDialog],
]);

export default {
  page(call) {
    // Widget data is asked for by a flag of its own and goes before the other readings.
    if (call.asked.flag('getWidgetData')) return widgetData(call);
    // A known `getData` decides first. If it is absent or unknown, `nid` leads to the one
    // analysis, and without that the answer is the workbench with its tabs.
    return (READINGS.get(call.asked.text('getData')) ?? (call.asked.has('nid') ? analysisAnswer : workbench))(
      call,
    );
  },

  setCurrentAnalysis(call) {
    bringForward(call, askedAnalysis(call));
    return {};
  },

  setCurrentCriteriaForAnalysis(call) {
    // The look is changed in place, so this relies on lookAt() handing out the remembered object
    // and not a copy. The current unit is passed along with the new criterion, as the request
    // names just the criterion.
    const look = lookAt(call, askedAnalysis(call));
    look.axis = axisOf(call.asked.texts('metaCriteria')[0] ?? '', look.axis.unit);
    return {};
  },

  savePreferences(call) {
    // home() reads this to decide whether the list of values starts open.
    deskOf(call).isListOpen = call.asked.flag('list_opened', true);
    return {};
  },

  cancelRefresh(call) {
    // The right is checked before the analysis is looked up, so a refusal leaves a running
    // computation alone.
    if (!call.may('editor')) return refuse(call, NOT_ALLOWED);
    cancel(askedAnalysis(call));
    return {};
  },

  closeAnalyse(call) {
    const analysis = askedAnalysis(call);
    // Deleting goes through remove(), with its check of who may do so. Closing merely takes the
    // analysis off this desk and leaves the analysis itself in place.
    if (call.asked.text('saction') === 'delete') return remove(call, [analysis]);
    deskOf(call).open.delete(analysis.id);
    return {};
  },
} satisfies ClassicModule;
