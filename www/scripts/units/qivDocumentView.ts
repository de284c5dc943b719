/*
 * Publishes the document viewer with its preferences, view switcher and the functions that act on
 * an open document: status changes, highlights, videos, images and joined files. The bridge,
 * uploader, dialog and rate bar units are evaluated before it, in the order of their imports.
 */
import './qivComponentBridge';
import './qivDDFileUploader';
import './qivDialog';
import './qivRateBar';
import { DocumentView } from '@classic/document/document-view';
import { onRemove } from '@classic/document/elements';
import { initImagesActions, initTermsHighlight, stopVideos } from '@classic/document/highlights';
import {
  joinPDFVersionToDocument,
  onJoinedFilesChange,
  onJoinedFileUploaded,
} from '@classic/document/joined-files';
import { changeStatut } from '@classic/document/lines/status';
import { isPreventedTarget } from '@classic/document/viewer-keys';
import { ViewerPreferences, ViewerVariables } from '@classic/document/preferences';
import { ViewSwitcher } from '@classic/document/view-switcher';
import { publish } from '@classic/shell/publish';

/**
 * The rate bar unit brings in qivDiffGlobals, so those functions are published before these names.
 */
export default publish({
  DocumentView,
  ViewerPreferences,
  ViewerVariables,
  ViewSwitcher,
  changeStatut,
  isPreventedTarget,
  onRemove,
  stopVideos,
  initImagesActions,
  initTermsHighlight,
  joinPDFVersionToDocument,
  onJoinedFileUploaded,
  onJoinedFilesChange,
});
