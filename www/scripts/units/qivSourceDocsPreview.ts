/*
 * Publishes SourceDocsPreview and makes the result the default export.
 */
import { SourceDocsPreview } from '@classic/mod/sources/docs-preview';
import { publish } from '@classic/shell/publish';

export default publish({ SourceDocsPreview });
