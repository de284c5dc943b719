/*
 * Colours the countries of a world map by their turnover and supplies the tooltip and the table
 * that tell the figures in words. The parent class draws the map: it asks for the centre, the name
 * of the kept look, the chart options and the table through the protected methods. Those read the
 * statistics that initialize has set, so it has to run before the template is drawn. Countries are
 * matched with the shapes by their two letters.
 */
import type { EChartsCoreOption } from '@/corvex/components/charts/chart-kit';
import { chartTable } from '@/corvex/components/charts/chart-table';
import { formatCurrencyTruncation } from '@/lib/helpers/helpers-templates';
import { html, type Html } from '@/lib/html';
import { currentLanguage, t } from '@/lib/i18n';
import { $, type Id } from '@/lib/mvc';
import { formatNumber } from '@/lib/numbers';
import MapLayoutView from './map-layout.view';

type ByCountry = Partial<Record<string, number>>;

/** Figures by the two letters of a country. */
export interface CountryStatistics {
  /** The turnover. */
  sales: ByCountry;
  employeesTotal: ByCountry;
  /** Of subsidiaries. */
  number: ByCountry;
}

interface CountriesMapOptions {
  data?: CountryStatistics;
  widgetId?: Id;
  [option: string]: unknown;
}

/** From the lowest turnover to the highest. */
const SCALE = ['#dee8f5', '#c9daef', '#b4cce9', '#9fbfe2', '#89b1dc', '#70a4d6', '#5597cf', '#338ac9'];
const WITHOUT = '#F3F2F1';
/** The palest colours are hardly told from the page without it. */
const BORDER = '#c3cbce';
/**
 * Longitude first, then latitude; the parent class projects it before the kit gets it.
 */
const CENTER = [5, 40];

/**
 * Scales a turnover to an index from 0 to 7: with a highest turnover of 1000, 214 gives 1.498 and
 * so the second colour. A turnover of 0 or none takes WITHOUT, which also covers empty figures,
 * where Math.max yields -Infinity.
 */
export function countryColor(sales: ByCountry, country: string): string {
  const turnover = sales[country];
  const most = Math.max(...Object.values(sales).map(Number));
  return turnover ? SCALE[Math.round((turnover * (SCALE.length - 1)) / most)]! : WITHOUT;
}

/** The countries in which a company earns money, the more the stronger. */
export default class CountriesMapView extends MapLayoutView<CountriesMapOptions> {
  declare private statistics: CountryStatistics;

  initialize() {
    this.statistics = this.options.data ?? { sales: {}, employeesTotal: {}, number: {} };
  }

  protected getCenter(): number[] {
    return CENTER;
  }

  protected lookName(): string | undefined {
    // Without a widget there is no name, and the parent then neither reads nor notes a look.
    const { widgetId } = this.options;
    return widgetId ? `map ${widgetId}` : undefined;
  }

  protected getMapOptions(): EChartsCoreOption {
    const { data: _data, widgetId: _id, ...options } = this.options;
    const { sales } = this.statistics;
    const settings = {
      geo: {
        itemStyle: { areaColor: WITHOUT, borderColor: BORDER },
        emphasis: { label: { show: false }, itemStyle: { areaColor: 'inherit', opacity: 0.7 } },
        regions: Object.keys(sales).map((name) => ({
          name,
          itemStyle: { areaColor: countryColor(sales, name) },
        })),
        tooltip: { show: true, formatter: ({ name }: { name: string }) => this.describe(name).text },
      },
      tooltip: { confine: true },
    };
    // The settings come last, so they win over options of the same name; the empty target keeps
    // the view's own options from being changed by the deep merge.
    return $.extend(true, {}, options, settings) as EChartsCoreOption;
  }

  protected drawFigures(): Html {
    const { sales, employeesTotal, number } = this.statistics;
    // The table leaves out countries with a turnover of 0, just as the map leaves them uncoloured.
    const countries = Object.keys(sales).filter((country) => sales[country]);
    const column = (label: string, values: ByCountry, index: number) => ({
      name: t(`main:map.${label}`),
      index,
      data: countries.map((country) => values[country] ?? null),
    });
    return chartTable({
      title: t('main:map.turnover'),
      categories: countries.map((country) => this.nameOf(country)),
      series: [
        column('turnover', sales, 0),
        column('subsidiaries', number, 1),
        column('employees', employeesTotal, 2),
      ],
      write: formatCurrencyTruncation,
      hasDocuments: () => false,
    });
  }

  private describe(country: string): Html {
    const { sales, employeesTotal, number } = this.statistics;
    const turnover = sales[country];
    // A shape without a number has an empty code. It leaves here unless the figures name it,
    // before nameOf, where Intl.DisplayNames throws on a malformed code.
    if (!turnover) return html``;
    // Numbers are written in the reader's language; the turnover arrives as finished text and is
    // left as it is.
    const line = (label: string, value: string | number | undefined) =>
      value &&
      html`<br />${t(`main:map.${label}`)} :
        ${typeof value === 'number' ? formatNumber(value, currentLanguage()) : value}`;
    return html`<b>${this.nameOf(country)}</b> ${line('subsidiaries', number[country])}
      ${line('turnover', `${formatCurrencyTruncation(turnover)}$`)}
      ${line('employees', employeesTotal[country])}`;
  }

  private nameOf(country: string): string {
    return new Intl.DisplayNames(currentLanguage(), { type: 'region' }).of(country) ?? country;
  }
}
