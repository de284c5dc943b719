/*
 * Publishes the monitoring summary and its top tables for consumption, duration, queries and
 * slowness, after the general monitoring unit.
 */
import './qivMonitoring';
import { MonitoringSummary } from '@classic/mod/sources/monitoring/summary';
import {
  MonitoringConsumption,
  MonitoringQueries,
  MonitoringSlowest,
  MonitoringTimeLength,
} from '@classic/mod/sources/monitoring/top-tables';
import { publish } from '@classic/shell/publish';

export default publish({
  MonitoringSummary,
  MonitoringConsumption,
  MonitoringTimeLength,
  MonitoringQueries,
  MonitoringSlowest,
});
