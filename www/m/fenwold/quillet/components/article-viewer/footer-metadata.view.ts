import DocumentMetadataView, {
  type MetadataRecord,
} from '@/corvex/components/document-viewer-generic/views/document-metadata.view';
import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { stateOf } from '@/fenwold/quillet/triage';

/** What is known of a document, with its place in the triage; its status only where the platform works with it. */
export default class FooterMetadata extends DocumentMetadataView {
  initialize(options: this['options']) {
    super.initialize(options);
    this.listenTo(this.model, 'change:state', this.render);
  }

  serializeData(): MetadataRecord {
    const data = super.serializeData();
    const displayStatus = data.displayStatus && Boolean(getConfig('metasearch.sorts.status'));
    return {
      ...data,
      state: stateOf(this.model, Consts.TYPE_DASHBOARD),
      displayState: true,
      displayStatus,
      numberClassification: 1 + Number(displayStatus) + Number(data.displayRubriques),
    };
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'metasearch.sorts.status': boolean;
  }
}
