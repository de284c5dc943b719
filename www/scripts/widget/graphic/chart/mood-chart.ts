import { T } from '@classic/shell/labels';
import type { KitJson, Mood, MoodData } from '@classic/widget/graphic/data';
import { Chart } from './chart';
import { readKitJson } from './kit-data';

const COLORS: [Mood, string][] = [
  ['positive', '1c6e42'],
  ['neutral', '9aa7ac'],
  ['negative', 'b3271e'],
];

/** How the opinions on each value of a criterion are divided. */
export class MoodChart extends Chart<MoodData> {
  render(): void {
    const data = this.getData();
    if (!data) return this.drawEmptyGraph();
    // The three opinions are parts of one whole, whatever the caller says.
    this.ms = true;
    this.drawChart(this.getId(), readKitJson(this.convertDataToChartData(data)));
  }

  convertDataToChartData({ caption, values = [] }: Partial<MoodData>): KitJson {
    return {
      chart: { caption },
      categories: [{ category: values.map(({ label }) => ({ label })) }],
      dataset: COLORS.map(([mood, color]) => ({
        seriesname: T(`graphic_mood_${mood}`),
        color,
        data: values.map((value) => ({ value: value[mood], link: value.links?.[mood] })),
      })),
    };
  }
}
