/*
 * Provides the layer on which the device draws: one host element with a shadow root, a helper that
 * builds elements, and modal dialogs that answer through a promise. `keepOnPage` has to attach the
 * host before a dialog opens, since `showModal` refuses an element outside the document.
 */
import type { PhoneBridge } from '@/lib/phone-bridge';

/**
 * A shadow root keeps out the page's selectors but not inherited values, which `all: initial`
 * resets. `pre-line` keeps the line breaks of a message.
 */
const STYLES = `
:host { all: initial; font: 15px/1.4 system-ui, sans-serif; color: #111; }
dialog { box-sizing: border-box; width: 300px; padding: 20px; border: 0; border-radius: 16px; }
dialog::backdrop { background: #0007; }
h2 { margin: 0 0 8px; font-size: 18px; }
p { margin: 0 0 12px; white-space: pre-line; overflow-wrap: anywhere; }
form, div { display: flex; flex-wrap: wrap; gap: 8px; margin-top: 8px; }
form { justify-content: end; }
label { display: flex; flex: 1 0 100%; align-items: center; gap: 8px; min-height: 28px; }
button, input { box-sizing: border-box; min-width: 0; font: inherit; }
button, [type=text] { min-height: 36px; padding: 0 12px; border: 1px solid #888; border-radius: 8px; background: #fff; color: inherit; }
[type=text] { flex: 1; }
.handle { inset: 45% 0 auto auto; width: 24px; height: 48px; margin: 0; padding: 0; border: 0; border-radius: 8px 0 0 8px;
  background: #111; color: #fff; opacity: .55; cursor: pointer; }
`;

const host = document.createElement('simulated-phone');

/** What the device draws over the web view, out of the reach of the page's styles. */
export const screen = host.attachShadow({ mode: 'open' });
screen.append(element('style', { textContent: STYLES }));

/**
 * Assigns DOM properties, not attributes, hence names such as `className`. Strings become text
 * nodes, so markup in them is shown as text.
 */
export function element<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  properties: Partial<HTMLElementTagNameMap[Name]>,
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Name] {
  const created = Object.assign(document.createElement(name), properties);
  created.append(...children);
  return created;
}

/** Stays on the page when the launcher replaces its document. */
export function keepOnPage(onAttach: () => void): void {
  const attach = () => {
    // Appending the host wakes the observer again; the first test ends that round. Without a body
    // yet, a later mutation tries again.
    if (host.isConnected || !document.body) return;
    document.documentElement.append(host);
    onAttach();
  };
  // Watches the document itself, because the root element may be replaced too.
  new MutationObserver(attach).observe(document, { childList: true, subtree: true });
  attach();
}

export function openDialog(dialog: HTMLDialogElement): Promise<string> {
  screen.append(dialog);
  dialog.showModal();
  return new Promise((resolve) => {
    dialog.addEventListener('close', () => {
      dialog.remove();
      resolve(dialog.returnValue);
    });
  });
}

export const showDialog: PhoneBridge['showDialog'] = async ({ title, message, buttons }) => {
  // The value of a button is its index: with `['No', 'Yes']`, choosing "Yes" closes the dialog
  // with `'1'` and the result is 1.
  const choices = buttons.map((label, index) => element('button', { value: String(index) }, label));
  const dialog = element(
    'dialog',
    { role: 'alertdialog', ariaLabel: title },
    element('h2', {}, title),
    element('p', {}, message),
    element('form', { method: 'dialog' }, ...choices),
  );
  return Number(await openDialog(dialog));
};
