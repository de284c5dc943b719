import type { ClassicModule } from '../../core/classic-module';
import { notFound } from '../../core/refusal';
import { readerWidgets } from '../coll/reader-widgets';
import { liveWidgets } from '../pieces/live-widgets';

const PANES = { ...liveWidgets, ...readerWidgets };

export default {
  /** A pane of a meta widget: a widget that is computed from the request alone. */
  liveWidget(call) {
    const draw = PANES[`${call.asked.text('module')}.${call.asked.text('identifier')}`];
    if (!draw) throw notFound();
    return draw(call);
  },
} satisfies ClassicModule;
