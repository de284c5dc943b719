/*
 * Publishes QuestionUploader and makes the result the default export.
 */
import { QuestionUploader } from '@classic/mod/conso/question-uploader';
import { publish } from '@classic/shell/publish';

export default publish({ QuestionUploader });
