/* The analyses that a person has: all of them as a list, the open ones as tabs. */
import { bringForward, deskOf, openAnalyses } from '../../analyses/desk';
import { analysesOf, findAnalysis, mayManage, shownId } from '../../analyses/runs';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import type { Analysis } from '../../data/analyses';
import { refuse } from '../pieces/answers';
import { label } from '../pieces/labels';
import { dateTime } from '../pieces/page';
import { js, script } from '../pieces/script';
import { table } from '../pieces/table';

export function workbench(call: Call): ClassicAnswer {
  // A tab is keyed by the id shown, whereas the current one is recognised by the analysis's own
  // id. The two can differ, so they mustn't be swapped.
  const records = openAnalyses(call).map((analysis) => {
    const id = shownId(analysis);
    return [id, { id, name: analysis.name, opened: true, current: analysis.id === deskOf(call).current }];
  });
  // The constructor's script comes after the element `main_nlyz_div`, and its file is named in
  // `jsFiles`.
  return {
    jsFiles: ['scripts/qivNlyzTab.js'],
    right: html`<div id="main_nlyz_div"></div>
      ${script(js`new NlyzTab(${Object.fromEntries(records)});`)}`,
  };
}

/** All of them or none. */
export function remove(call: Call, analyses: Analysis[]): ClassicAnswer {
  // The whole list is checked before the first removal. Of three analyses with one that belongs to
  // somebody else, none is deleted, and the refusal names the first such one.
  const foreign = analyses.find((analysis) => !mayManage(analysis, call))?.name;
  if (foreign) {
    const name = html`${foreign}`.text;
    return refuse(
      call,
      words(`Only its owner may delete “${name}”.`, `Seul son propriétaire peut supprimer « ${name} ».`),
    );
  }
  for (const { id } of analyses) call.table('analyze').remove(id);
  return {};
}

/**
 * The order of the tests decides. A run goes before everything: 1 if it bears the analysis's own
 * id, 2 if another. Without a run or a date it is 3. A computed analysis is 4 when open and 0 when
 * closed, and nlyzadd() picks its entries by that 0.
 */
function statusOf(call: Call, { id, run, date }: Analysis): number {
  if (run) return run.id === id ? 1 : 2;
  if (!date) return 3;
  return deskOf(call).open.has(id) ? 4 : 0;
}

function rowOf(call: Call, analysis: Analysis) {
  const { id, name, documents = [], date, run, owner, shared } = analysis;
  // `date` is in seconds and `starts` in milliseconds, so only the former is multiplied. A date of
  // 0 stays 0 and is shown as an empty text.
  const time = run?.starts ?? date * 1000;
  // `pid` is filled in only when the row is shown under another id than the analysis's own. The
  // Swedish format puts the year first, then month, day and time, which is why sorting it as text
  // gives the order of time.
  return {
    id: shownId(analysis),
    pid: shownId(analysis) === id ? '' : id,
    nlyzName: name,
    nbDocs: documents.length,
    // It is shown as it is sent, and sorted as a text.
    dateArticle: time
      ? new Date(time).toLocaleString('sv-SE', { dateStyle: 'short', timeStyle: 'short' })
      : '',
    status: statusOf(call, analysis),
    users: { owner, shared },
  };
}

export default {
  nlyzlist(call) {
    const { asked } = call;
    // The analyses are looked up before any action, and both deleting and loading work on this
    // list.
    const named = asked.list('nid').map((id) => findAnalysis(call, id));
    if (asked.text('saction') === 'delete') return remove(call, named);
    if (asked.text('saction') === 'load') {
      for (const analysis of named) bringForward(call, analysis);
      // With `pos` the caller gets the tabs anew, made after the analyses were brought forward;
      // otherwise an empty answer is enough.
      return asked.has('pos') ? workbench(call) : {};
    }
    // A request with `section` wants the rows. One without it gets a script that sends the client
    // to the section `navigate`.
    if (asked.has('section'))
      return { YUIParam: { data: { raws: analysesOf(call).map((one) => rowOf(call, one)) } } };
    return { right: script(`Qiv.setCurrentModule({ mod: 'nlyz', section: 'navigate' });`) };
  },

  /** The dialog of those that aren't open. */
  nlyzadd(call) {
    // Status 0 means computed, not running and not open. Running or cancelled analyses are
    // therefore left out, even if they have no tab.
    const closed = analysesOf(call).filter((analysis) => statusOf(call, analysis) === 0);
    const box = ({ id, name }: Analysis) =>
      html`<label class="checkbox"><input type="checkbox" id="${id}" />${name}</label>`;
    // The count is read with `?.`, since an analysis may have no documents yet.
    const columns = [
      { title: label(call, 'nlyz_all'), cell: box },
      { title: label(call, 'nbdocs'), cell: ({ documents }: Analysis) => documents?.length, atEnd: true },
      { title: label(call, 'date_article'), cell: ({ date }: Analysis) => dateTime(call, date), atEnd: true },
    ];
    const none = call.say(words('All your analyses are open.', 'Toutes vos analyses sont ouvertes.'));
    return { html: html`<div id="olds_table">${table(closed, columns, none)}</div>` };
  },
} satisfies ClassicModule;
