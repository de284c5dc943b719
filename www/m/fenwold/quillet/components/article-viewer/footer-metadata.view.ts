/*
 * Extends the parent's metadata view of a document with its triage state and, for a capitalized
 * document that has tags, a tag list placed in front. Template, regions and data each take the
 * parent's result and add to it. A change of the model's state redraws the view, and each render
 * builds the tag list again from the model. Deleting a tag goes to the store first; the list drops
 * it only on success.
 */
import DocumentMetadataView, {
  type MetadataRecord,
} from '@/corvex/components/document-viewer-generic/views/document-metadata.view';
import { Consts } from '@/consts';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Events } from '@/events';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { Collection } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import FeedTagListView, { type ShownTag } from '@/fenwold/quillet/components/tag-list/feed-tag-list.view';
import { stateOf } from '@/fenwold/quillet/triage';

/** What is known of a document, with its place in the triage; its status only where the platform works with it. */
export default class FooterMetadata extends DocumentMetadataView {
  initialize(options: this['options']) {
    super.initialize(options);
    this.listenTo(this.model, 'change:state', this.render);
  }

  regions() {
    return { ...super.regions(), tags: '.js-tags' };
  }

  /** Tags stand beside the hashtags. */
  template() {
    return html`<div class="js-tags"></div>
      ${super.template()}`;
  }

  onRender() {
    super.onRender();
    this.displayTags();
  }

  serializeData(): MetadataRecord {
    const data = super.serializeData();
    const displayStatus = data.displayStatus && Boolean(getConfig('metasearch.sorts.status'));
    // The state is read as for a dashboard, whatever list the document was opened from.
    // `numberClassification` starts at 1 for the state, which is always displayed: with the status
    // shown and `displayRubriques` false it is 1 + 1 + 0 = 2.
    return {
      ...data,
      state: stateOf(this.model, Consts.TYPE_DASHBOARD),
      displayState: true,
      displayStatus,
      numberClassification: 1 + Number(displayStatus) + Number(data.displayRubriques),
    };
  }

  private displayTags(): void {
    const { model } = this;
    if (!(model instanceof CapitalizedDocument) || !model.get('tags')?.length) return;
    const collection = new Collection<ShownTag>(model.get('tags'));
    const list = new FeedTagListView({
      collection,
      isRemovable: model.get('permissions')?.tags?.assign === true,
    });
    this.listenTo(list, Events.BTN_DELETE_CLICK, (tag: ShownTag) => {
      // The update carries the ids that remain, not the one to delete: with tags 1, 2 and 3,
      // deleting 2 sends [1, 3].
      const tags = collection.filter((other) => other !== tag).map(({ id }) => id);
      const removing = mainChannel.request('store:capitalized-document:update', {
        model,
        data: { tags },
        success: () => collection.remove(tag),
      });
      // A second one would bring this one back.
      void holdFor(removing, [list.el]).catch(() => {});
    });
    this.showChildView('tags', list);
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'metasearch.sorts.status': boolean;
  }
}
