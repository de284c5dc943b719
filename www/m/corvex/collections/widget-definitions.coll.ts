import App from '@/app';
import WidgetDefinition from '@/corvex/models/widget/widget-definition.model';
import { Collection } from '@/lib/mvc';

/** A part of the catalogue, as the widget store reads it. */
export default class WidgetDefinitions extends Collection<WidgetDefinition> {
  static model = WidgetDefinition;
}

App.setCollections({ WidgetDefinitions });
