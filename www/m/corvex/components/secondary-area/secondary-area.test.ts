/*
 * Shows the area inside a list and checks that its top follows the enclosing `.uiRegions` element
 * once there is one.
 */
import { expect, it, vi } from 'vitest';
import { Events } from '@/events';
import { Region } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import SecondaryAreaView from './secondary-area.view';

it('begins where its list does, also when the header changes', () => {
  const list = document.body.appendChild(document.createElement('div'));
  const place = list.appendChild(document.createElement('div'));
  const area = new SecondaryAreaView();
  new Region({ el: place }).show(area);
  // No ancestor has the class `uiRegions` yet, so placing the area on attachment leaves its style
  // alone.
  expect(area.el.style.top).toBe('');
  list.className = 'uiRegions';
  // The fixed top of 72 plus a scroll offset of 0 gives "72px".
  vi.spyOn(list, 'getBoundingClientRect').mockReturnValue({ top: 72 } as DOMRect);
  ventChannel.trigger(Events.HEADER_HEIGHT_CHANGED);
  expect([area.el.style.top, area.el.style.bottom]).toEqual(['72px', '0px']);
});
