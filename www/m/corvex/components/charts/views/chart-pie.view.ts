import ChartDonut from './chart-donut.view';

/** The shares of a whole. @public */
export default class ChartPie extends ChartDonut {
  protected getHole(): number {
    return 0;
  }
}
