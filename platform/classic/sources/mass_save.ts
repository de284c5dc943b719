/*
 * Adds many feeds from one text area. `page` draws the form, and `save_many` takes the lines in
 * order through `addLine`, which splits a line, checks it and creates a source or returns the
 * first problem. A refused line neither stops nor undoes the others. The answer holds a table of
 * outcomes and a script that takes the added lines out of the text area.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { OWN_SERVER } from '../../data/sources';
import { problemsOf } from '../../sources/settings';
import { form, textArea } from '../pieces/form';
import { label } from '../pieces/labels';
import { buttonBar, header } from '../pieces/page';
import { js } from '../pieces/script';
import { status, table } from '../pieces/table';

/** Only the report is replaced: refused lines are still there, and after a failure all of them. */
const SEND = `Qiv.IOTOOLS.jsonUpdate('ajax.php', { method: 'POST', form: { id: 'mass_form' } }, '#mass_report', true)`;

/** What parts an address from its name, also in lines of a spreadsheet. Addresses may hold commas: “/tag,1.xml”. */
const PARTING = /\s*;\s*|\s*,?\s+|,(?!\S*(?:[/=&]|\.(?:atom|aspx?|html?|json|jsp|php|rdf|rss|xml)\b))/;

function addLine(call: Call, line: string) {
  // The pattern isn't global, so only the first parting counts: `/tag,1.xml My feed, daily` gives
  // `/tag,1.xml` and `My feed, daily`. A line break can serve as the mark because `save_many` has
  // already split the text at them.
  const [url = '', name] = line.replace(PARTING, '\n').split('\n');
  // A line without a name uses its address as the name, cut to 255 characters like any other.
  const values = { url, name: (name || url).slice(0, 255), mode: 'rss', serverId: OWN_SERVER };
  // The id is empty because the source doesn't exist yet.
  const problem = Object.values(problemsOf({ ...values, id: '' }, call)).find(Boolean);
  if (problem) return { isAdded: false, outcome: status(call.say(problem), 'bad') };
  call.create('sources', values);
  return { isAdded: true, outcome: status(call.say(words('Added', 'Ajoutée')), 'good') };
}

export default {
  page(call) {
    call.need('admin');
    const lines = textArea({
      name: 'lines',
      label: call.say(words('Feeds', 'Flux')),
      hint: call.say(
        words('One on each line: its address, then its name.', 'Un par ligne : son adresse, puis son nom.'),
      ),
    });
    const send = buttonBar([
      { label: call.say(words('Add them', 'Les ajouter')), look: 'main', onclick: SEND },
    ]);
    return {
      right: html`${header(label(call, 'sources_section_save'))}
        <div class="classic-prose">
          ${form('mass_form', { mod: 'sources', action: 'save_many' }, [lines, send], true)}
        </div>
        <div id="mass_report" role="status" style="margin-top: var(--s4)"></div>`,
    };
  },

  save_many(call) {
    call.need('admin');
    const lines = (call.asked.texts('lines')[0] ?? '').split('\n').map((line) => line.trim());
    // A line is created before the next one is checked. `line` is kept in trimmed form, which the
    // script below relies on when it compares.
    const rows = lines.filter(Boolean).map((line) => ({ line, ...addLine(call, line) }));
    const added = rows.flatMap(({ line, isAdded }) => (isAdded ? line : []));
    const columns = [
      { title: call.say(words('Line', 'Ligne')), cell: ({ line }: (typeof rows)[number]) => line },
      {
        title: call.say(words('Outcome', 'Résultat')),
        cell: ({ outcome }: (typeof rows)[number]) => outcome,
      },
    ];
    const refused = rows.flatMap(({ line, isAdded }) => (isAdded ? [] : line));
    // One refused line is enough for a warning, while a form without lines is `OK` and shows the
    // text for an empty table. The script trims before it compares, so lines typed with spaces
    // around them are removed too.
    return {
      // Refused lines are still to be put right.
      respType: refused.length === 0 ? 'OK' : 'warning',
      js: js`{
        const [added, refused] = [${added}, ${refused}];
        // A parallel view may have such a field, too.
        const holdsAll = ({ value }) => [...added, ...refused].every((line) => value.includes(line));
        const field = [...document.querySelectorAll('[id=lines]')].find(holdsAll);
        if (field) field.value = field.value.split('\\n').filter((line) => !added.includes(line.trim())).join('\\n');
      }`,
      html: table(rows, columns, call.say(words('There was no line.', 'Il n’y avait aucune ligne.'))),
    };
  },
} satisfies ClassicModule;
