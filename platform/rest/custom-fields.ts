/*
 * Serves the definitions of custom fields and the values that entities have for them. Definitions
 * are rows of their own, each for one type of entities; values lie on the entity, by field id.
 * Answers for widgets group both by kind with byKind, and saving flattens the groups again.
 * Widgets name their entity only indirectly, through the dashboard that they are on.
 */
import type { Call } from '../core/call';
import { choice, listOf, readId, text } from '../core/fields';
import { isRecord } from '../core/form';
import { forbidden } from '../core/refusal';
import { resource, type Endpoint } from '../core/resource';
import { words } from '../core/words';
import { customFields, FIELD_KINDS, type CustomField, type KnownEntity } from '../data/knowledge';
import { ENTITY_TYPES } from '../data/types';
import { record } from '../domain/documents';
import { typesTree } from '../domain/knowledge';

declare module '../core/resource' {
  interface Resources {
    'custom-fields': CustomField;
  }
}

/**
 * Kinds that aren't listed here have no fixed units, and the check below lets them pass with any
 * unit.
 */
const UNITS: Partial<Record<CustomField['customFieldType'], string[]>> = {
  number: ['integer', 'percent'],
  currency: ['euros', 'dollars'],
};

/** Records of fields, by kind and id. */
const byKind = <T>(fields: CustomField[], value: (field: CustomField) => T | undefined) =>
  Object.fromEntries(
    FIELD_KINDS.map((kind) => [
      kind,
      Object.fromEntries(
        fields
          .filter(({ customFieldType }) => customFieldType === kind)
          .flatMap((field) => {
            const content = value(field);
            // Undefined leaves the field out, while null, 0 or an empty text stays in. A kind
            // without fields still gets an empty record, so the answer has the same shape for each
            // type.
            return content === undefined ? [] : [[field.id, content]];
          }),
      ),
    ]),
  );

const fieldsOf = (type: string, { table }: Call) =>
  table('custom-fields').filter(({ entityType }) => entityType === type);

/**
 * A field counts as used as soon as the entity has its id as a key, whatever the value is.
 */
const countEntities = ({ id }: CustomField, { table }: Call) =>
  table('entities').filter(({ fields }) => id in fields).length;

const definitions = (fields: CustomField[]) => byKind(fields, ({ label, unit }) => ({ label, unit }));

/** What a widget shows of the custom fields of an entity. */
export function fieldContent(entity: KnownEntity, call: Call) {
  const fields = fieldsOf(entity.entityType, call);
  // Until a display has been saved for the entity, the fields with a value that isn't empty or 0
  // are the ones marked for display.
  return {
    data: byKind(fields, ({ id }) => entity.fields[id]),
    metadata: definitions(fields),
    show: entity.fieldDisplay ?? {
      show: byKind(fields, ({ id }) => (entity.fields[id] ? { display: true } : undefined)),
    },
  };
}

/** Keeps what the form of a widget says about the entity whose page holds the widget. */
function saveValues(call: Call, widgetId: string) {
  // The way leads from the widget to its dashboard and from there to the entity that is the
  // dashboard's parent.
  const page = call.table('dashboards').get(call.find('widgets', widgetId).dashboard);
  const entity = call.find('entities', page?.parentId ?? '');
  // These routes write to the entity directly, so the right is asked for here, before the first
  // change.
  if (!call.may('editor')) throw forbidden();
  const { data, show } = call.body;
  if (isRecord(data)) {
    // Undoes the grouping by kind: a number group with 3: 5 and a currency group with 7: 10 become
    // one record with 3: 5 and 7: 10. Groups that aren't records are dropped.
    const values = Object.values(data).filter(isRecord);
    // Replaces all the values, so the form has to send those that stay the same as well. Without
    // "data" the values aren't touched.
    entity.fields = Object.assign({}, ...values) as KnownEntity['fields'];
  }
  if (isRecord(show)) entity.fieldDisplay = show;
  entity.lastModif = Math.floor(Date.now() / 1000);
  record(call, `entities/${entity.id}`, { action: 'figures' });
  // Built after the changes, so the widget gets back what is now stored.
  return fieldContent(entity, call);
}

/** Adds a field to a type of entities, or replaces the one of that name; the answer holds all that it has. */
const define = (isNew: boolean) => (call: Call) => {
  const { type = '' } = call.params;
  // The type from the address comes last and wins over one in the body.
  const values = { ...call.body, entityType: type };
  const known = fieldsOf(type, call).find(({ label }) => label === call.body.label);
  // Replacing a field whose label isn't known for this type creates it. A known one keeps its id
  // when it is changed, and with it the values that entities hold under that id.
  if (isNew || !known) call.create('custom-fields', values);
  else call.change('custom-fields', known, values);
  return {
    '@type': 'hydra:Collection',
    'hydra:member': [{ customType: definitions(fieldsOf(type, call)) }],
  };
};

const fields = resource('custom-fields', {
  type: 'CustomField',
  rows: () => customFields,
  // Counting goes through all the entities for each field, so it is done only when it is asked
  // for.
  show: (field, call) =>
    call.query.flag('entitiesCount') ? { entitiesCount: countEntities(field, call) } : {},
  order: () => 'label',
  sorts: { entitiesCount: countEntities },
  search: ({ label }) => label,
  filters: { entityType: ({ entityType }, types) => types.includes(entityType) },
  write: 'admin',
  accepts: {
    label: text({ required: true }),
    customFieldType: choice(...FIELD_KINDS),
    unit: text(),
    entityType: choice(...ENTITY_TYPES),
  },
  blank: () => ({
    label: '',
    customFieldType: 'customText' as const,
    unit: '',
    entityType: 'Organization' as const,
  }),
  // A false or undefined entry means that there is nothing to complain about. A number in "euros"
  // is refused, while "percent" passes. A label must be unique within its type of entities, and
  // the field itself is left out of the search so that it can be saved again under its own name.
  check: ({ id, label, customFieldType, unit, entityType }, { table }) => ({
    unit:
      (UNITS[customFieldType]?.includes(unit) ?? true)
        ? false
        : words('Choose a unit.', 'Choisissez une unité.'),
    label:
      table('custom-fields').find(
        (other) => other.id !== id && other.entityType === entityType && other.label === label,
      ) && words('There is such a field already.', 'Ce champ existe déjà.'),
  }),
  actions: {
    'GET /types-tree': ({ table }) => typesTree(table('custom-fields').all(), ({ entityType }) => entityType),
    'POST /create': (call) => call.item('custom-fields', call.create('custom-fields')),
    'POST /updateSimpleCustomFieldsMeta': (call) =>
      call.item(
        'custom-fields',
        call.change('custom-fields', call.find('custom-fields', readId(call.body.id))),
      ),
    'POST /delete'(call) {
      // Fields are removed one by one, through the call and not directly in the table.
      for (const id of listOf(readId)(call.body.ids, call.data)) call.removeById('custom-fields', id);
    },
  },
});

/**
 * The generic routes come first and the ones for widgets and types are added. One route for values
 * has the widget's id in its address, the other in the body; both end in saveValues.
 */
const endpoint: Endpoint = {
  ...fields,
  routes: {
    ...fields.routes,
    'PATCH /custom-fields-meta/create/:type': define(true),
    'PATCH /custom-fields-meta/replace/:type': define(false),
    'PATCH /entity/updateCustomFields/:id': (call) => saveValues(call, call.params.id!),
    'PATCH /entity/updateCustomFieldsShow': (call) => saveValues(call, readId(call.body.id)),
  },
};

export default endpoint;
