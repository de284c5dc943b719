/* The search that defines an analysis: its form, and the computations that it starts. */
import { askedAnalysis, bringForward } from '../../analyses/desk';
import { createAnalysis, mayManage, recompute, shownId } from '../../analyses/runs';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { escapeHtml } from '../../core/web';
import { TEXT_LANGUAGES, words, type Words } from '../../core/words';
import { blankSearch, type Analysis, type AnalysisSearch } from '../../data/analyses';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import { refuse, tabbedDialog } from '../pieces/answers';
import { field, selectField, textField } from '../pieces/form';
import { widgetData } from '../pieces/lab-boxes';
import { label } from '../pieces/labels';
import { iconButton } from '../pieces/page';
import { js, script } from '../pieces/script';
import { askedQuery } from '../pieces/search-form';
import { NAME, NOT_ALLOWED, objectionTo, queryOf, typed } from '../pieces/workbench';

export function searchInWords(call: Call, search: AnalysisSearch): string {
  // Builds a line such as "solar · last 30 days" from a query and an age of 30. Parts that are
  // empty, or whose id is no longer in its table, are falsy and drop out. A start date hides the
  // age, so the two never stand together. If nothing is left, the search covers all documents and
  // says so.
  const { query, rubrique, bouquet, language, age, from, to, among } = search;
  const pieces = [
    among && call.say(words('a selection', 'une sélection')),
    query,
    call.table('rubriques').get(rubrique)?.name,
    call.table('bouquets').get(bouquet)?.name,
    (language === 'en' || language === 'fr') && call.say(TEXT_LANGUAGES[language]),
    from
      ? `${label(call, 'from')} ${from}`
      : age && call.say(words(`last ${age} days`, `${age} derniers jours`)),
    to && `${label(call, 'to')} ${to}`,
  ];
  return pieces.filter(Boolean).join(' · ') || call.say(words('all documents', 'tous les documents'));
}

function dateField(call: Call, name: 'from' | 'to', value: string) {
  // The script below finds the field and its button by these ids, for instance `nlyz_from` and
  // `nlyz_from_opener`, so it has to come after them. searchDialog() names the calendar's file in
  // its answer.
  const id = `nlyz_${name}`;
  const control = html`<div class="classic-search">
    <input
      class="form-control calendarField"
      id="${id}"
      name="${name}"
      value="${value}"
      placeholder="${call.say(words('dd/mm/yyyy', 'jj/mm/aaaa'))}"
      autocomplete="off"
    />
    ${iconButton('icon-calendar', label(call, 'calendar_choose'), { id: `${id}_opener` })}
  </div>`;
  return html`${field({ name, id, label: label(call, name) }, control)}
  ${script(js`new Calendar(${id}, ${`${id}_opener`}).build(true);`)}`;
}

export function searchDialog(call: Call): ClassicAnswer {
  const { asked, table } = call;
  // With `nid` the form shows the search of that analysis; without it, a blank one that takes over
  // the query and bouquet of the request.
  const analysis = asked.has('nid') ? askedAnalysis(call) : undefined;
  const search = analysis?.search ?? {
    ...blankSearch,
    query: askedQuery(call),
    bouquet: asked.text('bouquet'),
  };
  // The field ids get a prefix while the names stay bare, because define() reads the entries by
  // name. The name of the analysis is the one field that must be filled in.
  const text = (name: string, title: Words, value?: string, hint?: Words) =>
    textField({
      name,
      id: `nlyz_${name}`,
      label: call.say(title),
      value,
      hint: hint && call.say(hint),
      required: name === 'name',
    });
  // A space keeps ids from being sorted as numbers.
  const choice = (
    name: 'rubrique' | 'bouquet' | 'language',
    title: Words,
    items: { id: string; name: string }[],
  ) =>
    selectField({
      name,
      id: `nlyz_${name}`,
      label: call.say(title),
      value: ` ${search[name]}`,
      choices: Object.fromEntries(
        [{ id: '', name: call.say(words('Any', 'Peu importe')) }, ...items].map((item) => [
          ` ${item.id}`,
          item.name,
        ]),
      ),
    });
  // Walks the tree of sections from those without a parent, and puts each one directly before its
  // descendants. Every level adds an em space, so a section at depth 2 begins with two; ordinary
  // spaces would be collapsed by the browser.
  const branch = (parent: string | null, depth = 0): { id: string; name: string }[] =>
    table('rubriques')
      .filter(({ parentId }) => parentId === parent)
      .flatMap(({ id, name }) => [{ id, name: '\u2003'.repeat(depth) + name }, ...branch(id, depth + 1)]);
  const syntax = words('Words, "a phrase", OR, NOT, #hashtag.', 'Mots, "une phrase", OR, NOT, #hashtag.');
  const languages = Object.entries(TEXT_LANGUAGES).map(([id, name]) => ({ id, name: call.say(name) }));
  // The tabs are parts of a single form, whose tags are sent apart from them below, so one
  // submission carries the fields of both.
  const tabs = [
    {
      idTab: 'search',
      name: label(call, 'search'),
      html: html`${text('name', NAME, analysis?.name)}
      ${text('query', words('Documents that hold', 'Documents qui contiennent'), search.query, syntax)}
      ${choice('rubrique', words('Section', 'Rubrique'), branch(null))}`,
    },
    {
      idTab: 'period',
      name: call.say(words('Period and sources', 'Période et sources')),
      html: html`${text('age', words('Age in days', 'Ancienneté en jours'), search.age)}
        <div class="classic-choices">
          ${dateField(call, 'from', search.from)}${dateField(call, 'to', search.to)}
        </div>
        ${choice('bouquet', words('Bouquet', 'Bouquet'), table('bouquets').all())}
        ${choice('language', words('Language', 'Langue'), languages)}`,
    },
  ];
  // `nid` is added only for an existing analysis, and define() tells a change from a creation by
  // it. The address is escaped further down because it stands in an attribute.
  const target = queryOf({ action: 'define', ...(analysis && { nid: analysis.id }) });
  return {
    jsFiles: ['scripts/qivCalendar.js'],
    YUIParam: {
      ...tabbedDialog(call, tabs, asked.texts('title')[0]).YUIParam,
      form_tag_start: `<form id="diffdialog" method="POST" action="mod.php?${escapeHtml(target)}">`,
      form_tag_end: '</form>',
    },
  };
}

/** Its script tells whoever shows the analysis. */
function startAgain(call: Call, analysis: Analysis, search?: AnalysisSearch): ClassicAnswer {
  // The order counts: shownId() is read after the computation has been started, so the event
  // carries the id under which the analysis is shown from now on. Without a search, none is handed
  // on to recompute().
  recompute(call, analysis, search);
  return { js: js`Qiv.getY().fire(NLYZ_ON_ANALYSE_REFRESH, ${analysis.id}, ${shownId(analysis)});` };
}

/**
 * Both ways of starting a computation answer with this while one is running, so a second isn't
 * begun on top of it.
 */
const busy = (call: Call): ClassicAnswer => ({
  respType: 'error',
  YUIParam: { error: label(call, 'already_In_Refresh') },
});

export default {
  /** Creates an analysis, or gives one another name and search. */
  define(call) {
    const analysis = call.asked.has('nid') ? askedAnalysis(call) : undefined;
    // The keys of the blank search decide which fields are read from the form, so a new field has
    // to be added there to be taken up.
    const entries = Object.keys(blankSearch).map((name) => [name, typed(call, name)]);
    // Later entries win: what was typed replaces the earlier search, and whatever that search
    // holds beyond these keys is carried over.
    const search: AnalysisSearch = { ...(analysis?.search ?? blankSearch), ...Object.fromEntries(entries) };
    const name = typed(call, 'name');
    // The entries are checked before anything is created or changed. An objection is a list of
    // arguments, spread out for refuse().
    const objection = objectionTo(call, name, search);
    if (objection) return refuse(call, ...objection);
    // A new analysis has no owner to ask about and no run to wait for, so it leaves before those
    // two checks.
    if (!analysis) {
      bringForward(call, createAnalysis(call, name, search));
      return {};
    }
    if (!mayManage(analysis, call))
      return refuse(call, words('Only its owner may change it.', 'Seul son propriétaire peut la modifier.'));
    // The name is set only after every check has passed. Moved up, it would rename an analysis
    // whose change is then refused.
    if (analysis.run) return busy(call);
    analysis.name = name;
    return startAgain(call, analysis, search);
  },

  search(call) {
    if (call.asked.flag('getWidgetData')) return widgetData(call);
    // Computes the analysis again with the search that it has; define() is the way to give it
    // another.
    const analysis = askedAnalysis(call);
    if (!call.may('editor')) return refuse(call, NOT_ALLOWED);
    // The list opens what it has had recomputed.
    if (call.asked.has('dbmode')) bringForward(call, analysis);
    // A busy analysis has already been brought forward at this point if `dbmode` was sent, so the
    // list opens it even when no new computation starts.
    return analysis.run ? busy(call) : startAgain(call, analysis);
  },
} satisfies ClassicModule;
