/*
 * Carries out what a user does to the boxes of a page: change settings, copy, close, fold and
 * move. Requests name their widget by `boxId`, except for the copy, which uses `id`. Copying and
 * moving share `arrange`, which writes column and rank to the widgets.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import type { Widget } from '../../data/widgets';
import { configureWidget } from '../../domain/topic-pages';
import { refuse, tabbedDialog } from '../pieces/answers';
import { box, boxContent, closedBoxes } from '../pieces/widget-boxes';
import { comesFromBar } from '../pieces/conso-boxes';
import { readWidgetForm, widgetForm } from '../pieces/widget-forms';

/** The widget that a request names, by its id or as "Box_" and its id. */
const widgetIdOf = ({ asked }: Call) => asked.text('boxId').replace('Box_', '');
const widgetOf = (call: Call): Widget => call.find('widgets', widgetIdOf(call));

/** `positions` is "1,2|3", column by column; "new" stands for a copy. */
function arrange(call: Call, copy?: Widget): void {
  // "1,2|3" puts widget 1 at column 0, rank 0, widget 2 at column 0, rank 1, and widget 3 at
  // column 1, rank 0. An empty column still counts: in "1||3" widget 3 lands in column 2.
  for (const [col, ids] of asText(call.body.positions).split('|').entries()) {
    for (const [vord, id] of ids.split(',').entries()) {
      // Ids without a widget are skipped, as is "new" when there is no copy.
      const widget = id === 'new' ? copy : call.table('widgets').get(id);
      if (widget) call.change('widgets', widget, { col, vord });
    }
  }
}

export default {
  ag_showEditBoxDialog: (call) => tabbedDialog(call, widgetForm(call, widgetOf(call))),

  updateBox(call) {
    const widget = widgetOf(call);
    // Without `save`, or from the bar, the box is just drawn again. An objection returns before
    // any setting changes.
    if (call.asked.flag('save') && !comesFromBar(call)) {
      const form = readWidgetForm(call, widget);
      if ('objection' in form) return refuse(call, ...form.objection);
      configureWidget(call, widget, form.values);
    }
    return boxContent(call, widget);
  },

  duplicateItem(call) {
    call.need('editor');
    // The clone keeps nested settings from being shared with the original, and the id is dropped
    // so that the copy doesn't take it over.
    const { id: _id, ...original } = structuredClone(call.find('widgets', call.asked.text('id')));
    const copy = call.table('widgets').add({ ...original, creatorId: call.user.id });
    // The copy must be in the table before it is placed, and placed before it is drawn.
    arrange(call, copy);
    return { html: box(call, copy) };
  },

  closeBox(call) {
    call.removeById('widgets', widgetIdOf(call));
    return {};
  },

  onMinimizeBox(call) {
    // The set holds the closed boxes, so opening one removes its id.
    closedBoxes(call.user)[call.asked.flag('isOpened') ? 'delete' : 'add'](widgetOf(call).id);
    return {};
  },

  saveBoxesPosition(call) {
    arrange(call);
    return {};
  },
} satisfies ClassicModule;
