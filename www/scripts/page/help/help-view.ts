import { createViewFullScreen } from '@classic/bridges/views';
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { Events } from '@/events';
import { html, safeUrl } from '@/lib/html';
import type { AnyView } from '@/lib/mvc';
import { platformUrl } from '@classic/shell/io/addresses';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { isOn, settings, type Flag } from '@classic/shell/settings';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** With `modal`, the help is a page of its own server, shown in a dialog. */
    help_content?: { modal?: Flag; url?: string };
  }
}

/** The help covers the page, and has no way out of its own. */
function offerWayBack(view: AnyView): void {
  const cancel = () => view.trigger(Events.VIEW_CANCEL);
  const back = createNode(
    html`<div class="helpview__back">
      <button type="button" class="mdc-button">
        <i class="icon-left-arrow" aria-hidden="true"></i>${T('bridge_back')}
      </button>
    </div>`,
  );
  back.firstElementChild!.addEventListener('click', cancel);
  view.el.before(back);
  view.el.closest<HTMLElement>('.bridged-place')?.addEventListener('keydown', ({ key, target }) => {
    // In the search field it closes the results.
    if (key === 'Escape' && !(target instanceof Element && target.closest('.help-search'))) cancel();
  });
}

/** The platform's help: the front-end's help screen, or a page of the help server. */
export class Helpview {
  readonly key = 'helpview_dialog';
  readonly module = settings.CURRENT_MODULE;
  readonly isModal = isOn(settings.help_content?.modal);
  readonly url = settings.help_content?.url || platformUrl('wiki.php');

  render(): void {
    if (this.isModal) this.showDialog();
    else {
      void createViewFullScreen({
        component: 'help',
        regionId: 'help-view',
        viewOptions: { module: this.module },
        onRender: offerWayBack,
      });
    }
  }

  private showDialog(): void {
    const { key } = this;
    const content = html`<div id="Box_${key}" class="${key}_container">
      <div class="${key}_body">
        <div class="embedded-iframe">
          <iframe src="${safeUrl(this.url)}" title="${T('helpview_dialog_title')}"></iframe>
        </div>
      </div>
    </div>`;
    const dialog = createQIVDialog(null, null, key, htmlLabel('helpview_dialog_title'), {
      content: { html: content },
      editable: false,
      resizable: true,
    });
    dialog.addClass(key);
    dialog.initAndShow();
  }
}
