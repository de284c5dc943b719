/*
 * Fills an element that lies outside the view, found by the id in `anchor`, with share buttons;
 * the view's own template stays empty. After rendering, the configured names decide whether
 * anything appears, and a document without an address gets a message in place of buttons.
 * Otherwise the buttons are drawn once the script that one network needs has loaded. A click then
 * builds the network's address from the document's and opens it.
 */
import { openLocalWindow } from '@/corvex/helpers/actions/pages';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { html, noHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { KNOWN_NETWORKS, NETWORKS, type NetworkName } from './social-networks';

interface ShareOptions {
  /** The document has a web address. */
  hasUrl: boolean;
  isPhoneApp: boolean;
  /** The id of the element that takes the buttons. */
  anchor: string;
  url: string;
}

const WINDOW = 'noopener,width=640,height=560';
const CLASS = 'social-share__button';
/**
 * Keyed by address and shared by the views of this module, so that a script is added to the page
 * once even when several views ask for it while it is still loading.
 */
const scripts = new Map<string, Promise<void>>();

function loadScript(src: string): Promise<void> {
  let script = scripts.get(src);
  if (!script) {
    script = new Promise((resolve, reject) => {
      const element = Object.assign(document.createElement('script'), { src, async: true });
      element.onload = () => resolve();
      // A failed load is forgotten and its element removed, so that a later call tries again.
      // Those already waiting on this promise get the rejection.
      element.onerror = () => {
        scripts.delete(src);
        element.remove();
        reject(new Error(`${src} can't be loaded`));
      };
      document.head.append(element);
    });
    scripts.set(src, script);
  }
  return script;
}

/** Fills an element with one button for each network on which a document can be shared. */
export default class SocialNetworkShareView extends View<ShareOptions> {
  template() {
    return noHtml;
  }

  onRender() {
    // Tested before the address: where no network can be offered, the anchor doesn't get the
    // message about the missing address either.
    if (!this.canShare()) return;
    if (!this.options.hasUrl) {
      this.displayNoUrlMessage();
      return;
    }
    this.loadScripts().then(
      () => this.onScriptsReady(),
      (error: unknown) => console.warn(error),
    );
  }

  getValidSocialNetworkList(): readonly NetworkName[] {
    return KNOWN_NETWORKS;
  }

  getSocialNetworkList(): NetworkName[] {
    const wanted = getQivConfigValue('documentViewer', 'shareOnSocialNetworks') ?? [];
    const known = this.getValidSocialNetworkList();
    // The set drops repeated names and keeps the configured order. With 'twitter', 'rss',
    // 'twitter', 'yammer' and no script address configured, only 'twitter' is left: 'rss' is a
    // known name but has no entry in NETWORKS.
    return [...new Set(wanted)].filter((name): name is NetworkName => {
      if (!known.includes(name as NetworkName) || !NETWORKS[name as NetworkName]) return false;
      return name !== 'yammer' || Boolean(this.getYammerScript());
    });
  }

  canShare(): boolean {
    return this.getSocialNetworkList().length > 0;
  }

  displayNoUrlMessage(): void {
    const anchor = this.getAnchor();
    if (!anchor) return;
    anchor.classList.add('disabled');
    const place = this.options.isPhoneApp ? 'mobile' : 'social_network';
    anchor.textContent = t(`main:articleReader.share_${place}_no_url`);
  }

  /** The enterprise network brings its own script, from the address that the platform names. */
  async loadScripts(): Promise<void> {
    // The assertion holds because the list contains 'yammer' only when getYammerScript gives an
    // address.
    if (this.getSocialNetworkList().includes('yammer')) await loadScript(this.getYammerScript()!);
  }

  onScriptsReady(): void {
    const anchor = this.getAnchor();
    if (!anchor) return;
    const names = this.getSocialNetworkList();
    anchor.classList.add('social-share');
    anchor.innerHTML = html`${names.map(
      (name) =>
        html`<button type="button" class="${CLASS} ${CLASS}--${name}" data-network="${name}">
          <i class="icon-${NETWORKS[name]!.icon}"></i>
        </button>`,
    )}`.text;
    // Assigning innerHTML has replaced the buttons, so the listeners go on the new ones. A second
    // run therefore doesn't make a click share twice.
    for (const button of anchor.querySelectorAll<HTMLElement>(`.${CLASS}`)) {
      button.addEventListener('click', () => this.share(button.dataset.network as NetworkName));
    }
    this.addTooltips();
    const { url: pageUrl } = this.options;
    const classSelector = `${CLASS}--yammer`;
    // This comes after the markup, since the script is told its button by class name, without a
    // dot.
    if (names.includes('yammer')) {
      window.yam?.platform.yammerShare({ customButton: true, classSelector, pageUrl });
    }
  }

  addTooltips(): void {
    for (const button of this.getAnchor()?.querySelectorAll<HTMLElement>(`.${CLASS}`) ?? []) {
      const { label } = NETWORKS[button.dataset.network as NetworkName]!;
      button.title = label;
      button.ariaLabel = label;
    }
  }

  private share(name: NetworkName): void {
    // Encoded once here, so that the entries of NETWORKS can append it as it is. Yammer has no
    // `share`, which gives undefined, and its click is left to its own script.
    const target = NETWORKS[name]?.share?.(encodeURIComponent(this.options.url));
    if (!target) return;
    if (target.startsWith('https:')) openLocalWindow(target, '_blank', WINDOW);
    // A program of the device takes it.
    else window.location.assign(target);
  }

  private getAnchor(): HTMLElement | null {
    return document.getElementById(this.options.anchor);
  }

  private getYammerScript(): string | undefined {
    return getQivConfigValue('documentViewer', 'yammerShareScript');
  }
}

declare global {
  interface Window {
    /** Installed by the script of the enterprise network. */
    yam?: {
      platform: {
        yammerShare(options: { customButton: true; classSelector: string; pageUrl: string }): void;
      };
    };
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'documentViewer.yammerShareScript': string;
  }
}
