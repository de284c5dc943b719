import { completeAddress } from './addresses';

/** A picture that comes into the text moves what is being pressed away from under the pointer. */
function keepPress({ target, clientX, clientY }: PointerEvent): void {
  const pressed = target as Element;
  const finish = (event: PointerEvent) => {
    const isThere = pressed.contains(event.target as Node) || !pressed.isConnected;
    const hasMoved = Math.hypot(event.clientX - clientX, event.clientY - clientY) > 10;
    if (!isThere && !hasMoved) pressed.dispatchEvent(new MouseEvent('click', event));
  };
  window.addEventListener('pointerup', finish, { capture: true, once: true });
}

/** The library would make "//www.example.org/a.png" of a picture's, which leads nowhere from a mail, and refuse a film's. */
function completeMedia({ target }: Event): void {
  const form = target as Element;
  const address = form.closest('.jodit-file-selector') && form.querySelector<HTMLInputElement>('input');
  if (address) address.value = completeAddress(address.value.trim());
}

/** What it sends, ticks included. */
const readForm = (form: HTMLFormElement) => JSON.stringify([...new FormData(form)]);

/** The forms in the pop-ups of the tools: whoever fills one in and presses beside it means it, too. */
export default class ToolForms {
  /** Descriptions whose address was still missing, by the names of their fields: the next form of the kind shows them. */
  private readonly waiting = new Map<string, string>();

  /** The text may stand in a frame, where one presses as well. */
  guard(popup: HTMLElement, textWindow: Window): void {
    popup.addEventListener('submit', completeMedia, { capture: true });
    const ends = [...popup.querySelectorAll('form')].map((form) => this.guardForm(form));
    if (ends.length === 0) return;
    const take = (event: Event) => {
      if (popup.contains(event.target as Node)) return;
      for (const view of views) view.removeEventListener('pointerdown', take, true);
      if (popup.isConnected) for (const end of ends) end(event as PointerEvent);
    };
    const views = new Set([window, textWindow]);
    for (const view of views) view.addEventListener('pointerdown', take, true);
  }

  private guardForm(form: HTMLFormElement): (event: PointerEvent) => void {
    const [address, description] = form.querySelectorAll<HTMLInputElement>('[type="text"]');
    const given = readForm(form);
    const text = description?.value;
    if (description && !address!.value && !text) {
      description.value = this.waiting.get(description.name) ?? '';
      this.waiting.delete(description.name);
    }
    return (event) => {
      if (readForm(form) === given) return;
      if (address?.value.trim()) {
        form.requestSubmit();
        keepPress(event);
      } else if (description && description.value !== text) {
        this.waiting.set(description.name, description.value);
      }
    };
  }
}
