import type { ClassicModule } from '../../classic-pages';
import { html } from '../../core/html';
import { label } from '../pieces/labels';
import { header } from '../pieces/page';
import { statusDisplay } from '../pieces/status';
import { table } from '../pieces/table';

export default {
  page: (call) => ({
    left: html``,
    right: html`${header(label(call, 'diff_section_validate'))}
    ${table(call.table('capitalized-documents').all().slice(0, 20), [
      { title: 'Title', cell: ({ title }) => title },
      { title: 'Status', cell: ({ status }) => statusDisplay(call, status) },
    ])}`,
  }),
} satisfies ClassicModule;
