/*
 * Publishes the incident list and the discussion dialog for an incident after the data table unit.
 */
import './qivDataTable';
import { MonitoringDiscussionsOnIncident } from '@classic/mod/sources/monitoring/incident-dialog';
import { MonitoringIncidents } from '@classic/mod/sources/monitoring/incidents';
import { publish } from '@classic/shell/publish';

export default publish({ MonitoringIncidents, MonitoringDiscussionsOnIncident });
