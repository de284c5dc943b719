/*
 * Describes the fields for mode, depth and entity types, shared by the widget's configuration and
 * the reader's filters. They are built by a function, so the labels are translated at each call
 * and not on import.
 */
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import type { Schema } from '@/ui/form/form.view';
import type { DisplayMode } from './relationships';

const text = (name: string) => `korvane:widget.entityRelationshipsWidget.${name}`;
/**
 * Ends at the depth to which the widget requests the graph; a higher choice would need a larger
 * request there.
 */
const DEPTHS = [1, 2, 3, 4, 5];

/**
 * This is also the order of the buttons.
 */
const DISPLAY_MODES: readonly DisplayMode[] = ['graph', 'orgchart', 'list'];

/** What can be said about the surroundings of an entity, in the configuration and by the reader. */
export const displayFields = (): Schema => ({
  displayMode: {
    type: 'ButtonSelect',
    title: text('displayMode'),
    options: Object.fromEntries(DISPLAY_MODES.map((mode) => [mode, t(text(`modes.${mode}`))])),
    defaultValue: 'graph',
  },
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
