import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Events } from '@/events';
import { uiChannel, ventChannel } from '@/message-channels';
import SnackBarModule from './SnackBar.module';

const shown = () =>
  Array.from(document.querySelectorAll('.snack-bar__message'), (element) => element.textContent);
/** The time that a message takes to slide in, or out. */
const SLIDE = 510;

beforeEach(() => {
  document.body.replaceChildren();
  vi.useFakeTimers();
});
afterEach(() => {
  vi.runAllTimers();
  vi.useRealTimers();
});

describe('snack bars', () => {
  it('wait for each other, whatever closes the one before', () => {
    const snackBars = SnackBarModule();
    snackBars.success('<b>one</b>');
    const skipped = snackBars.warning('skipped');
    const action = vi.fn();
    snackBars.open('two', 'Undo', { duration: 8000, onClickAction: action });
    snackBars.error('three');
    snackBars.success('four');

    expect(shown()).toEqual(['<b>one</b>']);
    skipped.dismiss();
    vi.advanceTimersByTime(SLIDE + 2500 + SLIDE);
    expect(shown()).toEqual(['two']);
    vi.advanceTimersByTime(7000);
    document.querySelector<HTMLElement>('.snack-bar__action')!.click();
    expect(action).toHaveBeenCalledOnce();
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['three']);
    uiChannel.trigger('change:sent');
    vi.advanceTimersByTime(60_000);
    expect(shown()).toEqual(['three']);
    uiChannel.trigger('change:sent');
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['four']);
    snackBars.dismiss();
    vi.advanceTimersByTime(SLIDE);
    expect(document.body.childElementCount).toBe(0);
    snackBars.dismiss();
  });

  it.each([
    ['their cross', () => document.querySelector<HTMLElement>('.snack-bar__close')!.click()],
    [
      'Escape',
      () => document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true })),
    ],
  ])('that report an error leave the page usable, and stay until %s closes them', (_way, close) => {
    SnackBarModule().error('failed');
    vi.advanceTimersByTime(60_000);
    expect([shown(), document.querySelector('.cdk-overlay-backdrop')]).toEqual([['failed'], null]);
    close();
    vi.advanceTimersByTime(SLIDE);
    expect(document.body.childElementCount).toBe(0);
  });

  it('that report an error make way at once for what comes of the next try, not for what is sent by itself', () => {
    SnackBarModule().error('refused');
    vi.advanceTimersByTime(SLIDE);
    uiChannel.trigger('change:sent');
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['refused']);
    document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    uiChannel.trigger('change:sent');
    SnackBarModule().success('saved');
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['saved']);
  });

  it('that report an error can be read when the user goes on to something else', () => {
    document.body.innerHTML = '<button>one</button><button>two</button>';
    const [one, two] = document.querySelectorAll('button');
    const press = (button = one!) => {
      button.dispatchEvent(new Event('pointerdown', { bubbles: true }));
      uiChannel.trigger('change:sent');
    };
    press();
    SnackBarModule().error('one is refused');
    vi.advanceTimersByTime(SLIDE);
    press(two);
    SnackBarModule().success('two is saved');
    vi.advanceTimersByTime(1000);
    expect(shown()).toEqual(['one is refused']);
    vi.advanceTimersByTime(4000);
    expect(shown()).toEqual(['two is saved']);
    vi.advanceTimersByTime(4000);
    press();
    SnackBarModule().error('refused again');
    vi.advanceTimersByTime(SLIDE);
    press();
    SnackBarModule().success('one is saved');
    vi.advanceTimersByTime(2 * SLIDE);
    expect(shown()).toEqual(['one is saved']);
  });

  it('that report an error make way for what the next try says without the server, once they could be read', () => {
    SnackBarModule().error('refused');
    vi.advanceTimersByTime(SLIDE);
    document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    SnackBarModule().error('choose one first');
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['refused']);
    vi.advanceTimersByTime(4000);
    expect(shown()).toEqual(['choose one first']);
    vi.advanceTimersByTime(SLIDE + 4000);
    document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    SnackBarModule().error('choose another one');
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['choose another one']);
    SnackBarModule().dismiss();
    vi.advanceTimersByTime(SLIDE);
  });

  it('that report an error go with the page that it was about, once they could be read', () => {
    const goOn = () => {
      ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, {} as never);
      vi.advanceTimersByTime(SLIDE);
    };
    SnackBarModule().error('not found');
    vi.advanceTimersByTime(SLIDE);
    goOn();
    expect(shown()).toEqual(['not found']);
    vi.advanceTimersByTime(4000);
    goOn();
    expect(shown()).toEqual([]);
  });

  it('that tell of an earlier success make way for an error, unless they offer something', () => {
    SnackBarModule().success('saved');
    vi.advanceTimersByTime(SLIDE);
    document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    SnackBarModule().error('refused');
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['refused']);
    SnackBarModule().dismiss();
    SnackBarModule().open('removed', 'Undo');
    vi.advanceTimersByTime(2 * SLIDE);
    document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    SnackBarModule().error('refused');
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['removed']);
    for (const _message of ['removed', 'refused']) {
      SnackBarModule().dismiss();
      vi.advanceTimersByTime(2 * SLIDE);
    }
  });

  it('that tell of a success make way for that of the next try, which may be the opposite; warnings stay', () => {
    SnackBarModule().success('followed');
    vi.advanceTimersByTime(SLIDE);
    document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    SnackBarModule().success('no longer followed');
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['no longer followed']);
    SnackBarModule().dismiss();
    SnackBarModule().warning('two of three');
    vi.advanceTimersByTime(2 * SLIDE);
    document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    SnackBarModule().success('saved');
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['two of three']);
    for (const _message of ['two of three', 'saved']) {
      SnackBarModule().dismiss();
      vi.advanceTimersByTime(2 * SLIDE);
    }
  });

  it('that are asked for again are told anew, not once more afterwards', () => {
    for (let press = 0; press < 3; press++) {
      SnackBarModule().open('how to use it');
      vi.advanceTimersByTime(2 * SLIDE);
      document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    }
    expect(shown()).toEqual(['how to use it']);
    vi.advanceTimersByTime(3000 + SLIDE);
    expect(shown()).toEqual([]);
  });

  it('dismissed while they come in are gone for good', () => {
    SnackBarModule().success('short');
    vi.advanceTimersByTime(200);
    SnackBarModule().dismiss();
    SnackBarModule().dismiss();
    vi.advanceTimersByTime(SLIDE);
    expect(document.body.childElementCount).toBe(0);
    expect(vi.getTimerCount()).toBe(0);
  });
});
