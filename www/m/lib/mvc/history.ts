import Backbone, { History, Router as BaseRouter } from 'backbone';
import { decodeText } from '@/lib/helpers-urls';
import { uiChannel } from '@/message-channels';
import './setup';

/**
 * Compares addresses decoded: an address that the application has just written with encoded characters would
 * otherwise be taken for a new one, and its route would run a second time.
 */
class DecodedHistory extends History {
  /** The address as its routes read it. People type and paste addresses: a "%" that encodes nothing is meant as such. */
  getFragment(given?: string): string {
    const fragment = super.getFragment(given).split('#')[0]!;
    const repaired = fragment.replace(/%(?![\da-f]{2})/gi, '%25');
    return decodeText(repaired) === repaired ? repaired.replaceAll('%', '%25') : repaired;
  }

  /** The address that was routed or written last. The browser may be ahead of it, and tells so a moment later. */
  getKnownFragment(): string {
    return this.decodeFragment(this.fragment ?? '');
  }

  isBrowserAhead(): boolean {
    return this.decodeFragment(this.getFragment()) !== this.getKnownFragment();
  }

  /** An entry that gets another address keeps what is noted with it. */
  _updateHash(location: Location, fragment: string, replace?: boolean): void {
    if (!replace) return void (location.hash = fragment);
    // In the phone app, addresses start from the server and not from the page.
    const url = `${location.href.replace(/#.*/s, '')}#${fragment}`;
    window.history.replaceState(window.history.state, '', url);
    uiChannel.trigger('page:address');
  }

  checkUrl(): false | undefined {
    if (!this.isBrowserAhead()) return false;
    this.loadUrl();
    return undefined;
  }
}

export const history = (Backbone.history = new DecodedHistory());

export class Router extends BaseRouter {}

declare module '@/message-channels' {
  interface UiNotifications {
    /** The place that the page shows has got another address. */
    'page:address'(): void;
  }
}
