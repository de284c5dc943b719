import type NewsletterSkin from '@/corvex/models/newsletter-skin.model';
import { t } from '@/lib/i18n';
import DesignListView, { type DesignAction } from './design-list.view';
import { chosenTemplate, nameOf, relatedSkin } from './designs';

export default class SkinListView extends DesignListView<NewsletterSkin> {
  protected kind() {
    return 'skin' as const;
  }

  protected designs() {
    return this.options.skins;
  }

  protected fallback() {
    return relatedSkin(this.options) ?? this.designs().first();
  }

  protected columns() {
    const label = t('korvane:newsletter-wizard.skin-item-affected-newsletters');
    return [{ label, value: (skin: NewsletterSkin) => skin.get('affectedNewsletters') }];
  }

  protected isStandard(skin: NewsletterSkin) {
    return skin.get('isStandard');
  }

  protected actionsOf(skin: NewsletterSkin): DesignAction[] {
    return [
      'duplicate',
      ...(['edit', 'delete'] as const).filter((action) => skin.get('permissions')?.[action]),
    ];
  }

  protected choiceText(skin: NewsletterSkin) {
    return [chosenTemplate(this.options), skin]
      .flatMap((design) => (design ? nameOf(design) : []))
      .join(' / ');
  }
}
