/*
 * Shows a paged list of history entries or conversations, with a bar of filters described by the
 * server's configuration. `applyConfig` stores the settings in `filters`, from which both the list
 * request and the bar are made. A change in the bar goes through `changeContent` to the server as
 * `_CF_` fields and isn't written to `filters` directly. `drawItem` decides for each entry which
 * of the two forms it takes.
 */
import { createEntry, historyHeader, publishedInfo } from '@classic/document/conversation/entries';
import { isOfHistory, type ConsoEntry } from '@classic/document/conversation/protocol';
import type { Fields } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml } from '@classic/shell/markup/fragments';
import { outsideHtml } from '@classic/shell/markup/outside';
import { isOn, type Flag } from '@classic/shell/settings';
import { html } from '@/lib/html';
import type { WidgetConfig } from '@classic/space/protocol';
import { filterSelector, helpIcon, valueIn } from './fields';
import { ConsoListWidget, contributionsBlock, openingEntry, titleBlock } from './list-widget';

/**
 * `_name` is the field's id and part of its label's key; `_value` is the saved choice, which can
 * differ from what the bar shows while a change is being sent.
 */
interface Setting {
  _name: string;
  _options: Record<string, string>;
  _value: string | number;
  _visible?: Flag;
}

type Settings = Record<string, Setting>;

/**
 * These are passed on by name in `renderContent` or `changeContent`, so they are kept out of the
 * custom ones.
 */
const OWN_SETTINGS = new Set(['view', 'pub_type', 'group', 'per_page']);

/** The history or the conversations of all groups, or of one. */
export class qivNotification extends ConsoListWidget<ConsoEntry> {
  filters: Settings = {};

  applyConfig(config: WidgetConfig<Settings>): void {
    super.applyConfig(config);
    this.filters = config.configuration ?? {};
  }

  getView = () => String(this.filters.view?._value ?? 'history');
  getPublicationType = () => this.filters.pub_type?._value ?? 0;
  getGroup = () => Number(this.filters.group?._value ?? 0);

  /** Adds the platform's further settings: as they are for the list, as the bar has them for the box. */
  parseCustomFilterValues(data: Fields, prefix = ''): Fields {
    // Take a setting "lang" saved as "fr" while the bar shows "en". Without a prefix the result
    // has lang "fr", with "_CF_" it has _CF_lang "en". A setting that has no field in the bar
    // keeps its saved value, and entries of `data` win over custom ones of the same name.
    const custom = Object.values(this.filters).filter(({ _name: name }) => !OWN_SETTINGS.has(name));
    const values = custom.map(({ _name: name, _value: value }) => [
      prefix + name,
      prefix ? (valueIn(this.filters_node, name) ?? value) : value,
    ]);
    return { ...Object.fromEntries(values), ...data };
  }

  renderContent(): void {
    // Group 12 is sent as filter "group" with value 12. Group 0, or a value that is no number,
    // gives the filter type `false` with value 1.
    const group = this.getGroup();
    const fields = this.parseCustomFilterValues({
      view: this.getView().toLowerCase(),
      type: this.getPublicationType(),
      filter_type: group > 0 && 'group',
      filter_value: group > 0 ? group : 1,
    });
    // A missing, zero or unreadable number falls back to 5 entries a page.
    this.showList(fields, Number(this.filters.per_page?._value) || 5);
  }

  renderDecoration(): void {
    super.renderDecoration();
    this.drawHeader();
  }

  drawHeader(): void {
    this.showBar((bar) => this.drawFilters(bar, this.filters));
  }

  drawFilters(container: HTMLElement, settings: Settings): void {
    for (const { _name: id, _options: options, _value: selected, _visible = true } of Object.values(
      settings,
    )) {
      const label = htmlLabel(`conso_${id}_filter`);
      const field = filterSelector({
        id,
        label,
        options,
        selected,
        onchange: () => void this.changeContent(),
      });
      // A hidden field is still appended, so its value can be read and sent with the others. A
      // setting that says nothing of its visibility is shown.
      field.hidden = !isOn(_visible);
      container.append(field);
    }
  }

  changeContent(): Promise<void> {
    const fields = {
      _CF_group: valueIn(this.filters_node, 'group'),
      _CF_pub_type: valueIn(this.filters_node, 'pub_type'),
      _CF_view: valueIn(this.filters_node, 'view'),
      _CF_per_page: this.filters.per_page?._value,
    };
    return this.sendSettings(this.parseCustomFilterValues(fields, '_CF_'));
  }

  drawItem(entry: ConsoEntry): HTMLElement {
    // History entries are plain and open nothing; only conversations get the title, icon and
    // counter that `openingEntry` listens to.
    if (isOfHistory(entry, this.getView()))
      return createEntry('notification', html`${historyHeader(entry)}${outsideHtml(entry.content)}`);
    return openingEntry(
      entry,
      html`${asHtml(entry.publication.icon)}${titleBlock(entry)}${publishedInfo(entry)}
        <div class="content">
          <div class="description">${outsideHtml(entry.publication.description)}</div>
          ${contributionsBlock(entry)}
        </div>`,
    );
  }
}

export class qivKMTimeline extends qivNotification {
  drawHeader(): void {
    // This has to come first: it empties the bar, which would remove the icon, and so repeated
    // drawing leaves just one icon.
    super.drawHeader();
    this.filters_node.append(helpIcon(T('km_timeline_help_txt')));
  }
}
