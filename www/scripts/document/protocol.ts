import type { Id } from '@/lib/mvc';
import type { DocumentView } from './document-view';
import type { ViewerPreferences, ViewerVariables } from './preferences';

/** A file of a document, as the server's scripts describe it. */
export interface AttachedFile {
  id: Id;
  name: string;
  type: string;
  /** Where the page shows it from. */
  file: string;
  /** Empty when it may not be downloaded. */
  down?: string;
  /** 1 when the document is shown by it. */
  main: number | string;
}

export interface AttachedFiles {
  /** An empty entry stands for a broken file. */
  files: (AttachedFile | null)[];
  current?: Id | null;
}

export interface FilesPayload {
  attachments?: AttachedFiles['files'];
  has_main_doc?: boolean;
  nb_joined_files?: number;
}

interface About<More = object> {
  fields: { id_art: Id } & More;
}
type Typed = About<{ myparam: string; lang?: string }>;
type Valued = About<{ value: string | number }>;
type SynthesisLink = { fields: { artId: Id; syntId: Id; isOpened: number; editMode: number } };
type MainFile = { fields: { attach_id: Id; doc_id: Id }; payload: FilesPayload };

declare module '@classic/shell/io/ask' {
  interface Actions {
    'diff.updateDocumentAttributes': { fields: { docId: Id }; payload: Record<string, string> };
    'diff.updateAuthorAndDate': About & { payload: { art_id?: Id; publish_date?: string } };
    [slider: `diff.slider_${string}`]: Valued;
    'diff.diff_who_read': object;
    'diff.editTitle': Typed;
    'diff.editComment': Typed;
    'diff.editExternUrl': Typed;
    'diff.editBookmark': Typed;
    'diff.getBookmark': About;
    'diff.saveCreationDate': Valued;
    'diff.savePublishDate': Valued;
    'diff.saveLimitValDate': Valued;
    'diff.saveExpireDate': Valued;
    'diff.edit_text': About<{ value: string; editorId: string; cur_module: string; lang?: string }>;
    'diff.cleanArticle': About<{ revertToPlainText: number }>;
    'diff.editSummary': About<{ myparam: string; editorId: string; lang?: string }>;
    'diff.recalc_summary': { fields: { art_id: Id; save: 1; lang?: string } };
    'diff.addSynthesis': SynthesisLink;
    'diff.deleteSynthesis': SynthesisLink;
    'diff.saveSections': About<{ values: string }>;
    'diff.setMainDocument': MainFile;
    'diff.unsetMainDocument': MainFile;
    'diff.save_preferences': { fields: { preference: string; value: string } };
    'diff.save_preference_value': { fields: { preference?: string; what: string; value: string | number } };
    'main.saveTags': About<{ editing: 0 }>;
    'main.add_discussion': About<{ content: string; page: number }>;
  }
}

declare global {
  interface Window {
    /** The one document view of a classic page. */
    documentViewer?: DocumentView;
    viewerPreferences?: ViewerPreferences;
    viewerVariables?: ViewerVariables;
    /** The document whose read view or editor was used last. */
    cur_art_id?: Id;
    attachedFiles?: Record<string, AttachedFiles | undefined>;
  }
}
