/*
 * Describes the tools of the template editor as data: a section of the newsletter has a label and
 * a list of fields, and a field has a name, a type of control and, for some types, options.
 * `createMenuSections` builds all of it from the small helpers above it. Labels are translated
 * during that call, so a result keeps the language it was made in.
 */
import { t } from '@/lib/i18n';

/** One tool of the template editor. */
export interface FieldSchema {
  name: string;
  type: 'checkbox' | 'selectIcon' | 'imageUploader' | 'colorPicker' | 'select' | 'button';
  iconName?: string;
  options?: { value: string; iconName?: string; label?: string }[];
  label?: string;
  displayValueAsLabel?: boolean;
}

export interface MenuSection {
  label: string;
  fields: FieldSchema[];
}

/** What mail programs can be trusted to have. */
const FONTS = ['Arial', 'Courier New', 'Georgia', 'Helvetica', 'Tahoma', 'Times New Roman', 'Verdana'];
const SIZES = [10, 11, 12, 13, 14, 16, 18, 20, 22, 26, 32].map((size) => `${size}px`);

const toolLabel = (name: string) => t(`korvane:newsletter-wizard.models-manager.tools.${name}`);

/**
 * The schema is spread last, so a label given there would win over the translated one.
 */
const tool = (name: string, schema: Omit<FieldSchema, 'name'>): FieldSchema => ({
  name,
  label: toolLabel(name),
  ...schema,
});

/**
 * `as const` keeps `type` the literal 'select', which `FieldSchema` requires; a plain string
 * wouldn't fit.
 */
const listOf = (values: string[]) =>
  ({ type: 'select', displayValueAsLabel: true, options: values.map((value) => ({ value })) }) as const;

/** The sections that can be styled, from the top of a newsletter to its end. */
export function createMenuSections(): Record<string, MenuSection> {
  const ground = tool('backgroundColor', { type: 'colorPicker', iconName: 'bucket-droplet' });
  const logo = tool('image', { type: 'imageUploader', iconName: 'photo' });
  // Sections share these objects, so a change to one tool would show in every section that lists
  // it.
  const text = [
    tool('fontSelector', { ...listOf(FONTS), iconName: 'typography' }),
    tool('fontSize', { ...listOf(SIZES), iconName: 'text-size' }),
    tool('bold', { type: 'checkbox', iconName: 'bold' }),
    tool('italic', { type: 'checkbox', iconName: 'italic' }),
    tool('textColor', { type: 'colorPicker', iconName: 'text-color' }),
    tool('textAlign', {
      type: 'selectIcon',
      options: [
        { value: 'left', iconName: 'align-left', label: toolLabel('left') },
        { value: 'center', iconName: 'align-center', label: toolLabel('center') },
        { value: 'right', iconName: 'align-right', label: toolLabel('right') },
      ],
    }),
  ];
  const fieldsOf = {
    background: [ground],
    header: [ground, logo],
    title: text,
    headerSubtitle: text,
    summary: [ground],
    summaryTitle: text,
    summaryContent: text,
    body: [ground],
    section: [...text, ground],
    articleTitle: [...text, ground],
    articleContent: text,
    footer: [ground, logo],
    footerTitle: text,
    footerSubtitle: text,
  };
  // The key of a section is also the end of its translation key, so a section added above needs a
  // text under the same name. The order of the entries above is the order of the menu.
  return Object.fromEntries(
    Object.entries(fieldsOf).map(([key, fields]) => [
      key,
      { label: t(`korvane:newsletter-wizard.models-manager.sections.${key}`), fields },
    ]),
  );
}
