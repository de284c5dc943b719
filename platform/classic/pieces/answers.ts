import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import type { Html } from '../../core/html';
import type { Words } from '../../core/words';

/** Why the platform won't do something, and the field that is to blame. */
export type Objection = [reason: Words, field?: string];

/** The answer to what the platform won't do: the client shows the reason, at the field that is to blame. */
export const refuse = (call: Call, ...[reason, field]: Objection): ClassicAnswer & { respType: 'error' } => ({
  respType: 'error',
  YUIParam: { error: call.say(reason), field },
});

export interface DialogTab {
  idTab: string;
  name: string;
  html: Html;
}

/** The answer that fills a tabbed dialog, whose form is "edit_form". The request's `tab` names the one in front. */
export const tabbedDialog = (call: Call, tabs: DialogTab[], title?: string): ClassicAnswer => ({
  YUIParam: {
    title,
    parts: tabs.map((tab) => ({ ...tab, active: Number(tab.idTab === call.asked.text('tab')) })),
  },
});
