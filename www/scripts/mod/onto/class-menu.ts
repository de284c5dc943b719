import { tellFailure } from '@classic/dialogs/tell-failure';
import { fetchAnswer } from '@classic/shell/io/ask';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { Menu } from '@classic/shell/menus/menu';
import { byId } from '@classic/shell/nodes';
import { publish } from '@classic/shell/publish';
import { html } from '@/lib/html';

const ID = 'menuontoadd';

let menu: Menu | undefined;

/** The server's markup stays out of sight; each item of the menu presses one of its links. */
async function loadMenu(): Promise<Menu> {
  const address = 'ajax.php?mod=onto&ont=onto&action=menuclass';
  const answer = await fetchAnswer(address, '', { method: 'GET' }).finally(showPageWaiting());
  const holder = byId('menuontoaddcontent') ?? document.body.appendChild(document.createElement('div'));
  holder.hidden = true;
  showFragment(holder, asHtml(answer.html));
  const { ontoAddMenu } = publish({ ontoAddMenu: new Menu(ID) });
  ontoAddMenu.addItems(
    [...holder.querySelectorAll<HTMLElement>('a, button')].map((link) => ({
      text: html`${link.textContent.trim()}`,
      onclick: { fn: () => link.click() },
    })),
  );
  return (menu = ontoAddMenu);
}

/** Shows the classes of which a new entry can be made, below what was pressed. */
export function menuOntoAddTab({ currentTarget, target }: Event): void {
  const caller = currentTarget ?? target;
  const show = (classes: Menu) => {
    if (caller instanceof HTMLElement) classes.setCaller(caller);
    classes.show();
  };
  if (menu && byId(ID)) show(menu);
  else loadMenu().then(show, tellFailure);
}
