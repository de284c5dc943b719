/*
 * Gives a person a panel to work the simulated device: a handle on the page opens a dialog whose
 * buttons and inputs call `controls`. The dialog is built anew from the current state at each
 * opening and keeps nothing itself, which suits actions that restart the app.
 */
import { controls } from './controls';
import { element, keepOnPage, openDialog, screen } from './screen';

/**
 * Reading is asynchronous, so the share follows once the whole file is there as a data URL.
 */
function shareFile(file: File): void {
  const reader = new FileReader();
  reader.onload = () => controls.share({ name: file.name, dataUrl: reader.result as string });
  reader.readAsDataURL(file);
}

function openPanel(): void {
  const { state } = controls;
  const dialog = element('dialog', { ariaLabel: 'Simulated phone' });
  /** The panel goes first, so that what happens can be seen. */
  const act = (action: () => void) => () => {
    dialog.close();
    action();
  };
  const button = (label: string, action: () => void) => element('button', { onclick: act(action) }, label);
  // Passes on the opposite of the value at opening, which is enough because one change closes the
  // panel. On Android the iOS box starts empty, so ticking it calls `set(true)` and chooses `ios`.
  const toggle = (label: string, checked: boolean, set: (isOn: boolean) => void) =>
    element(
      'label',
      {},
      element('input', { type: 'checkbox', checked, onchange: act(() => set(!checked)) }),
      label,
    );
  const text = element('input', { type: 'text', ariaLabel: 'Link or text', placeholder: 'Link or text' });
  const file = element('input', {
    type: 'file',
    onchange: act(() => file.files?.[0] && shareFile(file.files[0])),
  });

  // Methods of `controls` are handed over detached from their object, so they must not use `this`.
  dialog.append(
    element('h2', {}, 'Simulated phone'),
    toggle('Network', state.isOnline, controls.setOnline),
    toggle('iOS instead of Android', state.platformId === 'ios', (isOn) =>
      controls.setPlatform(isOn ? 'ios' : 'android'),
    ),
    toggle('App built for the login mode', controls.isInLoginMode(), controls.setLoginMode),
    toggle('Secure storage fails', state.isSecureBroken, (isSecureBroken) =>
      controls.change({ isSecureBroken }),
    ),
    element(
      'div',
      {},
      button('Back button', controls.pressBack),
      button('Restart', controls.restart),
      button('Renew push token', controls.renewPushToken),
      button('Push', () => controls.push({ title: 'New documents in your inbox' })),
      button('Reinstall', controls.reinstall),
    ),
    element(
      'div',
      {},
      text,
      button('Share', () => controls.share({ text: text.value })),
    ),
    element('div', {}, element('label', {}, 'Share', file)),
    element('form', { method: 'dialog' }, element('button', {}, 'Close')),
  );
  void openDialog(dialog);
}

/** A handle at the edge of the screen opens the panel from which a person works the device. */
export function addPanel(): void {
  // A `manual` popover lies in the top layer, above the page, and no click elsewhere closes it.
  const handle = element(
    'button',
    { className: 'handle', popover: 'manual', ariaLabel: 'Simulated phone' },
    '⋮',
  );
  screen.append(handle);
  keepOnPage(() => {
    // Replacing the document takes every listener away.
    handle.onclick = openPanel;
    // A popover taken out of the document is hidden and can be shown only once it is connected
    // again, hence at each attachment.
    handle.showPopover();
  });
}
