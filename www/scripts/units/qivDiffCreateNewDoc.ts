/*
 * Publishes NewDocCreateDialog after the file uploader unit has been evaluated.
 */
import './qivDDFileUploader';
import { NewDocCreateDialog } from '@classic/mod/diff/new-doc-dialog';
import { publish } from '@classic/shell/publish';

export default publish({ NewDocCreateDialog });
