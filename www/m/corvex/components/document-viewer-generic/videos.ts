import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { getConfig } from '@/lib/helpers/helpers';

/** Whether the reader may have the platform fetch the videos of a document's page. */
export function canFetchVideos(document: Document): boolean {
  return (
    document instanceof CapitalizedDocument &&
    document.canBeEdited() &&
    document.hasHTTPUrl() &&
    Boolean(getConfig('global.videoDownload'))
  );
}
