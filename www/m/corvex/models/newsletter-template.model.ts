import App from '@/app';
import { Consts } from '@/consts';
import type { Layout, StyleValues } from '@/corvex/helpers/newsletter-model';
import { onlySet, RelationalModel, type Id } from '@/lib/mvc';

export interface NewsletterTemplateAttributes {
  id: Id;
  name: string;
  isOwner: boolean;
  /** How many newsletters use it. */
  usageCount: number;
  permissions?: Partial<Record<string, boolean>>;
  /** The standard template that it descends from. */
  created_from?: string;
  version?: string;
  /** What a newsletter looks like with it until that chooses otherwise. */
  skin?: { id: Id } | null;
  font?: { id: Id } | null;
  layout?: Layout | [];
  inlineChanges?: StyleValues | [];
  /** Its HTML, when asked for with it. */
  sourceCode?: string;
  /** Whether it comes with the platform; these have names for ids. */
  isStandard: boolean;
}

/** The page that a newsletter's documents are laid out in. */
export default class NewsletterTemplate extends RelationalModel<
  NewsletterTemplateAttributes,
  { withSourceCode: boolean }
> {
  static type = Consts.TYPE_NEWSLETTER_TEMPLATE;
  static path = '/newsletter-templates';

  static computed() {
    return {
      isStandard: { transient: true, get: ({ id }: NewsletterTemplate) => Number.isNaN(Number(id)) },
    };
  }

  query() {
    return onlySet({ with_source_code: this.options.withSourceCode });
  }

  /** Somebody else's template can be changed only as long as no newsletter uses it. */
  userHasPermission(action: string): boolean {
    const isFree = this.get('isOwner') || !(this.get('usageCount') > 0);
    return isFree && this.get('permissions')?.[action] === true;
  }

  canBeEdited(): boolean {
    return this.userHasPermission('edit');
  }

  canBeDeleted(): boolean {
    return this.userHasPermission('delete');
  }
}

App.setModels({ NewsletterTemplate });
