/*
 * Publishes the space functions, keeping a delete handler the page already defined.
 */
import * as statics from '@classic/mod/space/statics';
import { publish } from '@classic/shell/publish';

/**
 * The default applies only when the window property is undefined; a null there would be kept.
 */
const { onDeleteSpaceConfirmed = statics.onDeleteSpaceConfirmed } = window;

/**
 * The handler follows the spread so that the chosen one replaces the module's own.
 */
export default publish({ ...statics, onDeleteSpaceConfirmed });
