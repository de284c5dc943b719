/*
 * Publishes DDFileUploader, the upload widget that several other units load first.
 */
import { publish } from '@classic/shell/publish';
import { DDFileUploader } from '@classic/widget/file-uploader';

export default publish({ DDFileUploader });
