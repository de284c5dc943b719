/*
 * Publishes the widget manager, addButton and the form-field exports as one object.
 */
import { addButton } from '@classic/shell/builders/button';
import * as fields from '@classic/shell/builders/form-fields';
import { publish } from '@classic/shell/publish';
import { qivWidgetManager } from '@classic/shell/widget-manager';

export default publish({ qivWidgetManager, addButton, ...fields });
