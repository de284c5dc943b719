/*
 * Lists the question conversations of one group page by page, under a bar with a group selector
 * and a check box for unanswered ones. The saved configuration fills the fields, and the fields
 * make the query of the list and the initial state of the bar. A change in the bar doesn't touch
 * the fields: it sends the values of the controls as new settings.
 */
import { publishedInfo } from '@classic/document/conversation/entries';
import { PublicationType, type ConversationEntry } from '@classic/document/conversation/protocol';
import { addCheckBox } from '@classic/shell/builders/form-fields';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml } from '@classic/shell/markup/fragments';
import { isOn, type Flag } from '@classic/shell/settings';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import type { WidgetConfig } from '@classic/space/protocol';
import type { GroupNames } from './contribute-form';
import { filterSelector, tieLabel, valueIn } from './fields';
import { ConsoListWidget, contributionsBlock, opener, openingEntry, titleBlock } from './list-widget';

interface Saved {
  group?: Id;
  groups?: GroupNames;
  only_unanswered?: Flag;
  per_page?: number | string;
}

/** The questions of a group, or only those that wait for an answer. */
export class Questions extends ConsoListWidget<ConversationEntry> {
  group: Id = 0;
  groups: GroupNames = {};
  only_unanswered = false;
  per_page = 5;

  applyConfig(config: WidgetConfig<Saved>): void {
    super.applyConfig(config);
    // Missing settings fall back to defaults, so a configuration without a group puts the widget
    // back to group 0 instead of keeping the earlier one.
    const saved = config.configuration ?? {};
    this.group = saved.group ?? 0;
    this.groups = saved.groups ?? {};
    this.only_unanswered = isOn(saved.only_unanswered);
    // A missing, zero or unreadable size keeps the present one, which is 5 at first: '10' gives
    // 10, while '' and 'abc' change nothing.
    this.per_page = Number(saved.per_page) || this.per_page;
  }

  getGroup = () => this.group;

  renderContent(): void {
    const fields = {
      view: 'conversation',
      filter_type: 'group',
      filter_value: this.getGroup(),
      type: PublicationType.QUESTION,
      only_not_commented: this.only_unanswered,
    };
    this.showList(fields, this.per_page);
  }

  addTitle(): void {
    super.addTitle();
    // Both controls share this handler, so changing one also sends the state of the other.
    const onchange = () => void this.changeContent();
    this.showBar((bar) => {
      const [category, unanswered] = [
        htmlLabel('conso_category_filter'),
        htmlLabel('conso_myspace_questions_only_unanswered'),
      ];
      bar.classList.add('questions_widget');
      bar.append(
        filterSelector({
          id: 'group',
          label: category,
          options: this.groups,
          selected: this.group,
          onchange,
        }),
        tieLabel(
          addCheckBox({ id: 'only_unanswered', label: unanswered, checked: this.only_unanswered, onchange }),
        ),
      );
    });
  }

  changeContent(): Promise<void> {
    // The fields still hold the last configuration here, hence the reading from the bar. The page
    // size has no control there and goes back as it is. The check box must stay the first input of
    // the bar, because it is found by its tag alone.
    return this.sendSettings({
      _CF_group: valueIn(this.filters_node, 'group'),
      _CF_pub_type: PublicationType.QUESTION,
      _CF_view: 'conversation',
      _CF_per_page: this.per_page,
      _CF_only_unanswered: this.filters_node.querySelector('input')!.checked,
    });
  }

  drawItem(entry: ConversationEntry): HTMLElement {
    return openingEntry(
      entry,
      html`${titleBlock(entry)}${publishedInfo(entry)}
        <div class="clearfix main">
          ${asHtml(entry.publication.icon)}
          <div class="content">
            <div class="contributions_block">
              ${contributionsBlock(entry)}
              <div class="questions_widget_question_reply">
                ${opener(htmlLabel('event_question_reply'), true)}
              </div>
            </div>
          </div>
        </div>`,
    );
  }
}
