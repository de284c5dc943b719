/*
 * Places floating boxes beside the element that opens them and takes them away again. Both kinds
 * go through showAt, which keeps them within the window's width. A tooltip lasts until the pointer
 * leaves its element, while the list of documents has an owner whose end hides it and removes its
 * listeners.
 */
import { ask } from '@classic/shell/io/ask';
import { asHtml } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import type { Id } from '@/lib/mvc';

declare module '@classic/shell/io/ask' {
  interface Actions {
    'main.showArticleList': { fields: { current_id: Id; list: string } };
  }
}

const EDGE = 40;

function showAt(node: HTMLElement, left: number, top: number): void {
  node.hidden = false;
  Object.assign(node.style, { display: 'block', position: 'fixed', top: `${top}px`, left: '0' });
  // The node must be displayed by now, or its width would be 0. In a window 1000 wide, a box of
  // 300 has room up to 660: a left of 800 becomes 660, and -50 becomes 0.
  const room = document.documentElement.clientWidth - EDGE - node.offsetWidth;
  node.style.left = `${Math.max(0, Math.min(left, room))}px`;
}

const hide = (node: HTMLElement) => void (node.style.display = 'none');

export function showTooltip(node: HTMLElement, tooltipId: string): void {
  const tooltip = byId(tooltipId);
  if (!tooltip) return;
  const { left, top } = node.getBoundingClientRect();
  showAt(tooltip, left, top + 12);
  node.addEventListener('mouseleave', () => hide(tooltip), { once: true });
}

/** Drops the list of all documents down from a button of one of them, until the next press or Escape. */
export function displayList(sender: HTMLElement, id: string, ids: readonly string[]): void {
  const list = byId(`arrow_list_${id}`);
  if (!list) return;
  // Content that is already there, even an error message, is shown without another request.
  if (list.childElementCount === 0) {
    const fields = { current_id: id, list: ids.join(',') };
    void loadInto(list, async ({ signal }) =>
      asHtml((await ask('main.showArticleList', fields, { signal })).html),
    );
  }
  const { left, top } = sender.getBoundingClientRect();
  showAt(list, left - 200, top + 25);

  // Ends with the sender's owner too, so the list doesn't stay open after its button has gone.
  const open = new Owner(ownerOf(sender).signal);
  const { signal } = open;
  open.onEnd(() => hide(list));
  const isRetry = ({ target }: Event) => target instanceof Element && target.closest('.error_io');
  // Capturing hears presses whose handlers stop them from bubbling, as the next and previous
  // buttons do. A press inside an error message leaves the list open, so a retry there can still
  // fill it.
  document.addEventListener('click', (event) => isRetry(event) || open.end(), { signal, capture: true });
  document.addEventListener('keydown', ({ key }) => key === 'Escape' && open.end(), { signal });
}
