import type { ClassicModule } from '../../classic-pages';
import type { Call } from '../../core/call';
import { catalogue, type Widget } from '../../data/widgets';
import { configureWidget } from '../../pages';
import { tabbedDialog } from '../pieces/answers';
import { textField } from '../pieces/form';

/** The widget that a request names, as the client does or as "Box_" and its id. */
const widgetOf = (call: Call): Widget => call.find('widgets', call.asked.text('boxId').replace('Box_', ''));

/** What a request holds beside the settings. */
const ENVELOPE = new Set(['mod', 'action', 'boxId', 'save', 'includeJS', 'returnJSON']);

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

  /** The form with the settings of a widget. */
  ag_showEditBoxDialog(call) {
    const { name } = widgetOf(call);
    const label = call.language === 'fr' ? 'Titre' : 'Title';
    const fields = textField({ name: 'name', label, value: name });
    return tabbedDialog(call, [{ idTab: 'general', name: label, html: fields }]);
  },

  updateBox(call) {
    const settings = Object.entries(call.body).filter(([name]) => !ENVELOPE.has(name));
    return { YUIParam: { id: configureWidget(call, widgetOf(call), Object.fromEntries(settings)).id } };
  },
};

export default space;
