/* The values of a criterion as a file, or as a page to print. */
import { CRITERIA } from '../../analyses/criteria';
import { askedAnalysis, lookAt } from '../../analyses/desk';
import { Study } from '../../analyses/study';
import { harmless, writeCsv } from '../../core/csv';
import { html } from '../../core/html';
import { STYLES_PATH } from '../../core/web';
import { words } from '../../core/words';
import type { ClassicModule } from '../../core/classic-module';
import { label } from '../pieces/labels';
import { table } from '../pieces/table';
import { countOf, queryOf } from '../pieces/workbench';

export default {
  // Takes the same values down one of two ways: a CSV file by default, or a page when popup is
  // set.
  export(call) {
    const analysis = askedAnalysis(call);
    const [study, { axis }] = [Study.of(analysis, call), lookAt(call, analysis)];
    // Values that were checked take precedence; with none checked, all values of the current axis
    // are exported.
    const checked = study.named(call.asked, 'ID');
    const values = checked.length > 0 ? checked : study.values(axis);
    const [name, count] = [call.say(CRITERIA[axis.name].label), label(call, 'nbdocs')];
    if (!call.asked.flag('popup')) {
      // Labels pass through harmless before they reach the CSV, so a new column with text from
      // documents should do the same. Counts are written as text.
      const lines = values.map((value) => [harmless(value.label), String(value.documents.length)]);
      const content = writeCsv([[name, count], ...lines]);
      return { file: { name: `analysis-${analysis.id}.csv`, type: 'text/csv; charset=utf-8', content } };
    }
    const rows = table(values, [
      { title: name, cell: (value) => value.label },
      { title: count, cell: ({ documents }) => documents.length, atEnd: true },
    ]);
    // The page brings its own stylesheets because it is a whole document. The number at its top
    // counts the documents of the study, not those of the listed values. The download link asks
    // for this same action without popup and so leads to the CSV branch above.
    return {
      html: html`<html lang="${call.language}">
        <title>${analysis.name}</title>
        <link rel="stylesheet" href="/${STYLES_PATH}?o=portal_harrowby" />
        <link rel="stylesheet" href="/${STYLES_PATH}?o=portal_classic" />
        <main style="display: grid; gap: 1rem; padding: 1.5rem">
          <h1>${analysis.name}</h1>
          <p>
            ${countOf(call, study.documents.length)} ·
            <a href="/mod.php?${queryOf({ action: 'export', nid: analysis.id })}" download>
              ${call.say(words('Download as CSV', 'Télécharger en CSV'))}
            </a>
          </p>
          ${rows}
        </main>
      </html>`,
    };
  },
} satisfies ClassicModule;
