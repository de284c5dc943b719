import BaseStateModule from '@/corvex/state-modules/base-state-module';
import PortalDocumentViewer from '@/fenwold/harrowby/components/document-viewer/views/document-viewer.view';

/** A document: alone on the page, or beside the list that it was opened from. */
export default class DocumentState extends BaseStateModule {
  getMainView() {
    return PortalDocumentViewer;
  }

  getAdditionalCfg(isReplacingState: boolean) {
    return { fullScreen: isReplacingState };
  }
}

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    // What comes with a document
    with_tags?: boolean;
    with_nbComments?: boolean;
    withRubrique?: boolean;
    withRelevance?: boolean;
    withDupScore?: boolean;
  }
}
