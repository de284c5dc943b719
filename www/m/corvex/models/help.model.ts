import App from '@/app';
import { Consts } from '@/consts';
import { many, RelationalModel, type Collection, type Id } from '@/lib/mvc';

export interface HelpAttributes {
  /** The numbers of its levels, joined by "-": "2-1-3". */
  id: Id;
  name: string;
  /** Markup. "__KORVANE_URL__" in it stands for the platform's address. */
  content: string;
  chapterId: Id;
  /** Whether the section is listed, but closed to the user. */
  disabled_help: boolean;
  children: Collection<Help>;
  /** The next two come with the results of a search. */
  hasAccess?: boolean;
  disabled?: boolean;
  /** Whether the user came here from the results of a search. */
  fromSearch?: boolean;
}

/** A section of the help, with those below it. */
export default class Help extends RelationalModel<HelpAttributes> {
  static type = Consts.TYPE_HELP;
  static path = '/help-sections';

  static relations() {
    return { children: many('Help') };
  }
}

App.setModels({ Help });
