/*
 * Publishes KMDocUploader and makes the result the default export.
 */
import { KMDocUploader } from '@classic/mod/conso/km-doc-uploader';
import { publish } from '@classic/shell/publish';

export default publish({ KMDocUploader });
