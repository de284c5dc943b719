import type { ClassicModule } from '../../classic-pages';
import { notFound } from '../../core/refusal';
import { liveWidgets } from '../pieces/live-widgets';

export default {
  /** A pane of a meta widget: a widget that is computed from the request alone. */
  liveWidget(call) {
    const draw = liveWidgets[`${call.asked.text('module')}.${call.asked.text('identifier')}`];
    if (!draw) throw notFound();
    return draw(call);
  },
} satisfies ClassicModule;
