/*
 * Describes the settings of a newsletter skin as data and turns each one into a form field.
 * SKIN_GROUPS fixes the groups and their order. For a group and one of its properties, skinKey
 * gives the name under which the value is kept and skinField the schema of its editor. Nothing is
 * stored here: the value that a skin already has comes in as an argument of skinField.
 */
import { t } from '@/lib/i18n';
import '@/ui/form/editors/color-picker.editor';
import type { FieldSchema } from '@/ui/form/schema';

export const SKIN_CATEGORIES = ['header', 'summary', 'content', 'footer'] as const;

type Property = 'background' | 'color' | 'font' | 'size' | 'style' | 'align' | 'width';

/**
 * One block of the form. The type of its part makes the compiler refuse a part that doesn't begin
 * with one of SKIN_CATEGORIES.
 */
export interface SkinGroup {
  /** The keys of its values are "skin_", this, and a property. */
  part: `${(typeof SKIN_CATEGORIES)[number]}${string}`;
  /**
   * A translation key. Groups that only set a background have none.
   */
  heading?: string;
  properties: readonly Property[];
}

/**
 * The shorter set is for groups whose style and alignment can't be chosen, such as
 * summary_sections.
 */
const LETTERS = ['font', 'size', 'color'] as const;
const TEXT = [...LETTERS, 'style', 'align'] as const;

const ground = (part: SkinGroup['part']): SkinGroup => ({ part, properties: ['background'] });
const borders = (category: 'header' | 'footer') =>
  ['top', 'bottom'].map((side): SkinGroup => ({
    part: `${category}_border_${side}`,
    heading: `korvane:newsletter-wizard.skin-header-border-${side}-title-label`,
    properties: ['style', 'width', 'color'],
  }));
const lettering = (
  part: SkinGroup['part'],
  name: string,
  properties: readonly Property[] = TEXT,
): SkinGroup => ({
  part,
  heading: `korvane:newsletter-wizard.skin-item-newsletter-${name}-label`,
  properties,
});

/** What a skin sets, in the order of its form. */
export const SKIN_GROUPS: readonly SkinGroup[] = [
  ground('header'),
  ...borders('header'),
  lettering('header_newsletter_title', 'title'),
  lettering('header_sending_date', 'sending-date'),
  ground('summary'),
  lettering('summary_title', 'summary-title'),
  lettering('summary_sections', 'sections-title', LETTERS),
  lettering('summary_articles', 'articles-title', LETTERS),
  ground('content'),
  lettering('content_section_title', 'section-title', ['background', ...TEXT]),
  lettering('content_articles_title', 'articles-title', ['background', ...TEXT]),
  lettering('content_article_content', 'article-content'),
  ground('footer'),
  ...borders('footer'),
  lettering('footer_title', 'footer-title'),
];

/**
 * The part header_border_top and the property width give "skin_header_border_top_width". Renaming
 * a part therefore changes the keys under which its values are looked up.
 */
export const skinKey = ({ part }: SkinGroup, property: Property): string => `skin_${part}_${property}`;

/** Those that every mail program has. */
const FONTS = [
  'Arial',
  'Helvetica',
  'Verdana',
  'Tahoma',
  'Trebuchet MS',
  'Georgia',
  'Times New Roman',
  'Courier New',
];
const pixels = (sizes: number[]) => sizes.map((size) => `${size}px`);
/**
 * Spaces can't stay in a translation key, so "italic bold" is looked up as
 * "skin-value-italic-bold". The value itself keeps its space.
 */
const named = (values: string[]) =>
  values.map((value) => ({
    value,
    label: t(`korvane:newsletter-wizard.skin-value-${value.replace(' ', '-')}`),
  }));

/** The field of one property. A stored value that isn't among the usual ones is offered too. */
export function skinField({ part }: SkinGroup, property: Property, stored?: string | null): FieldSchema {
  const title = `korvane:newsletter-wizard.skin-property-${property}`;
  const select = (
    choices: (string | { value: string; label: string })[],
    defaultValue: string,
  ): FieldSchema => {
    // A stored size of 15px isn't in the list, so it is put before 10px and can still be selected.
    // Null, undefined and an empty text add no option.
    const isKnown = choices.some((choice) => (typeof choice === 'string' ? choice : choice.value) === stored);
    return {
      type: 'Select',
      title,
      defaultValue,
      options: stored && !isKnown ? [stored, ...choices] : choices,
    };
  };
  // There is no default case: a new Property needs a case of its own here.
  switch (property) {
    case 'background':
      return { type: 'ColorPicker', title, defaultValue: 'none', clearButton: true };
    case 'color':
      return { type: 'ColorPicker', title, defaultValue: '1c2733' };
    case 'font':
      return select(FONTS, 'Arial');
    case 'size':
      return select(pixels([10, 11, 12, 13, 14, 16, 18, 20, 22, 24, 26, 30, 36]), '14px');
    case 'width':
      return select(pixels([1, 2, 3, 4, 6, 8]), '1px');
    case 'align':
      return select(named(['left', 'center', 'right', 'justify']), 'left');
    case 'style':
      // The part's name decides what "style" means: header_border_top gets line styles,
      // header_newsletter_title gets font styles. A new border must have "_border_" in its part,
      // or it is offered bold and italic.
      return part.includes('_border_')
        ? select(named(['none', 'solid', 'dashed', 'dotted', 'double']), 'none')
        : select(named(['normal', 'bold', 'italic', 'italic bold']), 'normal');
  }
}
