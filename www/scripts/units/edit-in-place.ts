/*
 * Publishes the EditInPlace widget and makes the result the default export.
 */
import { publish } from '@classic/shell/publish';
import { EditInPlace } from '@classic/widget/edit-in-place';

export default publish({ EditInPlace });
