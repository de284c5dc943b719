/*
 * Publishes the indexation and script monitoring views after the data table and source function
 * units.
 */
import './qivDataTable';
import './qivSourceGlobals';
import { MonitoringIndexation } from '@classic/mod/sources/monitoring/indexation';
import MonitoringLastIndexation from '@classic/mod/sources/monitoring/last-indexation';
import { ScriptsMonitoring } from '@classic/mod/sources/monitoring/scripts';
import { publish } from '@classic/shell/publish';

/**
 * MonitoringLastIndexation is a default import, so its published name is set here alone.
 */
export default publish({ MonitoringIndexation, MonitoringLastIndexation, ScriptsMonitoring });
