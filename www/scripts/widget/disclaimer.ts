import { createQIVDialog, type DialogForm } from '@classic/dialogs/form-dialog';
import { showPreferences } from '@classic/page/preferences-dialog';
import { logout } from '@classic/page/band';
import { change } from '@classic/shell/io/ask';
import { htmlLabel } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { html } from '@/lib/html';
import { endPage } from '@/lib/navigation/leaving';

declare module '@classic/shell/io/ask' {
  interface Actions {
    'conso.disclaimer_read': object;
  }
}

/** The platform's terms, shown as soon as this is made. Whoever doesn't accept them is signed out. */
export class qivDisclaimer {
  readonly key = 'disclaimer';
  readonly dialog: DialogForm;
  accepted = false;

  constructor() {
    this.dialog = createQIVDialog('', () => this.addToDB(), this.key, htmlLabel('disclaimer'), {
      close: false,
      modal: true,
      closeLabel: htmlLabel('main_not_agree'),
      validateLabel: htmlLabel('main_accept'),
      // Escape and the browser's "back" are no answer.
      onDismiss: () => false,
      handleClose: () => this.accepted || this.refuse(),
    });
    this.dialog.onRendering = () => this.fillDialog();
    this.dialog.initAndShow();
  }

  fillDialog(): void {
    const { dialog } = this;
    const text = html`<div class="content classic-prose">${htmlLabel('disclaimer_content')}</div>`;
    showFragment(dialog.getBody().querySelector('.qivBodyEmbeder')!, text, 'append');
    for (const button of dialog.getFooter().querySelectorAll('button')) button.classList.add('button_middle');
    dialog.updateSizeAndPosition();
  }

  /** Whoever has something to save first still has to answer afterwards. */
  private refuse(): false {
    endPage(() => {
      // It gives the page back its focus and its scrolling.
      this.dialog.destroy();
      logout();
    });
    return false;
  }

  /** Records the acceptance, then asks for the name and the address that the platform needs. */
  async addToDB(): Promise<void> {
    await change('conso.disclaimer_read', {});
    // He has refused meanwhile, and is signed out.
    if (this.dialog.owner.hasEnded) return;
    this.accepted = true;
    this.dialog.handleClose();
    showPreferences(null, { mandatory: true, validateLabel: htmlLabel('main_validate') });
  }
}
