import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Id } from '@/lib/mvc';

const STANDARD_SKINS = new Set([
  'default qiv-simple',
  'default qiv-summary',
  'default modern',
  'default summary',
]);

export interface NewsletterSkinAttributes {
  id: Id;
  name: string;
  /** Colours, fonts and so on: "skin_<part>_<property>". */
  configuration: Record<string, string | null>;
  /** How many newsletters use it. */
  affectedNewsletters: number;
  permissions?: { edit?: boolean; delete?: boolean };
  /** Whether it comes with the platform. */
  isStandard: boolean;
}

/** The colours and fonts of a newsletter. */
export default class NewsletterSkin extends RelationalModel<
  NewsletterSkinAttributes,
  { withSourceCode: boolean }
> {
  static type = Consts.TYPE_NEWSLETTER_SKIN;
  static path = '/newsletter-skins';

  static computed() {
    return {
      isStandard: { transient: true, get: (skin: NewsletterSkin) => STANDARD_SKINS.has(skin.get('name')) },
    };
  }
}

App.setModels({ NewsletterSkin });
