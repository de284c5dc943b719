import { t } from '@/lib/i18n';
import { Collection, Model, type AnyModel } from '@/lib/mvc';

/** The entries of a menu of the sections: first one for the home page, whose id is 0. */
export function createSectionEntries(sections: Iterable<AnyModel>): Collection {
  const home = new Model({ id: 0, name: t('harrowby:navbar.home') });
  return new Collection<AnyModel>([home, ...sections]);
}
