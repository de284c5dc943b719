import { html, type Html } from '@/lib/html';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import { describeFailure, isAborted, isMissing } from '@classic/shell/io/failure';
import { htmlLabel, T } from '@classic/shell/labels';
import { renewOwner, type Owner } from '@classic/shell/owner';
import { asHtml, createNode, showFragment, type Content, type Markup } from './fragments';

/** The kit's spinner with a few words. */
export function waitingMessage(text?: Markup | null, visible = true, inline = false): Html {
  const content = html`<svg
      class="zelk-spinner zelk-spinner-mat"
      viewBox="25 25 50 50"
      width="24"
      height="24"
      aria-hidden="true"
    >
      <circle class="path" cx="50" cy="50" r="20" fill="none" stroke="currentColor" stroke-width="4" />
    </svg>
    <span class="loadingtext">${text == null ? htmlLabel('loading') : asHtml(text)}</span>`;
  const classes = 'waiting flex flex-center column';
  const hidden = !visible && html`style="display: none"`;
  return inline
    ? html`<span class="${classes} waiting--inline" role="status" ${hidden}>${content}</span>`
    : html`<div class="${classes}" role="status" ${hidden}>${content}</div>`;
}

export function showWaiting(place: Element): void {
  showFragment(place, html`<div class="contentDefault">${waitingMessage()}</div>`);
}

/** Says in a place why it stays empty, with a button that leads on. */
export function showFailure(place: Element, message: Html, goOn?: () => void, label = T('main_retry')): void {
  const block = createNode(
    html`<div class="error_io" role="alert">
      <p>${message}</p>
      ${goOn && html`<button type="button" class="mdc-button mdc-button--outlined">${label}</button>`}
    </div>`,
  );
  if (goOn)
    block.lastElementChild!.addEventListener('click', () => {
      if (place instanceof HTMLElement) focusPlace(place);
      goOn();
    });
  showFragment(place, block);
}

/** The pressed button is about to go: the next Tab leads into what comes in its place. */
function focusPlace(place: HTMLElement): void {
  if (!place.hasAttribute('tabindex')) {
    place.tabIndex = -1;
    place.addEventListener('blur', () => place.removeAttribute('tabindex'), { once: true });
  }
  place.focus({ preventScroll: true });
}

/**
 * Fills a place with what takes time: a waiting sign, then the content, or the failure with a way to try again.
 * Of two loads for one place the later one shows. The owner lasts for as long as the content does.
 */
export async function loadInto(
  place: Element,
  load: (owner: Owner) => Promise<Content | void>,
): Promise<void> {
  const hadFocus = place.contains(document.activeElement);
  const owner = renewOwner(place);
  showWaiting(place);
  try {
    const content = await load(owner);
    if (content && !owner.hasEnded) showFragment(place, content);
  } catch (error) {
    if (owner.hasEnded || isAborted(error)) return;
    // What has been deleted stays away.
    const retry = isMissing(error) ? undefined : () => void loadInto(place, load);
    showFailure(place, describeFailure(error), retry);
    if (hadFocus && document.activeElement === document.body)
      place.querySelector<HTMLElement>('.error_io button')?.focus({ preventScroll: true });
  }
}

/** A thin bar along the window's top, for what has no place of its own yet; the answer takes it away. */
export function showPageWaiting(): () => void {
  const bar = createNode(waitingBar({ class: 'page-waiting', label: T('loading') }));
  document.body.append(bar);
  return () => bar.remove();
}
