/*
 * Publishes GroupFollow and makes the result the default export.
 */
import { GroupFollow } from '@classic/mod/conso/group-follow';
import { publish } from '@classic/shell/publish';

export default publish({ GroupFollow });
