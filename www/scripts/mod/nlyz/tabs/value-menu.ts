import { tellFailure } from '@classic/dialogs/tell-failure';
import { fetchAnswer } from '@classic/shell/io/ask';
import { Menu } from '@classic/shell/menus/menu';
import { Owner, ownerOf } from '@classic/shell/owner';
import { html } from '@/lib/html';
import type { Nlyz } from '@classic/mod/nlyz/analysis';
import type { ValueMenuEntry } from '@classic/mod/nlyz/protocol';

/** The id of an opener is five characters and the id of its value. */
const PREFIX = 'meta_'.length;

/** What can be done with one value. The server is asked each time, since that depends on the knowledge base. */
export class ValueMenu extends Menu {
  private readonly openers = new WeakSet<Element>();
  private asking?: { opener: HTMLElement; owner: Owner };

  constructor(
    private readonly analyse: Nlyz,
    private readonly run: (entry: ValueMenuEntry) => void,
  ) {
    super(`nlyzmenumeta${analyse.id}`, null, { classMenu: 'nlyzContextMenu' });
  }

  /** A mouse opens it by resting on the opener, a finger and the keyboard by pressing. */
  addOpener(opener: HTMLElement): void {
    if (this.openers.has(opener)) return;
    this.openers.add(opener);
    opener.addEventListener('click', () => this.openAt(opener));
    opener.addEventListener(
      'pointerenter',
      ({ pointerType }) => pointerType === 'mouse' && this.openAt(opener),
    );
    opener.addEventListener(
      'pointerleave',
      ({ pointerType }) => pointerType === 'mouse' && this.asking?.owner.end(),
    );
  }

  openAt(opener: HTMLElement): void {
    const isAsked = this.asking?.opener === opener && !this.asking.owner.hasEnded;
    if (isAsked || (this.isVisible() && this.caller === opener)) return;
    this.asking?.owner.end();
    const owner = new Owner(ownerOf(opener).signal);
    this.asking = { opener, owner };
    const { analyse } = this;
    const fields = {
      mod: 'nlyz',
      getData: 'getContextualMenu',
      listAnalysisId: analyse.id,
      crit: analyse.getCriteriaForRequestMenu(analyse.getCurrentCriteria()?.m_name ?? ''),
      idMeta: opener.id.slice(PREFIX),
    };
    fetchAnswer<{ getContextualMenu?: ValueMenuEntry[] }>('ajax.php', fields, { signal: owner.signal })
      .then(({ YUIParam }) => {
        this.fill(YUIParam.getContextualMenu ?? []);
        this.setCaller(opener);
        this.show();
      }, tellFailure)
      .finally(() => owner.end());
  }

  fill(entries: ValueMenuEntry[]): void {
    this.clear();
    this.addItems(
      entries.map((entry) => ({
        text: html`${entry.tab_title}`,
        separator: entry.separator,
        onclick: { fn: () => this.run(entry) },
      })),
    );
  }
}
