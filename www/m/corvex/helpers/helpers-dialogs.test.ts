/*
 * Runs displayDialog in a real document with just the module loader mocked, so titles, buttons and
 * closing are checked on rendered dialogs. A small view stands inside them, and the tests act on
 * it through view events, the vent channel or clicks. What they read back is the text of the open
 * dialogs and the recorded loader events. Mocks and document are shared, so each test has to start
 * from a clean state.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import App from '@/app';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { loadModule } from '@/lib/modules';
import { View } from '@/lib/mvc';
import type { NavigationResult } from '@/lib/navigation/requests';
import { ventChannel } from '@/message-channels';
import { closeDialog, displayDialog, fullScreenDialogAlreadyDisplayed } from './helpers-dialogs';

vi.mock('@/lib/modules');

/**
 * Kept outside the view because displayDialog makes the instance itself: a test sets the next
 * result here beforehand.
 */
const accept = vi.fn();

class FormView extends View<{ label?: string }> {
  template() {
    return html`<p>${this.options.label}</p>`;
  }

  accept() {
    return accept(this.options.label) as unknown;
  }
}

const loader = vi.fn();
const open = () => [...document.querySelectorAll('.mdc-dialog p')].map((text) => text.textContent);

beforeEach(() => {
  // Set anew for each test, since a rejection set by one would otherwise stay for the next.
  vi.mocked(loadModule).mockResolvedValue(FormView);
  ventChannel.on(Events.SHOW_LOADER, () => loader('shown'));
  ventChannel.on(Events.HIDE_LOADER, () => loader('hidden'));
});

afterEach(() => {
  // Closing a dialog that is still open triggers HIDE_LOADER, so the recorder is reset only after
  // this.
  closeDialog();
  ventChannel.off(Events.SHOW_LOADER).off(Events.HIDE_LOADER);
  App.qivConfig = {};
  loader.mockReset();
});

describe('displayDialog', () => {
  it('shows views in dialogs, which one notification closes', async () => {
    await displayDialog('First', 'form', { label: 'one' });
    expect(fullScreenDialogAlreadyDisplayed()).toBe(false);
    await displayDialog('', 'form', { label: 'two' }, { isFullScreen: true, className: 'form-dialog' });
    expect(open()).toEqual(['one', 'two']);
    // An empty title still gets its heading, because only hideHeader leaves that out.
    expect(document.querySelector('.form-dialog .mdc-dialog__title')!.textContent!.trim()).toBe('');
    expect(fullScreenDialogAlreadyDisplayed()).toBe(true);
    closeDialog();
    expect(open()).toEqual([]);
    expect(document.body.className).toBe('');
  });

  it('tells its caller of a success, however it was announced, and of nothing else', async () => {
    const success = vi.fn();
    const show = () => displayDialog('', 'form', {}, { success });
    // The view's own event drops its arguments, so success is called with none; the channel's
    // event below passes its payload on.
    (await show())!.getChildView('content')!.triggerMethod(Events.VIEW_SUCCESS, 'ignored');
    expect(success).toHaveBeenLastCalledWith();
    await show();
    ventChannel.trigger(Events.DIALOG_CLOSE_ON_SUCCESS, { id: 3 });
    expect(success).toHaveBeenLastCalledWith({ id: 3 });
    (await show())!.getChildView('content')!.triggerMethod(Events.VIEW_CANCEL);
    // Still the two calls from the successes above: cancelling closes without calling success.
    expect(success).toHaveBeenCalledTimes(2);
    expect(open()).toEqual([]);
  });

  it('closes at the end of a navigation, except for a new user of single sign-on', async () => {
    App.qivConfig = { global: { SSOUser: true, isNewUser: true } };
    await displayDialog('', 'form', { label: 'welcome' });
    ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, {} as NavigationResult);
    expect(open()).toEqual(['welcome']);
    // Both flags are needed to outlive a navigation; with isNewUser gone, the same event closes
    // the dialog.
    App.qivConfig = { global: { SSOUser: true } };
    ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, {} as NavigationResult);
    expect(open()).toEqual([]);
  });

  it('lets its buttons call the view, and ends the waiting when that fails', async () => {
    const dialog = (await displayDialog('', 'form', { label: 'mine' }, { createAcceptCancelActions: true }))!;
    const actions = dialog.el.querySelector<HTMLElement>('.mdc-dialog__actions')!;
    ventChannel.trigger(Events.DIALOG_TOGGLE_BUTTONS, false);
    expect(actions.style.display).toBe('none');
    ventChannel.trigger(Events.DIALOG_TOGGLE_BUTTONS, true);
    expect(actions.style.display).toBe('');

    const save = actions.querySelector<HTMLButtonElement>('.mdc-dialog__button--default')!;
    // Taking the resolver out keeps the view's answer pending, so the state during the wait can be
    // checked.
    let end = () => {};
    accept.mockReturnValueOnce(new Promise<void>((resolve) => (end = resolve)));
    save.click();
    expect(accept).toHaveBeenCalledWith('mine');
    expect(loader.mock.calls).toEqual([['shown']]);
    // Pressed again, it would send everything twice.
    expect(save.disabled).toBe(true);
    end();
    await vi.waitFor(() => expect(save.disabled).toBe(false));
    accept.mockRejectedValueOnce(new Error('refused'));
    // Called directly instead of by a click, so that the rejection reaches the test. The loader is
    // hidden before the error is passed on, and the dialog stays open.
    await expect(dialog.accept()).rejects.toThrow('refused');
    expect(loader).toHaveBeenLastCalledWith('hidden');
    expect(open()).toEqual(['mine']);
  });

  it('fails when the view can’t be loaded, and ends the waiting for it', async () => {
    vi.mocked(loadModule).mockRejectedValue(new Error('lost'));
    await expect(displayDialog('', 'form')).rejects.toThrow('lost');
    // Hidden without having been shown: displayDialog doesn't start the waiting, but ends one that
    // its caller may have started.
    expect(loader.mock.calls).toEqual([['hidden']]);
  });
});
