import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import type { Id } from '@/lib/mvc';

/** The variant of each part of a newsletter ("header-1"), and the links at its end. */
export interface Layout {
  header: string;
  body: string;
  summary: string;
  footer: string;
  displayBackToWebsite: boolean;
  displayContact: boolean;
  displayUnsubscribeLink: boolean;
}

export type StyleValue = string | boolean | null;

/** By section of the editor, then by field. */
export type StyleValues = Record<string, Record<string, StyleValue>>;

export interface Permissions {
  edit?: boolean;
  delete?: boolean;
}

/** A template as the editor keeps it. One without an id is new. */
export interface NewsletterModel {
  id?: Id;
  name: string;
  isOwner?: boolean;
  ownerId?: Id;
  /** How many newsletters use it. */
  usageCount?: number;
  /** The place of its pair among the configured fonts, as a text; the number 0 without one. */
  font: Id;
  /** 0 without one. */
  skin: Id;
  layout?: Layout;
  /** The standard template that it descends from. */
  createdFrom?: string;
  version?: string;
  /** What it shows otherwise than its skin would. */
  inlineChanges: StyleValues;
  permissions?: Permissions;
  /** Only once it was asked for. */
  sourceCode?: string;
}

/** What the server takes to show, send or keep a template. */
export interface TemplateBody extends Partial<
  Pick<
    NewsletterModel,
    'id' | 'name' | 'skin' | 'font' | 'layout' | 'inlineChanges' | 'sourceCode' | 'version'
  >
> {
  created_from?: string;
}

export interface SkinRecord {
  id: Id;
  name: string;
  /** "skin_<section>_<field>"; colours are six digits without a sign. */
  configuration?: Record<string, string | null>;
  affectedNewsletters?: number;
  permissions?: Permissions;
}

export const standardLayout = (): Layout => ({
  header: 'header-1',
  body: 'body-1',
  summary: 'summary-1',
  footer: 'footer-1',
  displayBackToWebsite: true,
  displayContact: true,
  displayUnsubscribeLink: true,
});

export function copyLayout(layout: Layout): Layout {
  const { header, body, summary, footer, displayBackToWebsite, displayContact, displayUnsubscribeLink } =
    layout;
  return { header, body, summary, footer, displayBackToWebsite, displayContact, displayUnsubscribeLink };
}

export const copyStyles = (styles: StyleValues = {}): StyleValues =>
  Object.fromEntries(Object.entries(styles).map(([section, values]) => [section, { ...values }]));

export const copyModel = (model: NewsletterModel): NewsletterModel => ({
  ...model,
  layout: model.layout && copyLayout(model.layout),
  inlineChanges: copyStyles(model.inlineChanges),
});

/** The template of new newsletters, and of those whose own was deleted. */
export const defaultTemplateId = (): Id =>
  getQivConfigValue('diff', 'newsletter_presentation_default', 'template_source') ||
  'briefloom.qiv-simple.tpl';

/** Templates of another format than the platform's know neither layouts nor fonts. */
export const isCurrentVersion = (version?: string): boolean =>
  version === (getQivConfigValue('diff', 'templateVersion') ?? version);

declare module '@/lib/server-config' {
  interface ServerConfig {
    'diff.newsletter_presentation_default.template_source': Id;
    'diff.templateVersion': string;
  }
}
