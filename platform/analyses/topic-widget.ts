/* An analysis as a chart on a topic of the portal. */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { asText } from '../core/form';
import type { Analysis } from '../data/analyses';
import type { Widget } from '../data/widgets';
import { isDate } from './criteria';
import { placesOf } from './figures';
import { linkTo } from './links';
import { startOf } from './periods';
import { lookUpAnalysis } from './runs';
import { axisId, axisOf, Study, type Axis } from './study';

const MOST_VALUES = 8;

/** The kinds of chart that a topic can show, by those that an analysis offers. */
const KINDS: Partial<Record<string, string>> = {
  HBar: 'HBar',
  Bar: 'Bar',
  Line: 'Line',
  Area2D: 'Line',
  Pie: 'Doughnut2D',
  Doughnut2D: 'Doughnut2D',
  Gis: 'Gis',
};

/** A new widget, as the chart of that kind, or else in the form that suits its criterion. */
export function analysisWidget({ id }: Analysis, axis: Axis, kind = '') {
  const isTimeGraph = isDate(axis.name);
  const graphType = KINDS[kind] ?? (isTimeGraph ? 'Line' : axis.name === 'gis' ? 'Gis' : 'HBar');
  return {
    identifier: 'nlyz.analysis',
    type: Consts.WIDGET_TYPE_GRAPH,
    settings: { nlyzId: id, criterion: axisId(axis), graphType, isTimeGraph, timeUnit: axis.unit },
  } satisfies Partial<Widget>;
}

/** What such a widget shows; nothing for any other. It is empty once its analysis is deleted. */
export function analysisContent({ identifier, name, settings }: Widget, call: Call): object | undefined {
  if (identifier !== 'nlyz.analysis') return undefined;
  const analysis = lookUpAnalysis(call, asText(settings.nlyzId));
  const isMap = settings.graphType === 'Gis';
  if (!analysis) return { data: isMap ? [] : { categories: [], series: [] } };
  const study = Study.of(analysis, call);
  if (isMap) {
    const data = placesOf(study).map(({ value, lat, lng }) => ({
      x: lng,
      y: lat,
      label: value.label,
      volume: value.documents.length,
      target: `/mod.php?${linkTo(analysis, value)}`,
    }));
    return { data };
  }
  const axis = axisOf(asText(settings.criterion));
  const values = isDate(axis.name) ? study.values(axis) : study.values(axis).slice(0, MOST_VALUES);
  const categories = values.map(({ id, label }) => (isDate(axis.name) ? startOf(id) : label));
  const data = values.map(({ documents }) => documents.length);
  const percent = data.map((count) => Math.round((1000 * count) / study.documents.length) / 10);
  const links = values.map((value, index) => [categories[index], linkTo(analysis, value)]);
  return {
    data: { categories, series: [{ name, index: 0, data, percent }] },
    clickLinks: { 0: Object.fromEntries(links) },
  };
}
