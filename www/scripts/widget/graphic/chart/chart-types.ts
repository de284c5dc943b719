/* The kit's names of charts, and what each name means for the drawing. */

const OWN_NAMES =
  `Doughnut2D StackedColumn3D StackedColumn2DLineDY StackedArea2D StackedBar2D MSColumn3D Column3D
  MSCombi2D Bar2D MSLine MSBar2D LogMSColumn2D Column2D`.split(/\s+/);

/** With one series, and with several. */
const NAMES = new Map<string, [single: string, several?: string]>(
  Object.entries({
    Pie: ['Pie2D', 'StackedColumn3D'],
    radar: ['Radar'],
    lradar: ['Radar'],
    MScatter: ['Scatter'],
    Bubble: ['Bubble'],
    Scatter: ['Bubble'],
    carto: ['Bubble'],
    Line: ['Line', 'MSLine'],
    Bar: ['Column2D', 'StackedColumn2D'],
    HBar: ['Bar2D', 'MSBar2D'],
    Area2D: ['Area', 'MSArea'],
    MSArea: ['Area', 'MSArea'],
    Column2DLine: ['Column2DLine', 'StackedColumn2DLine'],
  }),
);

export function chartNameOf(graphType: string, isMultiSeries: boolean, isSmooth: boolean): string {
  if (OWN_NAMES.includes(graphType)) return graphType;
  const [single, several = single] = NAMES.get(graphType) ?? ['Column3D', 'StackedColumn3D'];
  const name = isMultiSeries ? several : single;
  return graphType === 'Line' && isSmooth ? name.replace('Line', 'Spline') : name;
}

export interface ChartForm {
  shape: 'pie' | 'doughnut' | 'radar' | 'scatter' | 'bubble' | 'column' | 'bar' | 'line' | 'area';
  isStacked: boolean;
  isSmooth: boolean;
  isLogarithmic: boolean;
}

const SHAPES = ['pie', 'doughnut', 'radar', 'scatter', 'bubble', 'bar', 'area', 'column', 'line'] as const;

/** What the kit drew in three dimensions is flat here. A round chart can't show several series: they are stacked. */
export function formOf(name: string, seriesCount: number): ChartForm {
  const shape = SHAPES.find((word) => name.toLowerCase().includes(word)) ?? 'column';
  const isOverfull = (shape === 'pie' || shape === 'doughnut') && seriesCount > 1;
  return {
    shape: isOverfull ? 'column' : shape,
    isStacked: isOverfull || name.startsWith('Stacked'),
    isSmooth: name.includes('Spline'),
    isLogarithmic: name.startsWith('Log'),
  };
}
