/*
 * Publishes qivSourcesReaderListener, which the community sources unit loads first.
 */
import { qivSourcesReaderListener } from '@classic/mod/coll/reader/reader-listener';
import { publish } from '@classic/shell/publish';

export default publish({ qivSourcesReaderListener });
