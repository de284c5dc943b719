import { addButton } from '@classic/shell/builders/button';
import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { Consts } from '@/consts';
import { getCairnelIframeId, steerToForm } from '@/corvex/helpers/source-catalogue';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { leavePage } from '@/lib/navigation/leaving';
import { coverPage } from '@/lib/navigation/steps';
import { mainChannel, ventChannel } from '@/message-channels';
import { focusCairnelMenu } from '@classic/mod/sources/catalogues';

/** Holds the monitoring's hidden catalogues. One comes out, in the place of the table, for as long as it shows a form. */
export class CatalogueForms {
  readonly node = createNode(html`<div id="SourcesStores" class="source-stores" hidden></div>`);
  /** The server of the form that was opened last. */
  serverId?: Id;
  /** A frame reports the page that it had before the form comes. */
  private awaitsForm = false;
  private opener: Element | null = null;
  private uncover?: () => void;

  /** `covered` keeps its search, order and page meanwhile. */
  constructor(
    private readonly covered: HTMLElement,
    private readonly onClosed: () => void,
  ) {
    // A catalogue that doesn't start has no button of its own.
    const onclick = () => leavePage(() => this.abandon());
    addButton({
      label: T('monitoring_all_sources'),
      cssClasses: ['returnAction'],
      container: this.node,
      onclick,
    });
  }

  open(serverId: Id, sourceId: Id): void {
    this.serverId = serverId;
    this.awaitsForm = true;
    this.opener = document.activeElement;
    this.show(true);
    void focusCairnelMenu(steerToForm(serverId, sourceId), { target: this.node, where: 'append' });
  }

  /** A form takes all the room. It may also come and go by the breadcrumb, or by the browser's Back. */
  follow(frame: string, height: string | false): void {
    if (this.serverId === undefined || frame !== `#${getCairnelIframeId(this.serverId)}`) return;
    if (height === false) {
      this.awaitsForm = false;
      this.show(true);
    } else if (!this.awaitsForm) this.close();
  }

  /** The frame has left its form. */
  close(): void {
    const hadFocus = this.node.contains(document.activeElement);
    this.awaitsForm = false;
    this.show(false);
    if (hadFocus && this.opener instanceof HTMLElement) this.opener.focus();
    this.onClosed();
  }

  /** The user has left the form. What he typed, a password maybe, must not stay in a hidden frame. */
  abandon(): void {
    const { serverId } = this;
    this.serverId = undefined;
    if (this.node.hidden) return;
    this.close();
    ventChannel.trigger('sourceStore:navigate', {
      serverId,
      route: [Consts.TYPE_SOURCE_CATEGORIES],
      ids: {},
    });
  }

  /** The browser's "back" leads to the table. */
  private async goBack(): Promise<boolean> {
    const isLeaving = (await mainChannel.request('states:confirmLeaving')) ?? true;
    if (isLeaving) this.abandon();
    return isLeaving;
  }

  private show(isShown: boolean): void {
    this.node.hidden = !isShown;
    this.covered.hidden = isShown;
    if (isShown)
      this.uncover ??= coverPage({ goBack: () => this.goBack(), element: this.node, isInView: true });
    else {
      this.uncover?.();
      this.uncover = undefined;
    }
  }
}
