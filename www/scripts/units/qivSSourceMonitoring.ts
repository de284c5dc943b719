/*
 * Publishes the monitoring section after its units; their shared data table unit is evaluated
 * once.
 */
import './qivMonitoringIncidents';
import './qivMonitoringSummary';
import SectionSourceMonitoring from '@classic/mod/sources/monitoring/section';
import { publish } from '@classic/shell/publish';

export default publish({ SectionSourceMonitoring });
