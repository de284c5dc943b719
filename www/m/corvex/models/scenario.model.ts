import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Id } from '@/lib/mvc';

export interface ScenarioAttributes {
  id: Id;
  name: string;
  /** Above 0 while it collects. */
  active?: number;
  /** Those that it asks; without any it asks all. */
  sources?: Id[];
}

/** What the platform collects documents by. */
export default class Scenario extends RelationalModel<ScenarioAttributes> {
  static type = Consts.TYPE_SCENARIO;
  static path = '/scenarios';
}

App.setModels({ Scenario });
