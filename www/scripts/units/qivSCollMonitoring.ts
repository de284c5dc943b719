/*
 * Publishes the collection monitoring view with its general, subject and scenario tables, after
 * the data table unit.
 */
import './qivDataTable';
import { CollMonitoring } from '@classic/mod/coll/monitoring/monitoring';
import {
  CollMonitoringDatatable,
  CollMonitoringScenario,
  CollMonitoringSubject,
} from '@classic/mod/coll/monitoring/tables';
import { publish } from '@classic/shell/publish';

export default publish({
  CollMonitoring,
  CollMonitoringDatatable,
  CollMonitoringSubject,
  CollMonitoringScenario,
});
