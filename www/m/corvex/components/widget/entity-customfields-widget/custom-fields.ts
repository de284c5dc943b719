import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import { format, newDate } from '@/lib/helpers/helpers-dates';
import { currentLanguage, t } from '@/lib/i18n';
import { formatNumber } from '@/lib/numbers';

export const FIELD_KINDS = ['customText', 'number', 'currency', 'date'] as const;
export type FieldKind = (typeof FIELD_KINDS)[number];

const MAGNITUDES = { Thousand: 1e3, Million: 1e6, Billion: 1e9 } as const;
export type Magnitude = keyof typeof MAGNITUDES;
export const MAGNITUDE_NAMES = Object.keys(MAGNITUDES) as Magnitude[];

export interface FieldValue {
  val: string | number;
  /** Its caption, and its category in a chart. */
  desc?: string;
  multi?: Magnitude;
  /** How a date is written. */
  format?: string;
}

export interface FieldContent {
  /** A free text is one text, or a list of one. */
  data: string | (FieldValue | string)[];
  desc?: string;
}

export interface FieldDefinition {
  label: string;
  unit?: string;
}

export interface FieldDisplay {
  display?: boolean;
  displayMode?: string;
}

/** Something for each field, by its kind and its index. */
export type ByField<T> = Partial<Record<FieldKind, Record<string, T>>>;

export interface CustomFieldsContent {
  data?: ByField<FieldContent>;
  /** The fields that the entity's type has. */
  metadata?: ByField<FieldDefinition>;
  show?: { text?: string; show?: ByField<FieldDisplay> };
}

export interface CustomFieldsAttributes extends WidgetAttributes {
  data?: CustomFieldsContent;
}

export interface ShownField {
  kind: FieldKind;
  label: string;
  unit: string;
  desc?: string;
  displayMode?: string;
  /** Of a free text. */
  text?: string;
  values: FieldValue[];
}

const isBlank = (value: unknown) => (value as { length?: number } | null)?.length === 0;

/** The text of a field that holds one, whichever way it was stored. */
export const freeText = (content?: FieldContent): string =>
  [content?.data ?? []]
    .flat()
    .map((value) => (typeof value === 'string' ? value : value.val))
    .join(' ');

/** The fields that are to be shown and have a value. */
export function shownFields({ data = {}, metadata, show }: CustomFieldsContent): ShownField[] {
  return FIELD_KINDS.flatMap((kind) =>
    Object.entries(data[kind] ?? {}).flatMap(([index, { data: content, desc }]) => {
      const { display, displayMode } = show?.show?.[kind]?.[index] ?? {};
      const values = [content].flat().filter((value) => !isBlank(value));
      if (display !== true || values.length === 0) return [];
      const { label = '', unit } = metadata?.[kind]?.[index] ?? {};
      return {
        kind,
        label,
        unit: unit ? t(`main:entity.customfields.units.${unit}`) : '',
        desc,
        displayMode,
        ...(kind === 'customText'
          ? {
              text: values.map((value) => (typeof value === 'string' ? value : value.val)).join(' '),
              values: [],
            }
          : { values: values as FieldValue[] }),
      };
    }),
  );
}

const isIso = (val: FieldValue['val']) => /^\d{4}-\d\d/.test(String(val));

/** "1/2/2026" is a date of the format "DD/MM/YYYY", too. */
export const parseDate = ({ val, format: pattern }: FieldValue) =>
  newDate(val, undefined, isIso(val) ? undefined : pattern?.replaceAll(/DD|MM/g, ([letter]) => letter!));

export function writeDate(value: FieldValue): string {
  return value.format ? String(format(parseDate(value), value.format)) : String(value.val);
}

const numbersIn = (text: string) => text.match(/\d+/g)?.map(Number).join();

/** Whether a date stands there as its format wants it. "31/02/2026" would be read as a day in March. */
export const isWrittenDate = (value: FieldValue): boolean =>
  parseDate(value).isValid() &&
  (isIso(value.val) || numbersIn(String(value.val)) === numbersIn(writeDate(value)));

/** One of several values. */
export const writeAmong = (kind: FieldKind, value: FieldValue): string =>
  kind === 'date'
    ? writeDate(value)
    : formatNumber(Number.parseFloat(String(value.val)), currentLanguage(), 3);

/** The only value of a field, with all its digits. A plain number of up to four stays together: it may be a year. */
export function writeAlone(kind: FieldKind, value: FieldValue): string {
  if (kind === 'date') return writeDate(value);
  const number = Number(value.val);
  if (Number.isNaN(number)) return String(value.val);
  const useGrouping = kind === 'currency' || Boolean(value.multi) || Math.abs(number) >= 10_000;
  return number.toLocaleString(currentLanguage(), { useGrouping, maximumFractionDigits: 20 });
}

export const magnitude = ({ multi }: FieldValue): string =>
  multi ? t(`main:entity.customfields.multis.${multi}`) : '';

export const amount = ({ val, multi }: FieldValue): number =>
  Number.parseFloat(String(val)) * (multi ? MAGNITUDES[multi] : 1);
