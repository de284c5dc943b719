import { createNode } from '@classic/shell/markup/fragments';
import { byId, whenPresent } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { openWindow } from '@classic/shell/windows';
import { buildVelUrl } from '@classic/shell/io/addresses';
import { Events } from '@/events';
import { decodeText } from '@/lib/helpers-urls';
import { html } from '@/lib/html';
import { noteChange } from '@/lib/mvc';
import { korvaneChannel } from '@/message-channels';

/* The front-end's applications in frames and windows of their own. */

export interface FrameOptions {
  app?: string;
  /** The route at which it opens. */
  url?: string;
  serverId?: string | number;
  /** An element, or its id. */
  target: HTMLElement | string;
  id?: string;
  /** What the frame is called by screen readers. */
  title?: string;
}

declare module '@/message-channels' {
  interface KorvaneNotifications {
    /** The application in the frame of that id has ended a navigation. */
    [name: `frontEndLoaded_${string}`]: (frameId?: string) => void;
    /** The form in a frame of that id holds unsaved input, or no longer does. Each parallel view may have such a frame. */
    [name: `formChanged_${string}`]: (isUnsaved: boolean, frame: Element | null) => void;
    /** What it holds is on its way to the server. */
    [name: `formSent_${string}`]: (saving: Promise<unknown>, frame: Element | null) => void;
    /** The frame as "#" and its id, and the height of its content with its unit; false for all the room there is. */
    [Events.IFRAME_RESIZE_HEIGHT](frame: string, height: string | false): void;
  }
}

/** For each frame, a promise that resolves when its application has shown its first page. */
export const iframeAppsDeferred: Record<string, Promise<void>> = {};

/** The form tells its end only after its request has. */
const TELLING_TIME = 1000;

/** Moves an element without ending what lives in it; not every browser can. */
interface MovingParent {
  moveBefore?(node: Node, child: Node | null): void;
}

/** A request ends with its frame, and nobody would hear that it was refused: the frame stays out of sight until then. */
function outlive(frame: HTMLIFrameElement, saving: Promise<unknown>): void {
  const { body }: { body: HTMLElement & MovingParent } = document;
  if (!body.moveBefore) return;
  frame.hidden = true;
  body.moveBefore(frame, null);
  const end = () => setTimeout(() => frame.remove(), TELLING_TIME);
  saving.then(noteChange, () => {}).then(end, end);
}

function followFrame(frame: HTMLIFrameElement, serverId: FrameOptions['serverId']): void {
  const fit = (named: string, height: string | false) => {
    if (named === `#${frame.id}` && frame.parentElement) frame.parentElement.style.height = height || '100%';
  };
  korvaneChannel.on(Events.IFRAME_RESIZE_HEIGHT, fit, frame);
  iframeAppsDeferred[frame.id] = new Promise((resolve) => {
    const greet = () => {
      const application = frame.contentWindow?.App;
      if (!application) return;
      if (serverId !== undefined) application.setEmbeddedAppServerId(String(serverId));
      resolve();
    };
    korvaneChannel.on(`frontEndLoaded_${frame.id}`, greet, frame);
  });
  let saving: Promise<unknown> | undefined;
  const follow = (request: Promise<unknown>) => {
    const end = () => (saving = undefined);
    saving = request;
    request.then(end, end);
  };
  korvaneChannel.on(`formSent_${frame.id}`, follow, frame);
  ownerOf(frame).onEnd(() => {
    korvaneChannel.off(null, null, frame);
    if (saving) outlive(frame, saving);
  });
}

export function createViewIframe({ app, url, serverId, target, id, title = app }: FrameOptions): void {
  const frame = createNode<HTMLIFrameElement>(
    html`<iframe
      class="bridged-iframe-container"
      title="${title}"
      src="${buildVelUrl(app, url, serverId)}"
    ></iframe>`,
  );
  if (id) {
    frame.id = id;
    followFrame(frame, serverId);
  }
  whenPresent(typeof target === 'string' ? `#${target.replace(/^#/, '')}` : target, (holder) =>
    holder.append(frame),
  );
}

/** The application in a frame follows its address, like any other. */
export function navigateInIFrame(route: string, frameId: string): void {
  const location = byId<HTMLIFrameElement>(frameId)?.contentWindow?.location;
  if (location && decodeText(location.hash.slice(1)) !== decodeText(route)) location.hash = route;
}

/** Opens a page of the portal in a window of its own. */
export function createViewPopup(route: string, query = '', height?: number, width?: number): void {
  const url = buildVelUrl('', `popup/${encodeURIComponent(route)}${query && `?${query}`}`);
  openWindow({ url, name: route, ...(height && { height }), ...(width && { width }) });
}
