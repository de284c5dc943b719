/*
 * Configures a folded timeline widget twice against a stubbed store. The first call has to read
 * the content before the form shows it, and the second has to manage without another request.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Consts } from '@/consts';
import Widget from '@/corvex/models/widget/widget.model';
import { i18next } from '@/lib/i18n';
import { $ } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { edit } from './widget-commands';

afterEach(() => document.body.replaceChildren());

it('a folded widget is configured with its content, not over it', async () => {
  await i18next.init({ lng: 'en' });
  document.body.innerHTML = '<main></main>';
  const widget = new Widget({ id: 7, type: Consts.WIDGET_TYPE_TIMELINE, collapsed: true });
  const refresh = vi.fn(() => {
    widget.set({ events: [{ date: 86_400, message: 'Foundation' }] } as object);
    // edit asks the store only while this flag is unset, so setting it here keeps the second call
    // from reading again.
    widget.alreadyUpdated = true;
    return $.Deferred<Widget>().resolve(widget).promise();
  });
  mainChannel.reply('store:widget:refresh', refresh as never);
  await edit(widget);
  await vi.waitFor(() =>
    expect(document.querySelector('.bbf-list-modal')?.textContent).toMatch(/Foundation$/),
  );
  await edit(widget);
  expect(refresh).toHaveBeenCalledOnce();
});
