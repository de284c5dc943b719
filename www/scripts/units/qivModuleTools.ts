/*
 * Publishes ToolsModule and makes the result the default export.
 */
import { ToolsModule } from '@classic/mod/tools/tools.module';
import { publish } from '@classic/shell/publish';

export default publish({ ToolsModule });
