import { expect, it, vi } from 'vitest';
import { removeNode } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { Events } from '@/events';
import { korvaneChannel, ventChannel } from '@/message-channels';
import { ViewBridge } from './view-bridge';

Object.assign(settings, { QIV_WEB_HTTP_PATH: '/k/', velquor_path: '/k/m/' });

// Every row passes server -3, but only the first address carries it.
it.each([
  ['cairnel', 'sourcecat', '/k/crn/-3/m/?crn#sourcecat'],
  ['contrib', undefined, '/k/m/?ctr'],
  ['pennet', 'inbox', '/k/m/?qlt#inbox'],
  ['other', undefined, '/k/m/'],
])('finds the page of %s', (application, route, address) => {
  expect(ViewBridge.buildVelUrl(application, route, -3)).toBe(address);
});

it('hears an event once for each identifier, and warns of a name that the table lacks', () => {
  const [kept, ignored, single] = [vi.fn(), vi.fn(), vi.fn()];
  ViewBridge.registerToChannelEvent('ventChannel', 'events.GO_HOME', kept, null, 'list');
  // The identifier "list" is already taken for this event, so this handler stays at 0 calls.
  ViewBridge.registerToChannelEvent('ventChannel', 'Events.GO_HOME', ignored, null, 'list');
  ViewBridge.registerToChannelEvent('ventChannel', Events.GO_HOME, single, null, 'first', true);
  ventChannel.trigger(Events.GO_HOME).trigger(Events.GO_HOME);
  expect([kept, ignored, single].map(({ mock }) => mock.calls.length)).toEqual([2, 0, 1]);

  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  ViewBridge.registerToChannelEvent('ventChannel', 'events.NOTHING', kept);
  expect(warn).toHaveBeenCalledWith(expect.stringContaining('events.NOTHING'));
});

it('greets the application in a frame, and follows its height for as long as the frame is there', async () => {
  const holder = document.body.appendChild(document.createElement('div'));
  ViewBridge.createViewIframe({ app: 'cairnel', serverId: -3, target: holder, id: '-3_frame' });
  await vi.waitFor(() => expect(holder.firstChild).not.toBeNull());
  const frame = holder.querySelector('iframe')!;
  const setEmbeddedAppServerId = vi.fn();
  // It must be there before the greeting: without `App` the promise would stay pending.
  Object.assign(frame.contentWindow!, { App: { setEmbeddedAppServerId } });
  korvaneChannel.trigger('frontEndLoaded_-3_frame');
  await ViewBridge.iframeAppsDeferred['-3_frame'];
  // The number -3 arrives as a string.
  expect(setEmbeddedAppServerId).toHaveBeenCalledWith('-3');
  ViewBridge.navigateInIFrame('sourcecat/press', '-3_frame');
  expect(frame.contentWindow!.location.hash).toBe('#sourcecat/press');

  korvaneChannel.trigger(Events.IFRAME_RESIZE_HEIGHT, '#-3_frame', '420px');
  korvaneChannel.trigger(Events.IFRAME_RESIZE_HEIGHT, '#other', '10px');
  removeNode(frame);
  // Back in the holder, the frame has a parent again, so a listener that survived removal would
  // turn 420px into 100%.
  holder.append(frame);
  korvaneChannel.trigger(Events.IFRAME_RESIZE_HEIGHT, '#-3_frame', false);
  expect(holder.style.height).toBe('420px');
});
