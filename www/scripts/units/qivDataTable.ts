/*
 * Publishes DataTable, which the monitoring and statistics units load beforehand.
 */
import { publish } from '@classic/shell/publish';
import { DataTable } from '@classic/widget/data-table/data-table';

export default publish({ DataTable });
