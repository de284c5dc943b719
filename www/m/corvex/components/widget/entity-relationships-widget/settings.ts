import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import { hasModule } from '@/lib/modules';
import type { Schema } from '@/ui/form/form.view';
import { ENTITY_GRAPH } from './graph/graph.view';
import type { DisplayMode } from './relationships';

const text = (name: string) => `korvane:widget.entityRelationshipsWidget.${name}`;
const DEPTHS = [1, 2, 3, 4, 5];

/** The forms in which this application can show relations. */
export const displayModes = (): DisplayMode[] =>
  hasModule(ENTITY_GRAPH) ? ['graph', 'orgchart', 'list'] : ['list'];

/** What can be said about the surroundings of an entity, in the configuration and by the reader. */
export const displayFields = (): Schema => ({
  ...(displayModes().length > 1 && {
    displayMode: {
      type: 'ButtonSelect',
      title: text('displayMode'),
      options: Object.fromEntries(displayModes().map((mode) => [mode, t(text(`modes.${mode}`))])),
      defaultValue: displayModes()[0],
    },
  }),
  depth: {
    type: 'Select',
    title: text('depth'),
    options: DEPTHS.map((value) => ({ value, label: String(value) })),
    defaultValue: 2,
  },
  entityTypes: {
    type: 'Checkboxes',
    title: text('entityTypes'),
    options: Object.fromEntries(
      Consts.ENTITY_TYPES.map((type) => [type, t(`main:entity.entity-types.${type}`)]),
    ),
    defaultValue: Consts.ENTITY_TYPES,
  },
});
