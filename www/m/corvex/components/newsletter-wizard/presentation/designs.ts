import type NewsletterSkin from '@/corvex/models/newsletter-skin.model';
import type NewsletterTemplate from '@/corvex/models/newsletter-template.model';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Collection, DeepModel, Id, MnObject } from '@/lib/mvc';
import { getOneFieldFromContext, getContextFieldDef, type FormContext } from '@/ui/form/context';

/* What the lists and the editors of templates and skins share. */

export const TEMPLATE = 'presentation.template_source';
export const SKIN = 'presentation.skin_source';

const FIRST_TEMPLATE = 'briefloom.qiv-simple.tpl';
const FIRST_SKIN = 'default qiv-simple';
const SHORTEST_NAME = 3;

export type Design = NewsletterTemplate | NewsletterSkin;

export interface DesignOptions {
  /** The working copy. */
  newsletter: DeepModel;
  /** Between the presentation step, its lists and its editors. */
  eventBus: MnObject;
  templates: Collection<NewsletterTemplate>;
  skins: Collection<NewsletterSkin>;
}

export const nameOf = ({ attributes }: Design): string => attributes.name ?? '';

export const originOf = (design: { get(name: 'isStandard'): boolean }) =>
  design.get('isStandard') ? 'standard' : 'custom';

/** Only one list of designs shows at a time. */
export const choiceButton = (design: Design, label = nameOf(design)): Html =>
  html`<label class="design-list__option">
    <input type="radio" name="newsletter-design" aria-label="${nameOf(design)}" />${label}
  </label>`;

export const chosenTemplate = ({ newsletter, templates }: DesignOptions): NewsletterTemplate | undefined =>
  templates.get(newsletter.get(TEMPLATE) as Id);

export const defaultTemplate = (context?: FormContext): unknown =>
  getOneFieldFromContext(TEMPLATE, context)?.data || FIRST_TEMPLATE;

export function defaultSkin(context?: FormContext): unknown {
  const field = getContextFieldDef(SKIN, context);
  if (!field) return null;
  return field.value || Object.entries(field.choices ?? {}).find(([, label]) => label === FIRST_SKIN)?.[0];
}

/** The skin that was made for the chosen template, else the first one. */
export function relatedSkin(options: DesignOptions): NewsletterSkin | undefined {
  const template = chosenTemplate(options);
  const { models } = options.skins;
  return template && (models.findLast((skin) => nameOf(skin) === `default ${nameOf(template)}`) ?? models[0]);
}

/** What is wrong with the name of a template or a skin, among the others of its kind. */
export function nameError(value: unknown, own: Design, all: readonly Design[]) {
  const name = typeof value === 'string' ? value.trim() : '';
  const isTaken = all.some((other) => nameOf(other) === name && String(other.id) !== String(own.id));
  const fault = name.length < SHORTEST_NAME ? 'tooshort' : isTaken && 'duplicate';
  return fault
    ? { type: 'templateName', message: t(`korvane:newsletter-wizard.template-item-error-name-${fault}`) }
    : undefined;
}
