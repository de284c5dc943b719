/*
 * Describes the tab group as plain data checked against WidgetDoc, with its attributes, options,
 * events and methods. The first example is markup alone, which becomes a group through its
 * md-tab-group attribute; the second builds the view in code, because it needs options.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import TabGroup from './TabGroup.view';

export default {
  name: 'Tabs',
  set: 'Material look',
  text: 'Contents of which one is wanted at a time. Where people compare them, show them side by side.',
  examples: [
    {
      title: 'From a template',
      markup: html`<div md-tab-group>
        <div md-tab label="By source"><p style="padding: 16px 0">1,204 sources in 12 groups</p></div>
        <div md-tab>
          <div md-tab-label><i class="icon icon-tag"></i> By hashtag</div>
          <p style="padding: 16px 0">318 hashtags</p>
        </div>
        <div md-tab label="By language"><p style="padding: 16px 0">3 languages</p></div>
      </div>`,
    },
    {
      title: 'More than there is room for',
      // Makes 24 tabs with the ids 2026 down to 2003. They have no label of their own, so the
      // header shows their ids, which gives the arrows enough labels to scroll through.
      view: () =>
        new TabGroup({
          scrollable: true,
          selectedTabId: 2025,
          // The id is a number here and a text in the markup; the group compares both as text, so
          // 2025 finds the second tab.
          template: () =>
            html`${Array.from(
              { length: 24 },
              (_, index) =>
                html`<div md-tab md-tab-id="${2026 - index}"><p style="padding: 16px 0">Archive</p></div>`,
            )}`,
        }),
    },
  ],
  attributes: [
    { name: 'md-tab-group', text: 'Makes the group.' },
    { name: 'md-tab, md-tab-id, label', text: 'On its children: a tab, its id and the text of its label.' },
    { name: 'md-tab-label', text: 'Inside a tab: its label, when that is more than a text.' },
  ],
  options: [
    { name: 'template, serializeData', text: 'The markup of the tabs, and what it is made from.' },
    { name: 'selectedTabId', text: 'The tab to begin with; else the first.' },
    { name: 'scrollable', text: 'Shows arrows where the labels need more room than there is.' },
    { name: 'hideHeaderIfSingleTab', text: 'A single tab shows no label, unless this is false.' },
  ],
  events: [
    { name: 'select:change', text: 'The group and { old, new }, whose id is the tab’s; also at first.' },
    { name: 'select:change:complete', text: 'The same, when the new content has come in.' },
  ],
  methods: [{ name: 'select(id), getSelectedTab()', text: 'Changes the tab, or tells it.' }],
} satisfies WidgetDoc;
