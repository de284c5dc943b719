/*
 * Draws the summary page of a server from a single answer. getData fetches the figures into data,
 * then updateSummaryMontoring lays out two areas, cards in the first and rankings in the second,
 * and fills them for sources, scripts or both, depending on the server. The builders read the
 * shared data and append to their area, so the order of calls is the order on the page. The
 * server, its scope and the content node come from the section, which has to be set up first.
 */
import { fetchAnswer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { pageView } from '@classic/page/page-view';
import { isOn, settings } from '@classic/shell/settings';
import type { DataTable, TableData } from '@classic/widget/data-table/data-table';
import { formatDate, formatDPU, formatMemory } from '@classic/widget/data-table/formatters';
import { html, type Html } from '@/lib/html';
import { formatNbocs } from './cells';
import { MONITORING, pathOf, type SummaryData } from './protocol';
import type SectionSourceMonitoring from './section';
import { indexes, runsScripts } from './sub-sections';
import {
  MonitoringConsumption,
  MonitoringQueries,
  MonitoringSlowest,
  MonitoringTimeLength,
} from './top-tables';

/**
 * One ranking to draw: keytable becomes both the table's id and part of its element's id, so it
 * must be unique on the page, while type picks the table class.
 */
interface TopTen {
  keytable: string;
  type: string;
  label: Html;
  data?: TableData;
  parent: HTMLElement;
}

/**
 * A type that isn't listed here falls back to MonitoringSlowest in createTopTen.
 */
const TABLES: Partial<
  Record<string, new (key: string, summary: MonitoringSummary, data?: TableData) => DataTable>
> = {
  consumption: MonitoringConsumption,
  length: MonitoringTimeLength,
  queries: MonitoringQueries,
};

/**
 * Wraps a bare number in the shape of a cell, so that figures in cards read like those in tables.
 */
const count = (value?: number) => formatNbocs({ value });

/** A card at the end of an area. */
const addCard = (area: HTMLElement, title: Html, id?: string) =>
  area.appendChild(
    createNode(
      html`<section class="summary_section classic-card" ${id && html`id="${id}"`}>
        <header><h2>${title}</h2></header>
      </section>`,
    ),
  );

/**
 * Appends, so the card keeps its heading and the periods added before.
 */
const addPeriod = (card: HTMLElement, period: Html, lines: Html[] = []) =>
  showFragment(
    card,
    html`<h3>${period}</h3>
      ${lines}`,
    'append',
  );

/** A server's last day at a glance: its figures, what fails, and what costs most. */
export class MonitoringSummary {
  readonly section: SectionSourceMonitoring;
  /**
   * Empty until the answer comes. Its parts are optional, so the builders fall back to empty
   * objects and lists.
   */
  data: SummaryData = {};

  constructor({ section }: { section: SectionSourceMonitoring }) {
    this.section = section;
  }

  getData(): Promise<void> {
    const { section } = this;
    // The page's key doubles as the action asked of the server.
    const action = section.sub_section;
    const query = stringifyRequest({
      ...MONITORING,
      action,
      current_path: pathOf(action),
      ...section.getScope(),
    });
    // The title is set before the request, so the server's name shows while the figures load.
    section.setHeaderTitle(htmlLabel('summary_view', section.getCurrentServer()?.name ?? ''));
    return loadInto(section.content, async ({ signal }) => {
      const { YUIParam } = await fetchAnswer<{ data?: SummaryData }>(`ajax.php?${query}`, '', { signal });
      this.data = YUIParam.data ?? {};
      this.updateSummaryMontoring();
    });
  }

  updateSummaryMontoring(): void {
    const { content } = this.section;
    const server = this.section.getCurrentServer();
    showFragment(
      content,
      html`<div class="main_summary classic-cards"></div>
        <div class="top10_summary classic-cards"></div>`,
    );
    // Found by position, so the order of the two blocks in the markup above matters.
    const [main, top] = content.querySelectorAll<HTMLElement>(':scope > div');
    // The two tests overlap. A cloud server passes both and gets the sources first, then the
    // scripts; a script server gets the scripts alone; a server with its own index gets the
    // sources, and the scripts too if its id is -1.
    if (indexes(server)) this.createSourcesSummary(main!, top!);
    if (runsScripts(server)) this.createScriptsSummary(main!, top!);
  }

  createSourcesSummary(main: HTMLElement, top: HTMLElement): void {
    this.createGlobalSourceSummary(main);
    this.createErrorsView(main);
    this.createTopTenView(top);
  }

  createGlobalSourceSummary(area: HTMLElement): void {
    const stats = this.data.index?.GlobalStats ?? {};
    // A list, so that it can be spread: where costs are hidden it is empty, and the day has three
    // lines instead of four.
    const cost = (value?: number) =>
      this.showsCosts() ? [htmlLabel('summary_consumptionDPU', formatDPU({ value }))] : [];
    const card = addCard(area, htmlLabel('global_stats'), 'dayStatsIndex');
    const add = (period: Html, lines: Html[]) =>
      addPeriod(
        card,
        period,
        lines.map((line) => this.subSectionData(line)),
      );
    add(this.day(), [
      htmlLabel('summary_nb_sources', count(stats.nbSources)),
      htmlLabel('summary_indexation_nb_docs', count(stats.nbDocsDay)),
      htmlLabel('summary_nb_errors', count(stats.nbErrors)),
      ...cost(stats.consumptionDPU),
    ]);
    const month = this.billedMonth();
    // A billed month exists for cloud servers alone, and those show costs, so this period has its
    // line.
    if (month) add(month, cost(stats.consumptionDPUMonth));
    add(htmlLabel('history'), [
      htmlLabel('summary_indexation_nb_docs', count(stats.nbDocs)),
      htmlLabel('summary_memory', formatMemory({ value: stats.memory })),
    ]);
  }

  createErrorsView(area: HTMLElement): void {
    const failing = this.data.index?.sourcesError ?? [];
    // The card is left out altogether when no source fails, and for cloud servers even if some do.
    if (this.isSaas() || failing.length === 0) return;
    const card = addCard(area, htmlLabel('sources_error'), 'sourcesError');
    const help = pageView.getHelpNode(T('help_sources_error'));
    // The first element of the card is its header, so the help sits beside the title.
    card.firstElementChild!.append(help);
    const line = ({ name, message }: (typeof failing)[number]) =>
      html`<li title="${message}">
        <i class="monit_bulleERROR icon-error" aria-hidden="true"></i><b>${name}</b><small>${message}</small>
      </li>`;
    showFragment(
      card,
      html`<ul>
        ${failing.map(line)}
      </ul>`,
      'append',
    );
  }

  createTopTenView(area: HTMLElement): void {
    const { consumption, consumptionMonth } = this.data.index ?? {};
    const parent = addCard(area, htmlLabel('summary_top_10'));
    // The same test picks the column in MonitoringConsumption, so label and figures agree.
    const label = this.showsCosts() ? htmlLabel('summary_top_10_DPU') : htmlLabel('summary_nb_docs2');
    // Shared by the day and the month, which differ in their data and in keytable.
    const table = { type: 'consumption', label, parent };
    addPeriod(parent, this.day());
    this.createTopTen({ ...table, keytable: 'top10Memory', data: consumption });
    const month = this.billedMonth();
    if (!month) return;
    addPeriod(parent, month);
    this.createTopTen({ ...table, keytable: 'top10MemoryFromBill', data: consumptionMonth });
  }

  createScriptsSummary(main: HTMLElement, top: HTMLElement): void {
    const [day, bill] = [this.data.script?.dayStats ?? {}, this.data.script?.billStats ?? {}];
    const isSaas = this.isSaas();
    const queries = (number?: number) => this.subSectionData(htmlLabel('summary_nb_queries', count(number)));
    const card = addCard(
      main,
      isSaas ? htmlLabel('global_stats_script_saas') : htmlLabel('global_stats_script'),
      'dayStatsScript',
    );
    addPeriod(card, this.day(), [
      this.subSectionData(htmlLabel('summary_nb_sources', count(day.nb_sources))),
      queries(day.nb_queries),
      this.subSectionData(htmlLabel('summary_nb_errors', count(day.nb_errors))),
    ]);
    const parent = addCard(
      top,
      isSaas ? htmlLabel('summary_top_10_script_saas') : htmlLabel('summary_top_10_script'),
    );
    const table = { type: 'queries', label: htmlLabel('summary_top_queries'), parent };
    addPeriod(parent, this.day());
    this.createTopTen({ ...table, keytable: 'top10Queries', data: day.top_queries });
    // The month needs a cloud server and a billing date; otherwise both cards end with the day.
    if (!isSaas || !bill.dateMonthStat) return;
    const month = htmlLabel('month_stats', bill.dateMonthStat);
    // The first card is filled further after the ranking has begun; each period goes to the end of
    // its own card, so the layout doesn't suffer.
    addPeriod(card, month, [queries(bill.nb_queries)]);
    addPeriod(parent, month);
    this.createTopTen({ ...table, keytable: 'top10QueriesFromBill', data: bill.top_queries });
  }

  subSectionData(text: Html): Html {
    return html`<p class="paragraph">${text}</p>`;
  }

  createTopTen({ keytable, type, label, data, parent }: TopTen): void {
    const block = createNode(
      html`<div class="summary_table">
        ${label}
        <div id="datatable_${keytable}"></div>
      </div>`,
    );
    parent.append(block);
    // All classes are called alike, but MonitoringConsumption alone reads the data here, to choose
    // its columns; the others ignore the extra arguments.
    const table = new (TABLES[type] ?? MonitoringSlowest)(keytable, this, data);
    table.render(block.querySelector<HTMLElement>(':scope > div')!);
    // Without rows the table stays as it was first rendered.
    if (data?.raws?.length) table.addData(data);
  }

  /** The cloud service always names them. */
  showsCosts(): boolean {
    return this.isSaas() || isOn(settings.showDPU);
  }

  private isSaas(): boolean {
    return Boolean(this.section.getCurrentServer()?.saas);
  }

  private day(): Html {
    // The date comes from the index part of the answer, for the script cards too; without one the
    // label gets an empty text.
    return htmlLabel('day_stats', this.data.index?.date ?? '');
  }

  /** Only the cloud service bills by the month. */
  private billedMonth(): Html | undefined {
    // Undefined means that there is no monthly period, and callers skip everything that belongs to
    // it.
    const month = this.data.index?.GlobalStats?.dateMonthStat;
    return this.isSaas() && month ? htmlLabel('month_stats', formatDate(month, true)) : undefined;
  }
}
