/*
 * Lets the user browse the collected documents by day, hour and number. The page renders a form
 * and a script that builds the sliders, the calendars and the table; each change makes the script
 * store the choices in the view and ask the second action for rows. That action filters the
 * documents, sorts them newest first and cuts the list. Days and dates are compared in
 * milliseconds, whereas documents carry seconds.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { NO_DAY, REVERSED, startOfDay } from '../../core/dates';
import { html } from '../../core/html';
import { badRequest } from '../../core/refusal';
import { words } from '../../core/words';
import { findDocuments } from '../../domain/documents';
import { field, fieldGroup } from '../pieces/form';
import { label } from '../pieces/labels';
import { header, iconButton } from '../pieces/page';
import { js, script } from '../pieces/script';
import { COLLECTED, statsMenu } from './activity';

/**
 * In milliseconds, like the dates it is added to.
 */
const DAY = 86_400_000;
/**
 * The slider works with positions in this list, while the request carries the number itself.
 */
const LIMITS = [20, 50, 100, 500, 1000];

/**
 * The name is also the input's id, and the opener's id is derived from it; the page's script finds
 * both by those ids to attach a calendar.
 */
const dateField = (call: Call, name: 'from' | 'to') =>
  field(
    { name, label: label(call, name) },
    html`<div class="classic-search">
      <input
        class="form-control"
        id="${name}"
        name="${name}"
        size="10"
        autocomplete="off"
        value="${call.asked.text(name)}"
      />
      ${iconButton('icon-calendar', label(call, 'calendar_choose'), { id: `${name}_opener` })}
    </div>`,
  );

/** The given time when no day was typed. */
function readDay(text: string, otherwise: number): number {
  const start = text ? startOfDay(text) : otherwise;
  if (Number.isNaN(start)) throw badRequest(NO_DAY);
  return start;
}

export default {
  page(call) {
    const most = call.say(words('At most', 'Au plus'));
    const columns = [
      { key: 'title', label: call.say(words('Document', 'Document')), sortable: true },
      { key: 'source', label: call.say(words('Source', 'Source')), sortable: true },
    ];
    const { asked } = call;
    // Gives a position, not a number of documents: 100 becomes 2. A missing or unlisted limit
    // gives -1, which the script replaces with the last position, 1000.
    const limit = LIMITS.indexOf(asked.number('limit') ?? -1);
    // The defaults cover the whole day and match those of collected_documents, so the slider shows
    // what the rows contain.
    const hours = [asked.number('hours_from') ?? 0, asked.number('hours_to') ?? 23];
    // The order of the statements matters. load reads limit, which is declared after it, so it
    // must not run before that slider exists; the call that fetches the first rows therefore comes
    // last, once the table is rendered too.
    const start = js`{
      const form = Qiv.one('#collected_form');
      const date = { key: 'date', label: 'Date', sortable: true, defaultOrder: 'desc', formatter: DataTable.formatDate };
      const table = new DataTable('collected', {
        columns: [...${columns}, date], usePaginator: true, sortData: 'date', addSearch: ['title', 'source'],
      });
      const load = () => {
        Qiv.one('#limit_value').textContent = limit.getValue();
        const fields = { ...Object.fromEntries(new FormData(form)), limit: limit.getValue() };
        const query = { mod: 'stats', section: 'collected', ...fields };
        Qiv.getView().setContextParams(Qiv.IOTOOLS.stringifyRequest(query));
        table.getData('ajax.php', { mod: 'stats', action: 'collected_documents', ...fields });
      };
      const limit = new Slider('limit', load, { type: LIST_SLIDER, data: ${LIMITS}, tick: 50, value: ${limit < 0 ? LIMITS.length - 1 : limit} });
      const hours = new DualSlider('hours', '#collected_form', load, { type: NUM_SLIDER, data: [0, 23] });
      hours.setValueInModel(...${hours});
      hours.updateUI();
      for (const name of ['from', 'to']) {
        new Calendar(name, name + '_opener', load).build();
        Qiv.one('#' + name).addEventListener('change', load);
      }
      table.render('#collected_table').showMessage(Qiv.T('loading'));
      load();
    }`;
    return {
      jsFiles: ['scripts/qivDataTable.js', 'scripts/qivCalendar.js', 'scripts/qivSlider.js'],
      left: statsMenu(call),
      right: html`${header(call.say(COLLECTED))}
        <form id="collected_form" class="classic-choices" onsubmit="return false">
          ${dateField(call, 'from')}${dateField(call, 'to')}
          ${fieldGroup(call.say(words('Hours of the day', 'Heures de la journée')), html`<div id="hours"></div>`)}
          ${fieldGroup(
            most,
            html`<div id="limit" data-label="${most}"></div>
              <output id="limit_value" style="align-self: center"></output>`,
          )}
        </form>
        <div id="collected_table" class="classic-card"></div>
        ${script(start)}`,
    };
  },

  collected_documents(call) {
    const { asked } = call;
    // Built once, so that naming a document's source takes a lookup instead of a search through
    // the list.
    const sources = new Map(call.world.sources.map(({ id, name }) => [id, name]));
    // A day is added to the end so that the last day typed is included: the same day in both
    // fields covers that whole day. With no end typed, Infinity plus a day is still Infinity, and
    // with no start the range begins at 0.
    const [from, to] = [readDay(asked.text('from'), 0), readDay(asked.text('to'), Infinity) + DAY];
    if (to < from) throw badRequest(REVERSED);
    const [first, last] = [asked.number('hours_from') ?? 0, asked.number('hours_to') ?? 23];
    // The limit applies after the filter and the sort, so it keeps the newest of the matching
    // documents. Without a limit, slice gets undefined and keeps them all.
    const raws = findDocuments('', call)
      .map(({ title, source, timestamp }) => ({
        title,
        source: sources.get(source ?? ''),
        date: timestamp * 1000,
      }))
      .filter(({ date }) => {
        // The hour is tested on each day of the range, in the server's time zone, and both ends
        // count: from 9 to 17 keeps a document of 17:45.
        const hour = new Date(date).getHours();
        return date >= from && date < to && hour >= first && hour <= last;
      })
      .toSorted((one, other) => other.date - one.date)
      .slice(0, asked.number('limit'));
    return { YUIParam: { data: { raws } } };
  },
} satisfies ClassicModule;
