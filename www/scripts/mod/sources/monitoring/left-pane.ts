/*
 * Builds the left pane of the source monitoring: a list of servers, an optional filter by source
 * status, and a menu of pages. The choices are passed on to the section, which holds the server,
 * the filter and the page; the pane keeps no copy of them. Changes of server and page go through
 * leavePage(), with a second callback that puts the control back to the section's state. The
 * constructor draws the controls, and update() has to be called afterwards to fit them to the
 * section.
 */
import { Fieldset } from '@classic/shell/builders/fieldset';
import { FieldsetSelector } from '@classic/shell/builders/fieldset-selector';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { isOn, settings } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { leavePage } from '@/lib/navigation/leaving';
import type SectionSourceMonitoring from './section';
import {
  DIAGNOSTIC,
  hasIncidents,
  hasOwnIndex,
  INCIDENTS,
  INDEXATION,
  indexes,
  RUNS,
  runsScripts,
  SCRIPTS,
  showsRuns,
  SUMMARY,
} from './sub-sections';

/**
 * The diagnostic's menu item has a key that differs from its page's. Calls on the menu need the
 * converted key, calls on the section the plain one.
 */
const itemOf = (key: string) => (key === DIAGNOSTIC ? `sub_${key}` : key);

/** Where the user chooses the server, the sources in use or under test, and the page. */
export class LeftPane {
  readonly node = document.createElement('div');
  private readonly index = new FieldsetSelector('monitoring', T('source_monitoring_main'));
  private readonly status?: HTMLElement;

  constructor(private readonly section: SectionSourceMonitoring) {
    this.status = this.drawRadiosStatus();
    this.node.append(this.drawSelectServer(), this.status ?? '', this.drawIndexMenu());
  }

  drawSelectServer(): HTMLElement {
    const { section } = this;
    const list = createNode<HTMLSelectElement>(
      html`<select
        id="databases_select"
        name="server_id"
        class="nofocus form-control"
        aria-label="${T('bm_databases')}"
      >
        ${section.servers.map(({ id, name }) => html`<option value="${id}">${name}</option>`)}
      </select>`,
    );
    list.value = String(section.selserver);
    // By the time of the change event the list already shows the new server, while the section
    // still has the old one, so the old value can be restored from there.
    const stay = () => (list.value = String(section.selserver));
    list.addEventListener('change', () => leavePage(() => section.selectServer(list.value), stay));
    const block = new Fieldset('selectdatabases', T('bm_databases'));
    block.addNode(list);
    return block.Build();
  }

  drawRadiosStatus(): HTMLElement | undefined {
    // Without this setting there is no filter at all, which is why the constructor and update()
    // allow for a missing status.
    if (!isOn(settings.QIV_USE_INDEX_TEST)) return undefined;
    const block = new Fieldset('sourcestatus', T('source_status_filter'));
    const choices = [
      ['active', 'active_sources', htmlLabel('source_active')],
      ['test', 'testing_sources', htmlLabel('source_test')],
    ] as const;
    for (const [filter, id, label] of choices) {
      const choice = createNode(
        html`<label
          ><input
            type="radio"
            id="${id}"
            name="sources_status"
            class="radio"
            value="${filter}"
          />${label}</label
        >`,
      );
      choice.addEventListener('change', () => {
        // The filter is stored first, so that whatever showDomainsOf() sets off already finds the
        // new value in the section.
        this.section.filter_activity_sources = filter;
        this.section.showDomainsOf(false);
      });
      block.addNode(choice);
    }
    // A form of its own keeps the group apart from that of another context.
    const form = document.createElement('form');
    form.append(block.Build());
    return form;
  }

  drawIndexMenu(): HTMLElement {
    const { section } = this;
    const add = (key: string, label: string) =>
      this.index.add({
        key: itemOf(key),
        label,
        fn: () =>
          leavePage(
            () => section.displaySubSection(key),
            () => this.update(),
          ),
      });
    add(SUMMARY, T('summarymonitoring'));
    add(INDEXATION, T('sources_monitoring'));
    add(SCRIPTS, T('monitoring_scripts'));
    // What the user may see is decided once, when the menu is drawn; update() later decides by
    // server alone.
    if (section._admin && showsRuns()) add(RUNS, T('last_indexation'));
    if (section._admin) add(DIAGNOSTIC, T('index_diagnostic'));
    add(INCIDENTS, T('report_list_incidents'));
    return this.index.Build();
  }

  /** Follows the section's server and page. */
  update(): void {
    const { index, status, section } = this;
    const server = section.getCurrentServer();
    const isOwn = hasOwnIndex(server);
    // The summary is not listed here, so its item stays as it was drawn, whichever server is
    // chosen.
    const shown = {
      [INDEXATION]: indexes(server),
      [SCRIPTS]: runsScripts(server),
      [RUNS]: isOwn,
      [DIAGNOSTIC]: isOwn,
      [INCIDENTS]: hasIncidents(server),
    };
    if (status) {
      status.hidden = !isOwn;
      // Checking a radio from code fires no change event, so this doesn't call back into the
      // section. The filter must be one of the two drawn values, or the lookup finds nothing and
      // throws.
      status.querySelector<HTMLInputElement>(`[value="${section.filter_activity_sources}"]`)!.checked = true;
    }
    for (const [key, isShown] of Object.entries(shown)) index.SetVisibleItem(itemOf(key), isShown);
    showFragment(
      index.GetItemNode(INDEXATION)!,
      isOwn ? htmlLabel('sources_monitoring') : htmlLabel('sources_monitoring_saas'),
    );
    showFragment(
      index.GetTitleNode()!,
      isOwn ? htmlLabel('source_monitoring_main') : htmlLabel('source_monitoring_main_saas'),
    );
    index.selectItem(itemOf(section.sub_section));
  }
}
