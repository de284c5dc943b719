/*
 * Opens the pop-up over a page with a single button and tries each way out in turn, with fake
 * timers in place of real waiting. Each way must destroy the view, restore the markup and give the
 * focus back. The last test checks that an arrival alone doesn't close it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import type { NavigationResult } from '@/lib/navigation/requests';
import { ventChannel } from '@/message-channels';
import SidePopupModule from './SidePopup.module';

class Content extends View {
  template() {
    return html`content`;
  }
}

/**
 * The pop-up takes nothing from the payload, so an empty one will do.
 */
const arrive = () => ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, {} as NavigationResult);

beforeEach(() => {
  document.body.innerHTML = '<button>open</button>';
  vi.useFakeTimers();
});
afterEach(() => vi.useRealTimers());

it.each([
  ['its close button', () => document.querySelector<HTMLElement>('.side-popup__close')!.click()],
  [
    'a press beside it',
    () => document.querySelector('button')!.dispatchEvent(new Event('pointerdown', { bubbles: true })),
  ],
  ['the end of its view', (view: View) => view.destroy()],
  [
    'the way to another page',
    () => {
      // The order counts: the pop-up listens for an arrival only once it has heard a departure.
      ventChannel.trigger(Events.STATES_NAVIGATE, { route: [] });
      arrive();
    },
  ],
])('closes by %s and leaves nothing behind', (_way, close) => {
  const opener = document.querySelector('button')!;
  opener.focus();
  const view = new Content();
  new SidePopupModule().openView(view, { width: '30%' });
  const panel = document.querySelector<HTMLElement>('.side-popup')!;
  expect(panel.parentElement!.style.width).toBe('30%');
  expect(document.activeElement).toBe(panel);
  vi.advanceTimersByTime(600);
  close(view);
  // The focus goes back only after the pop-up has closed, so time has to pass before the checks.
  vi.advanceTimersByTime(600);
  expect(view.isDestroyed()).toBe(true);
  expect(document.body.innerHTML).toBe('<button>open</button>');
  expect(document.activeElement).toBe(opener);
});

it('stays when a page arrives that was on its way before', () => {
  const view = new Content();
  new SidePopupModule().openView(view);
  arrive();
  vi.advanceTimersByTime(600);
  expect(view.isDestroyed()).toBe(false);
  view.destroy();
});
