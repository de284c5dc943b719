import BaseStateModule from '@/corvex/state-modules/base-state-module';
import type Document from '@/corvex/models/documents/document.model';
import PortalDocumentViewer from '@/fenwold/harrowby/components/document-viewer/views/document-viewer.view';
import type { ContextEntry } from '@/lib/navigation/context';
import { mainChannel } from '@/message-channels';

/** The browser's "back" knows only a document's address. It is read again as it was: in its list, with its words marked. */
function recallList({ type, data, cfg }: ContextEntry): void {
  if (cfg.articlesCollection || !mainChannel.request('states:isNavigatingThroughHistory')) return;
  const known = mainChannel
    .request('states:getRoutePathHistory')
    .findLast((left) => left.type === type && (left.data as Document).id === (data as Document).id)?.cfg;
  if (!known?.articlesCollection) return;
  const { articlesCollection, context, contextId, termsToHighLight } = known;
  Object.assign(cfg, { articlesCollection, context, contextId, termsToHighLight });
}

/** A document: alone on the page, or beside the list that it was opened from. */
export default class DocumentState extends BaseStateModule {
  constructor(entry: ContextEntry) {
    super(entry);
    recallList(entry);
  }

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
