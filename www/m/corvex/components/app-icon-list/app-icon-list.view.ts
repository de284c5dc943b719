/*
 * Builds the entries of the application switcher from a fixed table. When the view is initialized,
 * the table is filtered down to the applications that are open to the user, without the running
 * one, and each that remains becomes a model for AppIconListItemView to draw. The order of the
 * table is the order on the screen, and the callback named there is what the item requests from
 * the controller on a click.
 */
import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { canGoToContribute, canGoToKorvane } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, Model } from '@/lib/mvc';
import AppIconListItemView, { type AppIcon } from './app-icon-list-item.view';

export interface AppIconListOptions {
  displayLabel?: boolean;
  /** Icons in a row instead of a list. */
  inline?: boolean;
  /** The applications, by their keys, that show their other icon. */
  altIcons?: Partial<Record<string, boolean>>;
}

interface Application {
  key: string;
  callback: string;
  iconName: string;
  altIconName: string;
  /**
   * Asked while a list is being initialized, so the rights have to be loaded before the view is
   * created; a later change doesn't reach a list that already exists.
   */
  isOpen(): boolean;
}

const APPLICATIONS: Application[] = [
  {
    key: Consts.APP_KORVANE,
    callback: 'goToKorvane',
    iconName: 'view-dashboard',
    altIconName: 'th-large',
    isOpen: canGoToKorvane,
  },
  {
    key: Consts.APP_BRIGHTFOLD_KEY,
    callback: 'goToBrightfold',
    iconName: 'binoculars',
    altIconName: 'home',
    isOpen: () => true,
  },
  {
    key: Consts.APP_LANTERNEL,
    callback: 'goToLanternel',
    iconName: 'newspaper',
    altIconName: 'rss',
    isOpen: () => Boolean(getConfig('rights.featurePennet', false)),
  },
  {
    key: Consts.APP_CONTRIBUTE,
    callback: 'goToContribute',
    iconName: 'add-contribution',
    altIconName: 'plus',
    isOpen: canGoToContribute,
  },
];

/** The applications of the platform that the user may switch to. */
export default class AppIconListView extends CollectionView<AppIconListOptions, Model<AppIcon>> {
  static childView = AppIconListItemView;

  className() {
    return 'app-icon-list';
  }

  initialize({ displayLabel, inline, altIcons }: AppIconListOptions = {}) {
    const others = APPLICATIONS.filter(({ key, isOpen }) => key !== APP_NAME && isOpen());
    this.collection = new Collection<Model<AppIcon>>(
      others.map(({ key, callback, iconName, altIconName }) => {
        const name = t(`main:applications.${key}`);
        // Without a label the name is still there as the tooltip, which the item also uses as its
        // aria-label when it stands in a row.
        const label = displayLabel ? name : undefined;
        return new Model<AppIcon>({
          key,
          callback,
          inline,
          label,
          tooltip: name,
          iconName: altIcons?.[key] ? altIconName : iconName,
        });
      }),
    );
  }
}
