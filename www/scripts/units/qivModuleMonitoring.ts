/*
 * Publishes MonitoringModule and makes the result the default export.
 */
import { MonitoringModule } from '@classic/mod/monitoring/monitoring.module';
import { publish } from '@classic/shell/publish';

export default publish({ MonitoringModule });
