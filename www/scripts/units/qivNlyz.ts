/*
 * Publishes the analysis view, its sub-tabs and value table after the graphic and static function
 * units.
 */
import './qivGraphic';
import './qivNlyzStatic';
import { Nlyz } from '@classic/mod/nlyz/analysis';
import { NlyzSubTab } from '@classic/mod/nlyz/tabs/sub-tabs';
import { NlyzDataTable } from '@classic/mod/nlyz/value-table';
import { publish } from '@classic/shell/publish';

export default publish({ Nlyz, NlyzSubTab, NlyzDataTable });
