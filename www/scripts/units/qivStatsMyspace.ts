/*
 * Publishes StatsMyspace after the data table unit has been evaluated.
 */
import './qivDataTable';
import { StatsMyspace } from '@classic/mod/stats/myspace-table';
import { publish } from '@classic/shell/publish';

export default publish({ StatsMyspace });
