import { ask, type Answer } from '@classic/shell/io/ask';
import type { Fields } from '@classic/shell/io/query';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import type { Id } from '@/lib/mvc';
import type { WidgetId } from './protocol';

/** What a list of documents says of itself. */
export interface DocumentsPayload {
  listDocID?: Id[];
  previous_offset?: Id[] | false;
  next_offset?: Id[] | false;
}

type LiveRequest = { parent_id: WidgetId; module: string; identifier: string };

declare module '@classic/shell/io/ask' {
  interface Actions {
    'space.liveWidget': { fields: LiveRequest; payload: DocumentsPayload };
  }
}

/** Has the server draw a widget that isn't saved into a pane of a meta widget. The one asked for last shows. */
export async function showLiveWidget(
  pane: HTMLElement | null,
  fields: LiveRequest & Fields,
  onShown?: (answer: Answer<DocumentsPayload>) => void,
): Promise<void> {
  if (!pane) return;
  await loadInto(pane, async ({ signal }) => {
    const answer = await ask('space.liveWidget', fields, { signal });
    if (signal.aborted) return;
    showFragment(pane, asHtml(answer.html));
    onShown?.(answer);
  });
}
