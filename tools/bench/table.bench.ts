/*
 * Compares the data table widget with plain markup for the same 10,000 rows. The widget sorts them
 * by date, pages them and offers a search, while the plain way writes the first 25 as they come.
 */
import { againstPlain } from './against-plain';
import type { Bench } from './run';

/** They come in no order, so that the table has to sort them. */
const raws = Array.from({ length: 10_000 }, (_, id) => ({
  id,
  name: `Source ${id}`,
  size: (id * 7919) % 10_007,
  date: 1_700_000_000_000 + ((id * 104_729) % 10_009) * 60_000,
}));

/**
 * Both ways are source text that runs in the page, so they can't reach raws or the imports here
 * and fetch the rows from the address they are given. The plain way's slice of 25 has to agree
 * with the 25 third cells named in drawn.
 */
const measure: Bench = (browser) =>
  againstPlain(browser, {
    title: 'The first page of 10,000 rows:',
    action: 'get_rows',
    answer: { data: { raws } },
    unit: 'qivDataTable',
    ways: {
      widget: `(place, url) => {
        const columns = [
          { key: 'name', sortable: true },
          { key: 'size', sortable: true, formatter: DataTable.formatMemory },
          { key: 'date', sortable: true, formatter: DataTable.formatDate },
        ];
        const table = new DataTable('measured', { columns, usePaginator: true, sortData: 'date', addSearch: ['name'] });
        table.render(place);
        return table.getData(url);
      }`,
      plain: `async (place, url) => {
        const { raws } = (await (await fetch(url)).json()).YUIParam.data;
        const line = ({ name, size, date }) => '<tr><td>' + name + '</td><td>' + size + '</td><td>' + date + '</td></tr>';
        place.innerHTML = '<table>' + raws.slice(0, 25).map(line).join('') + '</table>';
      }`,
    },
    drawn: ['td:nth-child(3)', 25],
  });

export default measure;
