import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Id } from '@/lib/mvc';

export interface WidgetDefinitionAttributes {
  id?: Id;
  name: string;
  /** The module's key, a point and the kind, such as "diff.recent". */
  identifier: string;
  userid?: Id;
  selected: boolean;
}

/** An entry of the widget catalogue: what users can add to a dashboard. */
export default class WidgetDefinition extends RelationalModel<WidgetDefinitionAttributes> {
  static type = Consts.TYPE_WIDGET_DEFINITION;
  static path = '/widgets';

  defaults() {
    return { ...super.defaults(), selected: false };
  }
}

App.setModels({ WidgetDefinition });
