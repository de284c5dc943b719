import AttachmentList from '@/corvex/components/document-viewer-generic/views/document-files.view';
import type { Id } from '@/lib/mvc';

/** The files of a document, whose number the classic page shows too. */
export default class ClassicAttachmentList extends AttachmentList {
  onRemove(): void {
    window.onJoinedFilesChange?.(this.model.id!, this.model.getAttachmentCount());
  }
}

declare global {
  interface Window {
    onJoinedFilesChange?(documentId: Id, count: number): void;
  }
}
