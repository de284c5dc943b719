/*
 * Publishes the plain functions used around analyses, taken from several modules.
 */
import { getArrayFromChk } from '@classic/mod/nlyz/checked-values';
import { processCluster, updateCluster } from '@classic/mod/nlyz/clusters';
import * as links from '@classic/mod/nlyz/document-links';
import * as globals from '@classic/mod/nlyz/page-globals';
import { publish } from '@classic/shell/publish';

/**
 * Order decides clashes: links replace globals, and the named functions replace both. New exports
 * of the spread modules are published without an edit here.
 */
export default publish({ ...globals, ...links, getArrayFromChk, processCluster, updateCluster });
