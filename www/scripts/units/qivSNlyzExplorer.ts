/*
 * Publishes the analysis explorer and its table after the data table unit.
 */
import './qivDataTable';
import { NlyzExplorer } from '@classic/mod/nlyz/list/explorer';
import { NlyzDatatable } from '@classic/mod/nlyz/list/table';
import { publish } from '@classic/shell/publish';

export default publish({ NlyzExplorer, NlyzDatatable });
