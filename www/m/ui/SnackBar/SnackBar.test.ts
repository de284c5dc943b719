/*
 * Checks the queue of snack bars through the page itself: which message is drawn, what takes it
 * away and what follows it. Time is faked, so that slides and durations pass at once. The service
 * keeps its queue in module state that the tests share, so each test has to leave it empty for the
 * next.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { uiChannel } from '@/message-channels';
import SnackBarModule from './SnackBar.module';

const shown = () =>
  Array.from(document.querySelectorAll('.snack-bar__message'), (element) => element.textContent);
/** The time that a message takes to slide in, or out. */
const SLIDE = 510;

/**
 * The press has to come first: an error compares the last press with the one at its opening, and
 * ignores a "change:sent" without a new one.
 */
const tryAgain = () => {
  document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }));
  uiChannel.trigger('change:sent');
};

beforeEach(() => {
  document.body.replaceChildren();
  vi.useFakeTimers();
});
afterEach(() => {
  // What is still shown or sliding ends here, before the real clock returns; a message left over
  // would make those of the next test wait.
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
    // Sliding in, the 2500 ms of a success and sliding out; the dismissed warning takes no turn.
    vi.advanceTimersByTime(SLIDE + 2500 + SLIDE);
    expect(shown()).toEqual(['two']);
    // Still within the 8000 ms asked for, so the click closes the message and not its timer.
    vi.advanceTimersByTime(7000);
    document.querySelector<HTMLElement>('.snack-bar__action')!.click();
    expect(action).toHaveBeenCalledOnce();
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['three']);
    vi.advanceTimersByTime(60_000);
    expect(shown()).toEqual(['three']);
    tryAgain();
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

  it('that report an error make way for what comes of the next try, not for what is sent by itself', () => {
    SnackBarModule().error('refused');
    vi.advanceTimersByTime(60_000);
    uiChannel.trigger('change:sent');
    expect(shown()).toEqual(['refused']);
    tryAgain();
    SnackBarModule().success('saved');
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['saved']);
  });

  it('dismissed while they come in are gone for good', () => {
    SnackBarModule().success('short');
    vi.advanceTimersByTime(200);
    SnackBarModule().dismiss();
    SnackBarModule().dismiss();
    vi.advanceTimersByTime(SLIDE);
    expect(document.body.childElementCount).toBe(0);
    // The timer for the duration starts once a message has come in, so none may be left after 200
    // ms of the slide.
    expect(vi.getTimerCount()).toBe(0);
  });
});
