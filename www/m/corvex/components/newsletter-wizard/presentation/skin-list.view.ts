/*
 * Gives DesignListView what is particular to skins: their collection, one more numeric column, the
 * skin to fall back on and the text of a choice.
 */
import type NewsletterSkin from '@/corvex/models/newsletter-skin.model';
import { t } from '@/lib/i18n';
import DesignListView from './design-list.view';
import { chosenTemplate, nameOf, relatedSkin } from './designs';

export default class SkinListView extends DesignListView<NewsletterSkin> {
  protected kind() {
    return 'skin' as const;
  }

  protected designs() {
    return this.options.skins;
  }

  /**
   * The first skin of the list only steps in where relatedSkin finds none.
   */
  protected fallback() {
    return relatedSkin(this.options) ?? this.designs().first();
  }

  protected columns() {
    const label = t('korvane:newsletter-wizard.skin-item-affected-newsletters');
    return [{ name: 'affectedNewsletters', label, numeric: true }];
  }

  /**
   * Joins the names as in "Plain / Blue"; without a chosen template the skin's name stands alone.
   */
  protected choiceText(skin: NewsletterSkin) {
    return [chosenTemplate(this.options), skin]
      .flatMap((design) => (design ? nameOf(design) : []))
      .join(' / ');
  }
}
