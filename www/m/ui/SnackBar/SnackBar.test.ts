import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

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
    vi.advanceTimersByTime(60_000);
    expect(shown()).toEqual(['three']);
    document.querySelector<HTMLElement>('.cdk-overlay-backdrop')!.click();
    vi.advanceTimersByTime(SLIDE);
    expect(shown()).toEqual(['four']);
    snackBars.dismiss();
    vi.advanceTimersByTime(SLIDE);
    expect(document.body.childElementCount).toBe(0);
    snackBars.dismiss();
  });

  it('that report an error close by Escape, since nothing else on the page can be used', () => {
    SnackBarModule().error('failed');
    vi.advanceTimersByTime(SLIDE);
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
    vi.advanceTimersByTime(SLIDE);
    expect(document.body.childElementCount).toBe(0);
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
