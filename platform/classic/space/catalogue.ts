/*
 * Turns the widget catalogue into a menu in the user's language, with the kinds of each module
 * beneath it. An item's identifier joins the two with a dot: module `a` and kind `b` give `a.b`.
 */
import type { ClassicModule } from '../../core/classic-module';
import { catalogue } from '../../data/widgets';

const space: ClassicModule = {
  /** The widget catalogue. */
  initAccordeon: (call) => ({
    YUIParam: {
      mods: Object.keys(catalogue),
      menu_items: Object.fromEntries(
        Object.entries(catalogue).map(([module, { name, kinds }]) => [
          module,
          {
            name: call.say(name),
            items: Object.entries(kinds).map(([kind, definition]) => ({
              identifier: `${module}.${kind}`,
              name: call.say(definition.name),
              userid: call.user.id,
            })),
          },
        ]),
      ),
    },
  }),
};

export default space;
