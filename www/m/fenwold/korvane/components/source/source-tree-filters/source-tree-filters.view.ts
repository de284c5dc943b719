/*
 * Offers two tabs for what the explorer's tree is made of, and announces a change as
 * 'sourceFilter:onChange' on ventChannel. A change first goes through leavePage(), and the new tab
 * counts as shown only once the go callback runs.
 */
import type { TreeKind } from '@/corvex/helpers/source-catalogue';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { leavePage } from '@/lib/navigation/leaving';
import { ventChannel } from '@/message-channels';
import TabGroup, { type TabChange } from '@/ui/Tab/TabGroup.view';
import { hashtagsLabel } from '@/fenwold/korvane/components/source/hashtags-label';

/**
 * The tab ids are also the values that onFilterChange() lets through and announces, so they must
 * stay in step.
 */
class KindTabs extends TabGroup {
  template() {
    return html`<div md-tab md-tab-id="mode" label="${t('korvane:cairnel:filters.by-source')}"></div>
      <div
        md-tab
        md-tab-id="hashtag"
        label="${t('korvane:cairnel:filters.by-hashtag', { hashtag: hashtagsLabel() })}"
      ></div>`;
  }
}

/** The tabs above the explorer's tree, which say what that is made of. */
export default class SourceTreeFiltersView extends View<{ userDefaultFilter?: TreeKind }> {
  /** The tab whose tree shows. */
  declare private shown?: string;

  regions() {
    return { tabs: '.source-filter-tabs' };
  }

  template() {
    return html`<div class="source-filter-tabs"></div>`;
  }

  onRender() {
    const tabs = this.showChildView('tabs', new KindTabs({ selectedTabId: this.options.userDefaultFilter }));
    // Read back from the tabs instead of the options, where the default may be missing.
    this.shown = tabs.getSelectedTab()!.id;
    this.listenTo(tabs, 'select:change', this.onFilterChange);
  }

  onFilterChange(tabs: TabGroup, { new: { id } }: TabChange) {
    const { shown } = this;
    // Selecting the shown tab again, as the second callback below does, ends here and announces
    // nothing.
    if (id === shown || (id !== 'mode' && id !== 'hashtag')) return;
    const go = () => {
      this.shown = id;
      ventChannel.trigger('sourceFilter:onChange', id);
    };
    leavePage(go, () => tabs.select(shown!));
  }
}
