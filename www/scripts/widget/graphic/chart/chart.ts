import type { Flag } from '@classic/shell/settings';
import { AbstractGraphic, type GraphicConfig } from '../abstract-graphic';
import type { KitJson } from '../data';

export interface ChartConfig<Data = string> extends GraphicConfig<Data> {
  caption?: string;
  graphType?: string;
  /** Several series. */
  ms?: Flag;
  smoothen?: Flag;
  /** Wins over `data`, which is the kit's XML. */
  jsonData?: KitJson;
}

export class Chart extends AbstractGraphic {
  constructor(cfg: ChartConfig<unknown>) {
    super(cfg, 'fusionchart');
    this.loadGraph();
  }
}
