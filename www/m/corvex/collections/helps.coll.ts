/*
 * Loads the help sections of one application in one language, and translates the option names into
 * the dashed ones of the address.
 */
import App from '@/app';
import Help from '@/corvex/models/help.model';
import { Collection } from '@/lib/mvc';

export interface HelpsOptions {
  /** The application that the help is about. */
  app: string;
  /** A language code in capitals. */
  lang: string;
  includelabels: boolean;
  includename: boolean;
  includehasaccess: boolean;
  query: string;
  filterstatus: string;
}

export default class Helps extends Collection<Help, HelpsOptions> {
  static model = Help;
  static path = '/help-sections';

  query() {
    const { options } = this;
    // The flags are passed on as given, without a fallback to undefined, so a false differs from a
    // flag that was not set.
    return {
      app: options.app,
      lang: options.lang,
      'include-labels': options.includelabels,
      'include-name': options.includename,
      'include-has-access': options.includehasaccess,
      q: options.query,
      'filter-status': options.filterstatus,
    };
  }
}

App.setCollections({ Helps });
