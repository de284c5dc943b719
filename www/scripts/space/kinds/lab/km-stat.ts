import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import type { WidgetId, WidgetRecord } from '@classic/space/protocol';
import { qivSpaceWidget } from '@classic/space/space-widget';

/** The server's indexes need this long to take a change in, in milliseconds. */
const [AFTER_UPLOAD, AFTER_DELETION] = [5000, 2000];

/** The server's statistics of the knowledge documents, kept up to date. */
export class MyKMStat extends qivSpaceWidget {
  constructor(id: WidgetId, cfg?: WidgetRecord) {
    super(id, cfg);
    const { owner } = this;
    const onUpload = () => {
      console.info('reloading MyKMStat on KMDocUpload');
      owner.later(AFTER_UPLOAD, () => this.reload());
    };
    hub.listen(ClassicEvents.ON_KMDOC_UPLOADED, onUpload, owner.signal);
    hub.listen(
      ClassicEvents.ON_QIV_DOC_DELETED,
      () => owner.later(AFTER_DELETION, () => this.reload()),
      owner.signal,
    );
  }
}
