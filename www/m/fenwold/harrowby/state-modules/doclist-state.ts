import BaseStateModule from '@/corvex/state-modules/base-state-module';
import DocumentListViewer from '@/fenwold/harrowby/components/document-list-viewer/views/document-list-viewer.view';

/** The documents that a chart, a link or a notification leads to. */
export default class DoclistState extends BaseStateModule {
  getMainView() {
    return DocumentListViewer;
  }
}
