/*
 * Checks, on fake timers, that a view takes down with it the DOM listeners of its behaviours, its
 * timers, its pending promises and the objects that it owns.
 */
import { expect, it, vi } from 'vitest';
import { Behavior, MnObject, View } from '.';

it('ends with a view whatever it and its behaviours have made', async () => {
  vi.useFakeTimers();
  const heard = vi.fn();
  class Following extends Behavior {
    initialize() {
      this.listenToDom(window, 'resize', heard);
    }
  }
  const view = new View({ behaviors: [Following] });
  const [former, controller] = [
    view.own(new MnObject(), 'controller'),
    view.own(new MnObject(), 'controller'),
  ];
  expect([former.isDestroyed(), controller.isDestroyed()]).toEqual([true, false]);
  view.runLater(heard, 10, 'search');
  // The second timer takes the name of the first and thereby clears it: with the resize that makes
  // two calls, not three.
  view.runLater(heard, 10, 'search');
  window.dispatchEvent(new Event('resize'));
  vi.advanceTimersByTime(10);
  expect(heard).toHaveBeenCalledTimes(2);

  view.runLater(heard, 10);
  view.runEvery(heard, 10);
  // Even a resolved promise answers only after the running code, and by then the view is
  // destroyed.
  view.whileAlive(Promise.resolve()).then(heard, heard);
  view.destroy();
  window.dispatchEvent(new Event('resize'));
  await vi.advanceTimersByTimeAsync(50);
  vi.useRealTimers();
  expect(heard).toHaveBeenCalledTimes(2);
  expect([controller.isDestroyed(), view.own(new MnObject()).isDestroyed()]).toEqual([true, true]);
});
