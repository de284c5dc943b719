/*
 * Checks that in the phone app the wrapper fetches the platform's pictures itself and passes
 * others to the library's loader.
 */
import { expect, it, vi } from 'vitest';

const loadDirectly = vi.hoisted(() => vi.fn());
const renderer = { getCachedImage: loadDirectly };
vi.mock('@/lib/phone-bridge', () => ({ isPhoneApp: () => true }));
vi.mock('cytoscape', () => ({ default: () => ({ renderer: () => renderer }) }));

it('on the phone, pictures of the platform come with the session, and others from where they are', async () => {
  const { default: createGraph } = await import('./graph-image-wrapper');
  const asked = vi
    .spyOn(globalThis, 'fetch')
    .mockResolvedValue(new Response('x', { headers: { 'Content-type': 'image/png' } }));
  // Replaces `renderer.getCachedImage`, so it has to run before the first `load`.
  createGraph({});
  const load = (url: string) => renderer.getCachedImage(url, null, () => {}) as HTMLImageElement;
  const own = load('/data.php?qiv_id=4');
  // The element is remembered before its data arrives, so the second call gets the same one and
  // `fetch` runs once.
  expect(load('/data.php?qiv_id=4')).toBe(own);
  await vi.waitFor(() => expect(own.src).toMatch(/^data:image\/png;base64/));
  load('https://example.org/a.png');
  expect(loadDirectly).toHaveBeenCalledOnce();
  expect(asked.mock.calls).toEqual([['/data.php?qiv_id=4']]);
});
